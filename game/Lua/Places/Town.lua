-- A close-up of the player's city on the map's terrain, with people in the streets.
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local People = require 'Places/People'

local HOME = GameEngine.SceneNS.HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN)

-- tapped(id) is raised with the id of a building.
local Town = {
  name = 'town', target = HOME - Vector3(0, 0, 2), distance = 31, tilt = 42, edge = 20, ground = 'GRONDEL', tapped = Signal.New(),
}

local scene

function Town.Load(onReady)
  GridSceneMgr.MoveTo(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
  scene = GameEngine.SceneNS.MainCityScene.New()
  scene.onSceneLoaded = function()
    scene:GetSceneRoot().Transform.Position = HOME
    MapCities.MoveHome(scene:GetBuildRoot())
    People.Enter(scene:GetSceneRoot(), HOME, 1)
    onReady()
  end
  scene:LoadScene(0)
end

-- The engine names the ground of the city 'floor@cell_template' and its yards 'build@cell_id'.
function Town.Tap(name)
  local kind, yardId = name:match '^(%l+)@%d+_(%d+)$'
  local id = kind == 'floor' and 'keep' or kind == 'build' and MapCities.BuildingOfYard(tonumber(yardId))
  if id then
    Town.tapped(id)
  end
end

function Town.Unload()
  People.Leave()
  MapCities.MoveHome(nil)
  scene:UnloadScene()
  scene = nil
end

return Town
