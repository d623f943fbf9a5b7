-- The cities that stand in view, by their configuration id.
local GridScene = GameEngine.SceneNS.GridScene
local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapCities = { HOME_ROW = 648, HOME_COLUMN = 747 }

local CITY_TYPE, CITY_SHAPE = 3, 1
local LEVELS = 4
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'

local season = 0
local cities = {}

local function levelOf(id)
  return id % LEVELS + 1
end

local function load(id, city)
  city.item = GridObjLoadItem.New(CITY_TYPE, CITY_SHAPE, levelOf(id), season, false, function(copy)
    copy.Layer = MAP_LAYER
    copy.Transform:SetParent(GridScene.instance:GetTerrainRoot().Transform, false)
    copy.Transform.LocalPosition = city.place
  end, nil)
  city.item:StartLoad()
end

function MapCities.Add(id, cell)
  local city = { place = HexCoordinates.RCIndexToWorld(cell) }
  cities[id] = city
  load(id, city)
end

function MapCities.Remove(id)
  cities[id].item:Dispose()
  cities[id] = nil
end

function MapCities.SetSeason(value)
  season = value
  for id, city in pairs(cities) do
    city.item:Dispose()
    load(id, city)
  end
end

return MapCities
