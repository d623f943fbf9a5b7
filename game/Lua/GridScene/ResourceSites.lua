-- Resource sites: farms, sawmills, quarries and mines. After each SetSeason, the engine sends the sites of a block once. Otherwise it only
-- reports when the block enters or leaves the view.
local MapCities = require 'GridScene/MapCities'
local Occupancy = require 'GridScene/Occupancy'

local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local ResourceSites = {}

local RESOURCE_TYPE = 2
local WINTER = 3
local BLOCK_SIZE = 10                           -- cells per side
local TAP_RADIUS = 5                            -- world units: a tap this close to the center of a building hits it
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'

local scene = GameEngine.SceneNS.GridScene.instance
local sites = {}                                -- resource sites by block key
local shown = {}                                -- buildings by block key, for blocks in view
local pool = {}                                 -- unused buildings by variant

local function keyOf(row, column)
  return row * 1000 + column
end

local function build(variant, season, site)
  local building = { variant = variant, position = site.position }
  building.load = GridObjLoadItem.New(RESOURCE_TYPE, site.kind, site.level, season, false, function(copy)
    copy.Layer = MAP_LAYER
    copy.Transform:SetParent(scene:GetTerrainRoot().Transform, false)
    copy.Transform.LocalPosition = building.position
    building.copy = copy
  end, nil)
  building.load:StartLoad()
  return building
end

local function show(key)
  local buildings = {}
  for i, site in ipairs(sites[key]) do
    local season = site.season or scene:GetSeason()
    local variant = season * 100 + site.kind * 10 + site.level
    local building = pool[variant] and table.remove(pool[variant])
    if building then
      building.copy.Transform.LocalPosition = site.position
      building.copy:SetActive(true)
    end
    buildings[i] = building or build(variant, season, site)
  end
  shown[key] = buildings
end

-- Stores the sites of a block. Each entry of the list is a cell: x is its index, y the kind of resource from 1, z the level.
function ResourceSites.AddSites(row, column, list)
  local key = keyOf(row, column)
  if sites[key] then
    return
  end

  local found = {}
  for i = 0, #list - 1 do
    local site = list[i]
    if site.z > 0 then
      Occupancy.CloseBuilding(site.x)
      local position = HexCoordinates.RCIndexToWorld(site.x)
      local cell = HexCoordinates.WorldToRC(position.x, position.z)

      -- On permanent snow, buildings always look as in winter.
      local season = MapCities.IsOnSnow(cell.x, cell.y) and WINTER or nil
      found[#found + 1] = { position = position, kind = site.y, level = site.z, season = season }
    end
  end
  sites[key] = found
  show(key)
end

-- The kind (from 1) and the level of the resource site on a cell or next to it.
function ResourceSites.At(row, column)
  local position = HexCoordinates.RCToWorld(row, column)
  for blockRow = math.floor((row - 1) / BLOCK_SIZE), math.floor((row + 1) / BLOCK_SIZE) do
    for blockColumn = math.floor((column - 1) / BLOCK_SIZE), math.floor((column + 1) / BLOCK_SIZE) do
      for _, site in ipairs(sites[keyOf(blockRow, blockColumn)] or {}) do
        if Vector3.Distance(site.position, position) < TAP_RADIUS then
          return site.kind, site.level
        end
      end
    end
  end
end

function ResourceSites.ShowBlock(row, column)
  local key = keyOf(row, column)
  if sites[key] then
    show(key)
  end
end

function ResourceSites.HideBlock(row, column)
  local key = keyOf(row, column)
  for _, building in ipairs(shown[key] or {}) do
    if building.copy then
      building.copy:SetActive(false)
      pool[building.variant] = pool[building.variant] or {}
      table.insert(pool[building.variant], building)
    else
      building.load:Dispose()
    end
  end
  shown[key] = nil
end

-- Clears the pool, since its buildings look as in the last season.
function ResourceSites.Refresh()
  for _, buildings in pairs(pool) do
    for _, building in ipairs(buildings) do
      building.load:Dispose()
    end
  end
  pool = {}
end

return ResourceSites
