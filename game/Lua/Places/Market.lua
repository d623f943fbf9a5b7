-- The market before the gates of the player's city: people find their way between the stalls, and a pedlar waits beside the well.
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local People = require 'Places/People'

local templates = GameEngine.SceneNS.GridTemplateItemMgr.instance
local ways = PathFinderMgr.Instance

-- tapped tells what was touched: 'pedlar' or 'city'.
local Market = {
  name = 'market', target = Vector3.Zero, eye = Vector3(0, 19, -25), tilt = 36, ground = 'T4M', tapped = Signal.New(),
}

local NUMBER = 1                                -- of the scene
local PEOPLE, SIZE = 18, 1.3
local HALF_WIDTH, HALF_DEPTH = 18, 11
local LOGIC = 100                               -- the way finder counts hundredths

local scene, city

local function choose()
  local place
  repeat
    place = Vector3((math.random() * 2 - 1) * HALF_WIDTH, 0, (math.random() * 2 - 1) * HALF_DEPTH)
  until ways:IsWalkable(place.x * LOGIC, place.z * LOGIC)
  return place
end

local function addPeople(own)
  while scene == own and not own.pathFinder do
    Thread.WaitFrames()
  end
  if scene == own then
    ways:InitWithScene(scene)
    local goals = {}
    for i = 1, PEOPLE do
      goals[i] = choose
    end
    People.Enter(scene:GetSceneGameObject(), SIZE, goals)
  end
end

function Market.Load(onReady)
  scene = GameEngine.SceneNS.BaseScene3D.New()
  scene:SetLightMapState(false)
  scene.onSceneLoaded = function()
    city = templates:AddItem(scene:GetSceneGameObject().Transform:Find('city').SceneObject, MapCities.HomeShape())
    city:EnableCliders(0, false)
    onReady()
    Thread.Start(addPeople, scene)
  end
  scene:LoadScene(NUMBER, true)
end

function Market.Tap(name)
  Market.tapped(name == 'pedlar' and name or 'city')
end

function Market.Unload()
  People.Leave()
  templates:DelItem(city)
  ways:Dispose()
  scene:UnloadScene()
  scene = nil
end

return Market
