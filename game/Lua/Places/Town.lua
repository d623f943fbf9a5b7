-- The player's city from near, in the midst of the map's land, with people on its streets.
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local People = require 'Places/People'
local buildings = require 'Tables/BuildingTable'

-- tapped tells the id of the building that was touched.
local Town = {
  name = 'town', target = GameEngine.SceneNS.HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN),
  eye = Vector3(0, 20, -22.5), tilt = 42, ground = 'GRONDEL', tapped = Signal.New(),
}

local PEOPLE, SIZE = 24, 0.2
local INNER, OUTER = 2.8, 9.5                   -- the ends of streets, from the city's middle
local SIDE = 0.2

local scene

-- People go in and out by one of the four streets.
local function streetOf(i)
  local way = Vector3(({ 1, 0, -1, 0 })[i % 4 + 1], 0, ({ 0, 1, 0, -1 })[i % 4 + 1])
  local side = Vector3(way.z, 0, way.x) * ((math.random() * 2 - 1) * SIDE)
  return function()
    return Town.target + side + way * (INNER + math.random() * (OUTER - INNER))
  end
end

function Town.Load(onReady)
  GridSceneMgr.MoveTo(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
  scene = GameEngine.SceneNS.MainCityScene.New()
  scene.onSceneLoaded = function()
    scene:GetSceneRoot().Transform.Position = Town.target
    MapCities.Stage(scene:GetBuildRoot())
    local goals = {}
    for i = 1, PEOPLE do
      goals[i] = streetOf(i)
    end
    People.Enter(scene:GetSceneRoot(), SIZE, goals)
    onReady()
  end
  scene:LoadScene(0)
end

function Town.Tap(name)
  local yard = tonumber(name:match '^build@%d+_(%d+)')
  Town.tapped(buildings[yard and yard % MapCities.SNOWY or 1].id)
end

function Town.Unload()
  People.Leave()
  MapCities.Stage(nil)
  scene:UnloadScene()
  scene = nil
end

return Town
