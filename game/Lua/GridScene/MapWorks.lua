-- The places where goods are won: farms, sawmills, quarries and mines. The client tells those of a block once and keeps
-- telling when the block comes and goes.
local Ground = require 'GridScene/Ground'
local MapCities = require 'GridScene/MapCities'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapWorks = {}

local RESOURCE_TYPE = 2
local WINTER = 3
local BLOCK = 10                                -- cells a side
local REACH = 5                                 -- world units from the middle of a building to where a tap still finds it
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'

local scene = GameEngine.SceneNS.GridScene.instance
local points = {}                               -- known ones, by the key of their block
local shown = {}                                -- the buildings of blocks in view
local resting = {}                              -- buildings that wait for a place, by their look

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
    local building = resting[look] and table.remove(resting[look])
    if building then
      building.copy.Transform.LocalPosition = point.place
      building.copy:SetActive(true)
    end
    buildings[i] = building or build(look, season, point)
  end
  shown[key] = buildings
end

-- The list has an entry for each cell: its index, the kind of goods from 1 on, and the level.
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

      -- Where snow never melts, it lies on them all year.
      local season = MapCities.IsOnSnow(cell.x, cell.y) and WINTER or nil
      found[#found + 1] = { place = place, kind = point.y, level = point.z, season = season }
    end
  end
  points[key] = found
  show(key)
end

-- The kind of goods, from 1 on, and the level of the works on a cell or beside it.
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
      resting[building.look] = resting[building.look] or {}
      table.insert(resting[building.look], building)
    else
      building.load:Dispose()
    end
  end
  shown[key] = nil
end

-- Gives up what waits, which shows another season.
function MapWorks.Refresh()
  for _, buildings in pairs(resting) do
    for _, building in ipairs(buildings) do
      building.load:Dispose()
    end
  end
  resting = {}
end

return MapWorks
