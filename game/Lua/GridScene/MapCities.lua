-- The cities in view: their buildings, which come from templates, and their names.
local City = require 'Game/City'
local Texts = require 'Texts/Texts'
local CityLabel = require 'GridScene/CityLabel'
local Nameplate = require 'GridScene/Nameplate'
local buildings = require 'Tables/BuildingTable'
local json = require 'cjson'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

-- The map that the game opens, and the id of the player's city on it.
local MapCities = { MAP = 0, HOME = 31 }

-- The name of the table ends in the number of the map, except for map 0.
local TABLE = 'BaseData_GMapNPCCity' .. (MapCities.MAP == 0 and '' or MapCities.MAP)
local isFound, message = pcall(require, TABLE)
if not isFound and message:find("module '" .. TABLE .. "' not found", 1, true) then
  message = ('map %d has no table of cities: create and link it as in tools/map-editor/README.md, or stay on map 0'):format(MapCities.MAP)
end
assert(isFound, message)
MapCities.all = _G[TABLE].Config

-- Map designers' tools also load these scripts, perhaps to restore a missing player city, so this isn't an error here.
local home = MapCities.all[MapCities.HOME] or { row = 0, col = 0 }
MapCities.HOME_ROW, MapCities.HOME_COLUMN = home.row, home.col

-- Throws if the player's city is missing.
function MapCities.CheckHome()
  assert(MapCities.all[MapCities.HOME], ('map %d has no city %d, which is the player\'s: restore it, or set another HOME in MapCities.lua')
    :format(MapCities.MAP, MapCities.HOME))
end

local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'
local SIZES = { 1, 2, 3, 3, 4 }                             -- by city level: 1 (village) to 4 (capital), also the ids of the templates
local OWN_TEMPLATES, SNOWY_TEMPLATES = 10, 20               -- added for the player's own city, and for other cities on snow
local GROWTH = { 1, 3, 5, 8 }                               -- keep levels at which a village, a town, a walled city and a capital appear
local SNOW, WINTER = 4, 3                                   -- the engine's ids of permanently snowy ground and of the winter season
local WALL_RADII, YARD_RADIUS = { 8, 9, 10.5, 12 }, 17      -- radii of the walls by city size, and of the player's yards
local NAME_OFFSET = Vector3(0, 4, 8.5)                      -- above the ground, and north of the city's center
local YARD_IDS = 'Data/GridScene/GridSceneParamData_Yards.assetbundle'

local scene = GameEngine.SceneNS.GridScene.instance
local templates = GameEngine.SceneNS.GridTemplateItemMgr.instance
local cities = {}
local nameTilt, nameScale, areNamesShown = 50, 1, true
local yards = {}                                            -- by name: the engine's ids of a yard without and with snow
local homeParent                                            -- parent of the player's city while another scene shows it

-- The template of the player's city, which depends on the level of his keep.
function MapCities.HomeTemplate()
  local template = OWN_TEMPLATES
  for _, level in ipairs(GROWTH) do
    template = template + (City.Level 'keep' >= level and 1 or 0)
  end
  return template
end

-- The id of the building that a yard belongs to. Not cached, since the table may change while the game runs.
local function buildingOf(yard)
  for _, building in ipairs(buildings) do
    if building.yard == yard then
      return building.id
    end
  end
end

-- Shows the yards of all constructed buildings, in winter with snow.
local function showYards(city)
  local isWinter = scene:GetSeason() == WINTER
  for yard, ids in pairs(yards) do
    local id = buildingOf(yard)
    local isBuilt = id ~= nil and City.Level(id) > 0
    city.item:SetBuildVisible(ids[1], isBuilt and not isWinter)
    city.item:SetBuildVisible(ids[2], isBuilt and isWinter)
  end
end

-- Whether a cell has permanent snow.
function MapCities.IsOnSnow(row, column)
  return scene:GetRCRenderLayer(row, column) == SNOW
end

-- The template of another lord's city. On permanent snow its roofs are white all year.
local function templateOf(city)
  return MapCities.SizeOf(city.id) + (MapCities.IsOnSnow(city.config.row, city.config.col) and SNOWY_TEMPLATES or 0)
end

local function updateModel(city)
  local isHome = city.id == MapCities.HOME
  local oldItem, template = city.item, isHome and MapCities.HomeTemplate() or templateOf(city)
  if city.template ~= template then
    city.item, city.template = templates:AddItem(isHome and homeParent or city.node, template), template
    city.item:EnableCliders(city.cell, isHome)
    if oldItem then
      templates:DelItem(oldItem)
    end
  end
  if isHome then
    showYards(city)
  end
end

local function refreshName(city)
  city.name:SetText(Texts(city.config.city_name))
end

-- While another scene shows the player's city, its name is hidden.
local function updateNameVisibility(city)
  city.name.node:SetActive(areNamesShown and not (city.id == MapCities.HOME and homeParent))
end

function MapCities.Add(id, cell)
  local config = MapCities.all[id]
  if not config then
    GameEngine.Utils.GameLogger.Error(
      ('City %d is not in the table of map %d: run server-data.cs again, as in tools/map-editor/README.md'):format(id, MapCities.MAP))
    return
  end
  local city = { id = id, cell = cell, config = config, node = Platform.SceneObject.New 'City' }
  city.node.Layer = MAP_LAYER
  city.node.Transform:SetParent(scene:GetTerrainRoot().Transform, false)
  city.node.Transform.LocalPosition = HexCoordinates.RCIndexToWorld(cell)
  cities[id] = city
  updateModel(city)
  city.name = CityLabel.New(city.node.Transform, NAME_OFFSET, MAP_LAYER)
  city.name:Face(nameTilt, nameScale)
  updateNameVisibility(city)
  refreshName(city)
end

function MapCities.Remove(id)
  local city = cities[id]
  if not city then
    return
  end
  templates:DelItem(city.item)
  city.name:Destroy()
  if city.nameplate then
    city.nameplate:Remove()
  end
  city.node:Destroy()
  cities[id] = nil
end

-- The id of the city whose center is on a cell.
function MapCities.At(cell)
  for id, city in pairs(cities) do
    if city.cell == cell then
      return id
    end
  end
end

-- The center cell of the city whose name covers a pixel.
function MapCities.CellOfNameAt(pixel, camera)
  for _, city in pairs(cities) do
    if city.name:IsAt(pixel, camera) then
      return city.cell
    end
  end
end

-- Converts an offset from the player's city, in world units, to a position.
function MapCities.FromHome(offset)
  return HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN) + offset
end

-- The id of the city whose grounds contain a position.
function MapCities.CityAt(position)
  for id, city in pairs(MapCities.all) do
    if Vector3.Distance(HexCoordinates.RCToWorld(city.row, city.col), position) < MapCities.RadiusOf(id) then
      return id
    end
  end
end

-- Radius of a city's grounds in world units, where no army can stand. The player's city includes his yards.
function MapCities.RadiusOf(id)
  return id == MapCities.HOME and YARD_RADIUS or WALL_RADII[MapCities.SizeOf(id)]
end

-- 1 (village) to 4 (capital).
function MapCities.SizeOf(id)
  return SIZES[MapCities.all[id].city_lv] or 1
end

-- Updates the player's city after construction or a change of season.
function MapCities.UpdateHome()
  if cities[MapCities.HOME] then
    updateModel(cities[MapCities.HOME])
  end
end

-- Loads the engine's ids of the yards from JSON. No yard is visible before that.
function MapCities.ReadYards(text)
  yards = json.decode(text)
  for _, building in ipairs(buildings) do
    if building.yard and not yards[building.yard] then
      GameEngine.Utils.GameLogger.Error(('Yard.cs has no %s, the yard of %s'):format(building.yard, building.id))
    end
  end
  MapCities.UpdateHome()
end

function MapCities.Open()
  GameEngine.ResNS.ResManager.Instance:LoadResString(YARD_IDS, MapCities.ReadYards)
end

-- Converts the engine's id of a yard to the id of the building that it belongs to.
function MapCities.BuildingOfYard(yardId)
  for yard, ids in pairs(yards) do
    if ids[1] == yardId or ids[2] == yardId then
      return buildingOf(yard)
    end
  end
end

-- Moves the player's city below an object of another scene, or back onto the map if root is nil.
function MapCities.MoveHome(root)
  homeParent = root
  local home = cities[MapCities.HOME]
  if home then
    home.template = nil
    updateModel(home)
    updateNameVisibility(home)
  end
end

-- Shows the progress of construction over the player's city, or nothing if it is nil.
function MapCities.ShowProgress(progress)
  local home = cities[MapCities.HOME]
  if home and progress then
    home.nameplate = home.nameplate or Nameplate.New(home.node, 'tower')
    home.nameplate:SetValue(progress)
  elseif home and home.nameplate then
    home.nameplate:Remove()
    home.nameplate = nil
  end
end

-- Shows or hides the names of all cities, including those that come into view later.
function MapCities.ShowNames(areShown)
  areNamesShown = areShown
  for _, city in pairs(cities) do
    updateNameVisibility(city)
  end
end

-- Updates the names after a change of language.
function MapCities.RefreshNames()
  for _, city in pairs(cities) do
    refreshName(city)
  end
end

-- Turns the names to the camera and keeps their size on the screen.
function MapCities.FaceCamera(tilt, scale)
  if tilt ~= nameTilt or scale ~= nameScale then
    nameTilt, nameScale = tilt, scale
    for _, city in pairs(cities) do
      city.name:Face(nameTilt, nameScale)
    end
  end
end

return MapCities
