-- Mist over places where nobody has been. Scouts lift it.
local Mists = require 'Game/Mists'
local MapCities = require 'GridScene/MapCities'

local MapMists = {}

local BLOCK = 10                                -- cells a side
local NET = 34                                  -- cells between places that may lie in mist
local PART = 0.3                                -- of these do
local LEAST, MOST = 4, 7                        -- how far the mist reaches, in cells
local EDGE = 1                                  -- cells in which it is thin
local FREE = 9                                  -- cells around each city without mist

local scene = GameEngine.SceneNS.GridScene.instance

-- The same number from 0 to 1 for the same place.
local function chance(row, column, seed)
  local value = math.sin(row * 12.9898 + column * 78.233 + seed * 37.719) * 43758.5453
  return value - math.floor(value)
end

-- The patch of a net's square: its middle, reach and key, or false.
local function patchOf(i, j)
  return chance(i, j, 1) < PART and {
    row = math.floor((i + 0.25 + chance(i, j, 2) / 2) * NET), column = math.floor((j + 0.25 + chance(i, j, 3) / 2) * NET),
    reach = LEAST + (MOST - LEAST) * chance(i, j, 4), key = i * 1000 + j,
  }
end

local function isNearCity(patch)
  for _, city in pairs(MapCities.all) do
    if (patch.row - city.row) ^ 2 + (patch.column - city.col) ^ 2 < (patch.reach + FREE) ^ 2 then
      return true
    end
  end
  return false
end

local function contains(patch, row, column, edge)
  local swing = 1.2 * math.sin(row * 0.9 + column * 0.5)
  return (row - patch.row) ^ 2 + (column - patch.column) ^ 2 < (patch.reach + swing - edge) ^ 2
end

-- The patch that lies on a cell, edge cells or more from where it ends; or false.
local function patchAt(row, column, edge)
  local patch = patchOf(math.floor(row / NET), math.floor(column / NET))
  return patch and contains(patch, row, column, edge) and not Mists.IsLifted(patch.key) and not isNearCity(patch) and patch
end

function MapMists.Open()
  scene:SetFogVisible(true)
end

-- Tells the client of the mist in a block that comes into view.
function MapMists.Add(blockRow, blockColumn)
  for row = blockRow * BLOCK, blockRow * BLOCK + BLOCK - 1 do
    for column = blockColumn * BLOCK, blockColumn * BLOCK + BLOCK - 1 do
      if patchAt(row, column, 0) then
        scene:PushOneFogInfo(row, column, true)
      end
    end
  end
end

-- Whether mist hides a cell: at its edge one sees through it.
function MapMists.Hides(row, column)
  return patchAt(row, column, EDGE) ~= false
end

-- Lifts the mist that lies on a cell; false when there is none.
function MapMists.Lift(row, column)
  local patch = patchAt(row, column, 0)
  if not patch then
    return false
  end
  for r = patch.row - MOST - 2, patch.row + MOST + 2 do
    for c = patch.column - MOST - 2, patch.column + MOST + 2 do
      scene:PushOneFogInfo(r, c, false)
    end
  end
  Mists.Lift(patch.key)
  scene:RefrashHexShow()
  return true
end

return MapMists
