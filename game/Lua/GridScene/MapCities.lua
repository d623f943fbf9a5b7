-- The cities that stand in view, by their configuration id, each with its name above it.
require 'BaseData_GMapNPCCity'

local GridScene = GameEngine.SceneNS.GridScene
local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapCities = { HOME_ROW = 648, HOME_COLUMN = 747 }

local CITY_TYPE, CITY_SHAPE = 3, 1
local OTHER_TYPE, PLATE_SHAPE = 95, 2
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'
local MODELS = { [1] = 1, [2] = 2, [3] = 3, [5] = 4 }       -- by the city's level
local INK = Color(1, 0.95, 0.82)
local LETTER_WIDTH, PLATE_ENDS = 0.82, 6                    -- world units
local NAME_HEIGHT, NAME_OFFSET = 4, 8.5                     -- above the ground, and north of the city's middle

local CITY_CELLS = 2                                        -- a city's reach around its middle

local scene = GridScene.instance
local cities = {}
local tilt, size = 50, 1

local function put(object, parent, place)
  object.Layer = MAP_LAYER
  object.Transform:SetParent(parent, false)
  object.Transform.LocalPosition = place
end

local function load(city)
  city.item = GridObjLoadItem.New(CITY_TYPE, CITY_SHAPE, MODELS[city.config.city_lv] or 1, scene:GetSeason(), false, function(copy)
    put(copy, scene:GetTerrainRoot().Transform, city.place)
  end, nil)
  city.item:StartLoad()
end

local function face(city)
  city.name.Transform.LocalEulerAngles = Vector3(tilt, 0, 0)
  city.name.Transform.LocalScale = Vector3(size, size, size)
end

local function addName(city)
  local text = city.config.city_name
  city.name = Platform.SceneObject.New('Name')
  put(city.name, scene:GetTerrainRoot().Transform, city.place + Vector3(0, NAME_HEIGHT, NAME_OFFSET))
  city.plate = GridObjLoadItem.New(OTHER_TYPE, PLATE_SHAPE, 0, 0, false, function(copy)
    put(copy, city.name.Transform, Vector3.Zero)
    copy.Transform.LocalScale = Vector3(#text * LETTER_WIDTH + PLATE_ENDS, 1, 1)
  end, nil)
  city.plate:StartLoad()

  local letters = Platform.SceneObject.New('Letters')
  put(letters, city.name.Transform, Vector3(0, 0, -0.1))
  local label = letters:AddComponent(Platform.WorldText)
  label.Content, label.FontSize, label.Color = text, 13, INK
  label.Anchor, label.Alignment = Platform.TextAlignment.MiddleCenter, Platform.LineAlignment.Center
  face(city)
end

-- Whether the player's own city stands on a cell.
function MapCities.IsHome(row, column)
  return HexCoordinates.HexDistance(row, column, MapCities.HOME_ROW, MapCities.HOME_COLUMN) <= CITY_CELLS
end

function MapCities.Add(id, cell)
  local city = { place = HexCoordinates.RCIndexToWorld(cell), config = BaseData_GMapNPCCity.Config[id] }
  cities[id] = city
  load(city)
  addName(city)
end

function MapCities.Remove(id)
  local city = cities[id]
  city.item:Dispose()
  city.plate:Dispose()
  city.name:Destroy()
  cities[id] = nil
end

-- Shows all cities in the present season.
function MapCities.Refresh()
  for _, city in pairs(cities) do
    city.item:Dispose()
    load(city)
  end
end

-- Keeps the names turned to the camera and as large as ever on the screen.
function MapCities.Face(cameraTilt, nameSize)
  if cameraTilt ~= tilt or nameSize ~= size then
    tilt, size = cameraTilt, nameSize
    for _, city in pairs(cities) do
      face(city)
    end
  end
end

return MapCities
