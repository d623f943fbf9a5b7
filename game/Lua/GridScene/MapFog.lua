-- Fog over unexplored areas: patches on the map, and thin fog around distant cities on the overview map. Armies remove both.
local Mists = require 'Game/Mists'
local MapCities = require 'GridScene/MapCities'

local MapFog = {}

local BLOCK_SIZE = 10                           -- cells per side
local GRID_SIZE = 34                            -- cells per side of a grid square
local DENSITY = 0.3                             -- fraction of grid squares with a fog patch
local MIN_RADIUS, MAX_RADIUS = 4, 7             -- in cells
local EDGE_WIDTH = 1                            -- width of the transparent edge in cells
local CITY_MARGIN = 9                           -- cells around each city without fog

local scene = GameEngine.SceneNS.GridScene.instance

-- A pseudorandom number from 0 to 1, always the same for the same arguments.
local function chance(row, column, seed)
  local value = math.sin(row * 12.9898 + column * 78.233 + seed * 37.719) * 43758.5453
  return value - math.floor(value)
end

-- The fog patch of a grid square: its center, radius and key, or false.
local function patchOf(i, j)
  return chance(i, j, 1) < DENSITY and {
    row = math.floor((i + 0.25 + chance(i, j, 2) / 2) * GRID_SIZE), column = math.floor((j + 0.25 + chance(i, j, 3) / 2) * GRID_SIZE),
    radius = MIN_RADIUS + (MAX_RADIUS - MIN_RADIUS) * chance(i, j, 4), key = i * 1000 + j,
  }
end

-- The id of a city within a distance in cells, or nil.
local function cityNear(row, column, distance)
  for id, city in pairs(MapCities.all) do
    if (row - city.row) ^ 2 + (column - city.col) ^ 2 < distance ^ 2 then
      return id
    end
  end
end

local function contains(patch, row, column, edge)
  local noise = 1.2 * math.sin(row * 0.9 + column * 0.5)
  return (row - patch.row) ^ 2 + (column - patch.column) ^ 2 < (patch.radius + noise - edge) ^ 2
end

-- The fog patch that covers a cell, at least edge cells inside its border, or false.
local function patchAt(row, column, edge)
  local patch = patchOf(math.floor(row / GRID_SIZE), math.floor(column / GRID_SIZE))
  return patch and contains(patch, row, column, edge) and not Mists.IsLifted(patch.key)
    and not cityNear(patch.row, patch.column, patch.radius + CITY_MARGIN) and patch
end

function MapFog.Open()
  scene:SetFogVisible(true)
end

-- Sends the fog of a block to the engine when the block comes into view.
function MapFog.ShowBlock(blockRow, blockColumn)
  for row = blockRow * BLOCK_SIZE, blockRow * BLOCK_SIZE + BLOCK_SIZE - 1 do
    for column = blockColumn * BLOCK_SIZE, blockColumn * BLOCK_SIZE + BLOCK_SIZE - 1 do
      if patchAt(row, column, 0) then
        scene:PushOneFogInfo(row, column, true)
      end
    end
  end
end

-- Whether fog hides a cell. The edge of a patch is transparent.
function MapFog.Hides(row, column)
  return patchAt(row, column, EDGE_WIDTH) ~= false
end

-- Whether an army has been at a city.
function MapFog.IsCityScouted(id)
  return Mists.IsLifted('city' .. id)
end

-- Removes the fog patch over a cell, or the thin fog around the city there. Returns false if there is no patch.
function MapFog.Lift(row, column)
  local city = cityNear(row, column, CITY_MARGIN)
  if city then
    Mists.Lift('city' .. city)
  end
  local patch = patchAt(row, column, 0)
  if not patch then
    return false
  end
  for r = patch.row - MAX_RADIUS - 2, patch.row + MAX_RADIUS + 2 do
    for c = patch.column - MAX_RADIUS - 2, patch.column + MAX_RADIUS + 2 do
      scene:PushOneFogInfo(r, c, false)
    end
  end
  Mists.Lift(patch.key)
  scene:RefrashHexShow()
  return true
end

return MapFog
