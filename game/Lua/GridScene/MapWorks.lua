-- Resource sites: farms, sawmills, quarries and mines. The client sends the sites of a block once. After that it only reports when the
-- block enters or leaves the view.
local Ground = require 'GridScene/Ground'
local MapCities = require 'GridScene/MapCities'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapWorks = {}

local RESOURCE_TYPE = 2
local WINTER = 3
local BLOCK = 10                                -- cells per side
local REACH = 5                                 -- world units: a tap this close to the center of a building hits it
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'

local scene = GameEngine.SceneNS.GridScene.instance
local points = {}                               -- resource sites by block key
local shown = {}                                -- buildings by block key, for blocks in view
local pool = {}                                 -- unused buildings by look

local function keyOf(row, column)
  return row * 1000 + column
end

local function build(look, season, point)
  local building = { look = look, place = point.place }
  building.load = GridObjLoadItem.New(RESOURCE_TYPE, point.kind, point.level, season, false, function(copy)
    copy.Layer = MAP_LAYER
    copy.Transform:SetParent(scene:GetTerrainRoot().Transform, false)
    copy.Transform.LocalPosition = building.place
    building.copy = copy
  end, nil)
  building.load:StartLoad()
  return building
end

local function show(key)
  local buildings = {}
  for i, point in ipairs(points[key]) do
    local season = point.season or scene:GetSeason()
    local look = season * 100 + point.kind * 10 + point.level
    local building = pool[look] and table.remove(pool[look])
    if building then
      building.copy.Transform.LocalPosition = point.place
      building.copy:SetActive(true)
    end
    buildings[i] = building or build(look, season, point)
  end
  shown[key] = buildings
end

-- Stores the sites of a block. Each entry of the list is a cell: x is its index, y the kind of resource from 1, z the level.
function MapWorks.Learn(row, column, list)
  local key = keyOf(row, column)
  if points[key] then
    return
  end

  local found = {}
  for i = 0, #list - 1 do
    local point = list[i]
    if point.z > 0 then
      Ground.Build(point.x)
      local place = HexCoordinates.RCIndexToWorld(point.x)
      local cell = HexCoordinates.WorldToRC(place.x, place.z)

      -- On permanent snow, buildings always look as in winter.
      local season = MapCities.IsOnSnow(cell.x, cell.y) and WINTER or nil
      found[#found + 1] = { place = place, kind = point.y, level = point.z, season = season }
    end
  end
  points[key] = found
  show(key)
end

-- The kind (from 1) and the level of the resource site on a cell or next to it.
function MapWorks.At(row, column)
  local place = HexCoordinates.RCToWorld(row, column)
  for blockRow = math.floor((row - 1) / BLOCK), math.floor((row + 1) / BLOCK) do
    for blockColumn = math.floor((column - 1) / BLOCK), math.floor((column + 1) / BLOCK) do
      for _, point in ipairs(points[keyOf(blockRow, blockColumn)] or {}) do
        if Vector3.Distance(point.place, place) < REACH then
          return point.kind, point.level
        end
      end
    end
  end
end

function MapWorks.Add(row, column)
  local key = keyOf(row, column)
  if points[key] then
    show(key)
  end
end

function MapWorks.Remove(row, column)
  local key = keyOf(row, column)
  for _, building in ipairs(shown[key] or {}) do
    if building.copy then
      building.copy:SetActive(false)
      pool[building.look] = pool[building.look] or {}
      table.insert(pool[building.look], building)
    else
      building.load:Dispose()
    end
  end
  shown[key] = nil
end

-- Clears the pool, since its buildings have the look of the last season.
function MapWorks.Refresh()
  for _, buildings in pairs(pool) do
    for _, building in ipairs(buildings) do
      building.load:Dispose()
    end
  end
  pool = {}
end

return MapWorks
