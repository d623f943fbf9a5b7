-- The cities that stand in view, each put together from a template, with its name above it.
require 'BaseData_GMapNPCCity'
local City = require 'Game/City'
local Texts = require 'Texts/Texts'
local buildings = require 'Tables/BuildingTable'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapCities = { HOME = 31, HOME_ROW = 648, HOME_COLUMN = 747 }

local OTHER_TYPE, PLATE_SHAPE = 95, 2
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'
local SHAPES = { 1, 2, 3, 3, 4 }                            -- templates by the city's level; the player's own come after them
local OWN_SHAPES = 10
local INK = Color(1, 0.95, 0.82)
local LETTER_WIDTH, SIGN_WIDTH, PLATE_ENDS = 0.82, 1.65, 6  -- world units
local NAME_HEIGHT, NAME_OFFSET = 4, 8.5                     -- above the ground, and north of the city's middle

local scene = GameEngine.SceneNS.GridScene.instance
local templates = GameEngine.SceneNS.GridTemplateItemMgr.instance
local cities = {}
local tilt, size = 50, 1

local function put(object, parent, place)
  object.Layer = MAP_LAYER
  object.Transform:SetParent(parent, false)
  object.Transform.LocalPosition = place
end

-- The player's city has the shape that its keep gives it.
local function shapeOf(city)
  if city.id ~= MapCities.HOME then
    return MapCities.SizeOf(city.id)
  end
  return OWN_SHAPES + math.min(City.Level 'keep' + 1, SHAPES[#SHAPES])
end

-- Shows the player's yards that are built by now.
local function showYards(city)
  local levels = {}
  for i, building in ipairs(buildings) do
    levels[i] = { build_id = i, build_level = City.Level(building.id) }
  end
  city.item:SetBuildsLV(levels)
end

local function raise(city)
  local old, shape = city.item, shapeOf(city)
  if city.shape ~= shape then
    city.item, city.shape = templates:AddItem(city.node, shape), shape
    city.item:EnableCliders(city.cell, city.id == MapCities.HOME)
    if old then
      templates:DelItem(old)
    end
  end
  if city.id == MapCities.HOME then
    showYards(city)
  end
end

local function face(city)
  city.name.Transform.LocalEulerAngles = Vector3(tilt, 0, 0)
  city.name.Transform.LocalScale = Vector3(size, size, size)
end

-- Chinese signs are twice as wide as letters, and have three bytes.
local function widthOf(text)
  local signs = select(2, text:gsub('[\228-\233][\128-\191][\128-\191]', ''))
  return (#text - 3 * signs) * LETTER_WIDTH + signs * SIGN_WIDTH + PLATE_ENDS
end

local function write(city)
  local text = Texts(city.config.city_name)
  city.label.Content = text
  if city.band then
    city.band.LocalScale = Vector3(widthOf(text), 1, 1)
  end
end

local function addName(city)
  city.name = Platform.SceneObject.New 'Name'
  put(city.name, city.node.Transform, Vector3(0, NAME_HEIGHT, NAME_OFFSET))
  local letters = Platform.SceneObject.New 'Letters'
  put(letters, city.name.Transform, Vector3(0, 0, -0.1))
  city.label = letters:AddComponent(Platform.WorldText)
  city.label.FontSize, city.label.Color = 13, INK
  city.label.Anchor, city.label.Alignment = Platform.TextAlignment.MiddleCenter, Platform.LineAlignment.Center

  city.plate = GridObjLoadItem.New(OTHER_TYPE, PLATE_SHAPE, 0, 0, false, function(copy)
    put(copy, city.name.Transform, Vector3.Zero)
    city.band = copy.Transform
    write(city)
  end, nil)
  city.plate:StartLoad()
  write(city)
  face(city)
end

function MapCities.Add(id, cell)
  local city = { id = id, cell = cell, config = BaseData_GMapNPCCity.Config[id], node = Platform.SceneObject.New 'City' }
  put(city.node, scene:GetTerrainRoot().Transform, HexCoordinates.RCIndexToWorld(cell))
  cities[id] = city
  raise(city)
  addName(city)
end

function MapCities.Remove(id)
  local city = cities[id]
  templates:DelItem(city.item)
  city.plate:Dispose()
  city.node:Destroy()
  cities[id] = nil
end

-- The id of the city on a cell, which is its middle.
function MapCities.At(cell)
  for id, city in pairs(cities) do
    if city.cell == cell then
      return id
    end
  end
end

-- 1 for villages to 4 for capitals.
function MapCities.SizeOf(id)
  return SHAPES[BaseData_GMapNPCCity.Config[id].city_lv] or 1
end

-- Lets the player's city grow with its buildings.
function MapCities.Grow()
  if cities[MapCities.HOME] then
    raise(cities[MapCities.HOME])
  end
end

-- Writes the names in another language.
function MapCities.Write()
  for _, city in pairs(cities) do
    write(city)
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
