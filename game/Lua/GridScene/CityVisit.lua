-- The visit of a city on the map: the way there, its people from near, the way back, and what waits until the map is seen again.
local Signal = require 'Game/Signal'
local Banner = require 'GridScene/Banner'
local MapCities = require 'GridScene/MapCities'
local People = require 'Places/People'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local scene = GameEngine.SceneNS.GridScene.instance

-- left tells that the view turns back from a city.
local CityVisit = { left = Signal.New() }

local MODEL = 96                                -- the client's number of a city from near
local VISIT = 100                               -- the client's number for visits of cities; their size is added
local SIZE = 4                                  -- how much larger a city is in the end
local HEIGHT = 25                               -- of the view from which on the client shows a city larger

local phase                                     -- none, 'coming', 'unwanted' (turns back on arrival), 'near' or 'leaving'
local city, place
local way                                       -- how long it is for the look point
local wishes = {}                               -- what waits for the end, in its order
local crowd                                     -- what people in visited cities stand below

-- Whether a city is seen from near: it is larger then than those who stand before it.
function CityVisit.IsGoingOn()
  return phase ~= nil
end

-- Whether the view is on its way into a city or out of it.
function CityVisit.IsMoving()
  return phase ~= nil and phase ~= 'near'
end

-- How far the look point lies beside the middle of the screen: a part of what it does on the map. On the way into a city it comes to
-- the middle, and goes aside again on the way out. height is that of the view.
function CityVisit.Aside(height)
  if not phase then
    return 1
  elseif phase == 'near' then
    return 0
  elseif phase == 'leaving' then
    return math.max(0, math.min(height / HEIGHT - 1, 1))
  end
  return math.min(1, Vector3.Distance(scene:GetPos(), place) / way)
end

-- What stays in the middle of the screen while the look point goes aside.
function CityVisit.Middle()
  return phase == 'leaving' and place or nil
end

-- Shows a city from near, from which Leave leads back; onNear comes on arrival. Another visit has to end first.
function CityVisit.Enter(id, onNear)
  if phase then
    return
  end
  GameEngine.Utils.TouchSceneHelper.instance:ResetTouch()
  crowd = crowd or Platform.SceneObject.New 'People'
  Banner.ShowAll(false)
  phase, city = 'coming', MapCities.all[id]
  place = HexCoordinates.RCToWorld(city.row, city.col)
  way = Vector3.Distance(scene:GetPos(), place)

  -- The bundle of cities on snow comes with the first of them, which would be gone meanwhile. Nobody needs the object itself.
  local model = GridObjLoadItem.New(MODEL, 1, 1, scene:GetSeason(), MapCities.IsOnSnow(city.row, city.col), nil, nil)
  model:StartLoad()
  model:Dispose()
  scene:StartBattleScale(Vector2(city.row, city.col), VISIT + MapCities.SizeOf(id), nil, function()
    local isWanted = phase == 'coming'
    phase = 'near'
    if isWanted then
      People.Enter(crowd, place, SIZE)
      return onNear()
    end

    -- Of what is begun in here, the client would forget the end.
    Thread.Start(function()
      Thread.WaitFrames()
      CityVisit.Leave()
    end)
  end)
end

-- Who is still on his way into a city turns back on arrival.
function CityVisit.Leave()
  if phase == 'coming' then
    phase = 'unwanted'
  end
  if phase ~= 'near' then
    return
  end
  phase = 'leaving'
  People.Leave()
  CityVisit.left()
  scene:EndBattleScale(nil, function()
    local waiting = wishes
    phase, wishes = nil, {}
    GridSceneMgr.MoveTo(city.row, city.col)
    Banner.ShowAll(true)
    for _, wish in ipairs(waiting) do
      CityVisit.LeaveFor(wish)
    end
  end)
end

-- Fulfils a wish that needs the map: at once, or after a visit, which ends for it. What somebody wanted before comes first: the
-- next wish may have to end it.
function CityVisit.LeaveFor(wish)
  if not phase then
    return wish()
  end
  wishes[#wishes + 1] = wish
  CityVisit.Leave()
end

return CityVisit
