-- Visits to cities on the map: zooming in, the people in the streets, zooming out, and actions that wait until the map is back.
local Signal = require 'Game/Signal'
local Try = require 'Game/Try'
local MapCities = require 'GridScene/MapCities'
local Nameplate = require 'GridScene/Nameplate'
local People = require 'Places/People'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local scene = GameEngine.SceneNS.GridScene.instance

-- left is raised when the view starts to zoom out of a city.
local CityVisit = { left = Signal.New() }

local CITY_TYPE = 96                            -- the engine's object type of a close-up city
local ZOOM_TYPE = 100                           -- the engine's zoom type for visits, to which the city's size is added
local SCALE = 4                                 -- scale of the city after zooming in
local ZOOM_HEIGHT = 25                          -- height of the view below which the engine enlarges the city

local phase                                     -- nil, 'entering', 'canceled' (leaves again on arrival), 'inside' or 'leaving'
local city, position
local startDistance                             -- from the camera target to the city
local pending = {}                              -- actions that need the map, in order
local people                                    -- parent object of the people in the city

-- Whether a city is being visited. Armies are hidden then, as they would be out of scale.
function CityVisit.IsActive()
  return phase ~= nil
end

-- Whether the view is zooming into a city or out of it.
function CityVisit.IsMoving()
  return phase ~= nil and phase ~= 'inside'
end

-- Whether Leave has an effect. It has none while the view is already zooming out.
function CityVisit.CanLeave()
  return phase == 'entering' or phase == 'inside'
end

-- The distance between camera target and screen center, as a fraction of its usual value on the map: 1 on the map, 0 in a city. height is
-- the height of the view.
function CityVisit.OffsetFactor(height)
  if not phase then
    return 1
  elseif phase == 'inside' then
    return 0
  elseif phase == 'leaving' then
    return math.max(0, math.min(height / ZOOM_HEIGHT - 1, 1))
  end
  return math.min(1, Vector3.Distance(scene:GetPos(), position) / startDistance)
end

-- While zooming out: the position to keep in the screen center, while the camera target moves back to its usual offset. Otherwise nil.
function CityVisit.Center()
  return phase == 'leaving' and position or nil
end

-- Zooms into a city and calls onArrival() once it is reached. Does nothing during another visit. Leave zooms out again.
function CityVisit.Enter(id, onArrival)
  if phase then
    return
  end
  GameEngine.Utils.TouchSceneHelper.instance:ResetTouch()
  people = people or Platform.SceneObject.New 'People'
  Nameplate.ShowAll(false)
  phase, city = 'entering', MapCities.all[id]
  position = HexCoordinates.RCToWorld(city.row, city.col)
  startDistance = Vector3.Distance(scene:GetPos(), position)

  -- The first city would be invisible until its bundle is loaded. So load the bundle now; the object itself isn't needed.
  local model = GridObjLoadItem.New(CITY_TYPE, 1, 1, scene:GetSeason(), MapCities.IsOnSnow(city.row, city.col), nil, nil)
  model:StartLoad()
  model:Dispose()
  scene:StartBattleScale(Vector2(city.row, city.col), ZOOM_TYPE + MapCities.SizeOf(id), nil, function()
    local isWanted = phase == 'entering'
    phase = 'inside'
    if isWanted then
      Try(People.Enter, people, position, SCALE)           -- if it fails, the player still arrives
      return onArrival()
    end

    -- The engine drops callbacks registered inside this one, so wait a frame.
    Thread.Start(function()
      Thread.WaitFrames()
      CityVisit.Leave()
    end)
  end)
end

-- Zooms out of the city. If the view is still zooming in, it zooms out on arrival.
function CityVisit.Leave()
  if phase == 'entering' then
    phase = 'canceled'
  end
  if phase ~= 'inside' then
    return
  end
  phase = 'leaving'
  Try(People.Leave)                             -- if it fails, the view still zooms out
  CityVisit.left()
  scene:EndBattleScale(nil, function()
    local actions = pending
    phase, pending = nil, {}
    GridSceneMgr.MoveTo(city.row, city.col)
    Nameplate.ShowAll(true)
    for _, action in ipairs(actions) do
      CityVisit.RunOnMap(action)
    end
  end)
end

-- Runs an action that needs the map: at once, or after leaving the current city. Pending actions run in order. If one of them starts
-- another visit, the next action ends that visit.
function CityVisit.RunOnMap(action)
  if not phase then
    return action()
  end
  pending[#pending + 1] = action
  CityVisit.Leave()
end

return CityVisit
