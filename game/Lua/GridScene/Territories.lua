-- Who owns the land: cities and outposts own the cells around them. The engine identifies owners by color ids.
local MapCities = require 'GridScene/MapCities'

local HexShowHelper = GameEngine.SceneNS.HexShowHelper

local Territories = { OWN = 1, ALLY = 2, ENEMY = 3 }

local BLOCK_SIZE = 10                           -- cells per side
local LAND = 2                                  -- the engine's type of cells with a second color over that of their owner
local REGIONS = 10                              -- regions with cities; higher ids are seas
local WATER = 1                                 -- the part of region 0 that is water
local SEA_OFFSETS = { { 0, 0 }, { 8, 0 }, { -8, 0 }, { 0, 8 }, { 0, -8 } }  -- a cell is at sea if it has water at all these offsets
local BORDER_NOISE = 1.3                        -- amplitude of the borders' irregularity, in cells
local ALLIES = { [1] = true, [3] = true, [4] = true, [6] = true }  -- regions with allied cities

-- Outposts near home: row and column relative to the player's city, radius and owner.
local OUTPOSTS = {
  { 8, -21, 8, Territories.ALLY }, { -9, 24, 8, Territories.ENEMY }, { 7, 26, 7, Territories.ENEMY },
}

-- By color type and id: red, green, blue and opacity. For color-blind players, enemies' borders are darker, and those of allies bluish. Only
-- borders and the land just behind them are colored.
local OWN_COLOR, ALLY_COLOR, ENEMY_COLOR = { 1, 0.85, 0.3 }, { 0.08, 0.44, 0.18 }, { 0.5, 0.02, 0.03 }
local TRANSPARENT = { { 1, 1, 1 }, 0 }
local COLORS = {
  hex_color = { [0] = TRANSPARENT, TRANSPARENT, TRANSPARENT, TRANSPARENT },
  hex_border_color = { [0] = TRANSPARENT, { { 1, 0.86, 0.4 }, 1 }, { { 0.45, 1, 0.88 }, 1 }, { { 0.6, 0.04, 0.06 }, 1 } },
  hex_sub_color = {
    [0] = TRANSPARENT, [3] = { OWN_COLOR, 0.24 }, [6] = { OWN_COLOR, 0.1 },
    [4] = { ALLY_COLOR, 0.24 }, [9] = { ALLY_COLOR, 0.1 }, [5] = { ENEMY_COLOR, 0.3 }, [10] = { ENEMY_COLOR, 0.14 },
  },
}

-- By owner: ids of the colors within one cell of the border, and within three.
local EDGES = { { 3, 6 }, { 4, 9 }, { 5, 10 } }

local overlays = HexShowHelper.instance
local scene = GameEngine.SceneNS.GridScene.instance
local territories = {}

-- The vertical position of a cell, in cells. Even columns are shifted up by half a cell.
local function heightOf(row, column)
  return row + (column % 2 == 0 and 0.5 or 0)
end

local function distance(territory, row, column)
  local rows, columns = heightOf(row, column) - heightOf(territory[1], territory[2]), column - territory[2]
  return math.sqrt(rows * rows + columns * columns)
end

-- The territories that may extend into a block.
local function territoriesNear(row, column)
  local found = {}
  for _, territory in ipairs(territories) do
    if distance(territory, (row + 0.5) * BLOCK_SIZE, (column + 0.5) * BLOCK_SIZE) < territory[3] + BLOCK_SIZE then
      found[#found + 1] = territory
    end
  end
  return found
end

-- The owner of a cell, or 0 for none, and the distance of the cell from the owner's border in cells.
local function ownerOf(row, column, candidates)
  local owner, depth = 0, BORDER_NOISE * (math.sin(row * 0.55 + column * 0.21) + math.sin(column * 0.47 - row * 0.16)) / 2
  local nextDepth = depth                       -- the highest value of any other owner
  for _, territory in ipairs(candidates) do
    local inside = territory[3] - distance(territory, row, column)
    if inside > depth then
      if territory[4] ~= owner then
        nextDepth = depth
      end
      owner, depth = territory[4], inside
    elseif territory[4] ~= owner then
      nextDepth = math.max(nextDepth, inside)
    end
  end
  return owner, depth - nextDepth
end

-- Whether a cell is water. The engine can't tell: it treats the open sea as open ground, as ships sail there.
function Territories.IsWater(row, column)
  local region, part = scene:GetRCState(row, column)
  return region > REGIONS or region == 0 and part == WATER
end

local function clamp(index, size)
  return math.max(0, math.min(index, size - 1))
end

-- Whether a cell is surrounded by water, unlike a river. Beyond the map the sea continues.
function Territories.IsSea(row, column)
  for _, offset in ipairs(SEA_OFFSETS) do
    if not Territories.IsWater(clamp(row + offset[1], scene.scene_grid_h), clamp(column + offset[2], scene.scene_grid_w)) then
      return false
    end
  end
  return true
end

-- Whether a cell is open land. Region 0 is mountains and water, and the open sea has its own regions.
local function isLand(row, column)
  local region = scene:GetRCState(row, column)
  return region > 0 and region <= REGIONS
end

-- Calculates all territories and sets the colors. The player's territory grows with level.
function Territories.Calculate(home, level)
  territories = {}
  for id, city in pairs(MapCities.all) do
    local owner = id == home and Territories.OWN or ALLIES[city.state_id] and Territories.ALLY or Territories.ENEMY
    territories[#territories + 1] = { city.row, city.col, id == home and 10 + math.min(level, 8) or 7 + 2 * city.city_lv, owner }
  end
  for _, post in ipairs(OUTPOSTS) do
    territories[#territories + 1] = { MapCities.HOME_ROW + post[1], MapCities.HOME_COLUMN + post[2], post[3], post[4] }
  end
  for name, colors in pairs(COLORS) do
    for id, color in pairs(colors) do
      HexShowHelper.SetHexShowColorDefine(name, id, color[1][1], color[1][2], color[1][3], color[2])
    end
  end
end

function Territories.OwnerAt(row, column)
  return (ownerOf(row, column, territoriesNear(math.floor(row / BLOCK_SIZE), math.floor(column / BLOCK_SIZE))))
end

-- Sends the owners of a block's cells to the engine when the block comes into view. Land of the player and of allies is never dimmed.
function Territories.ShowBlock(blockRow, blockColumn)
  local candidates = territoriesNear(blockRow, blockColumn)
  if #candidates == 0 then
    return
  end
  for row = blockRow * BLOCK_SIZE, blockRow * BLOCK_SIZE + BLOCK_SIZE - 1 do
    for column = blockColumn * BLOCK_SIZE, blockColumn * BLOCK_SIZE + BLOCK_SIZE - 1 do
      local owner, depth = ownerOf(row, column, candidates)
      if owner > 0 then
        local edge = isLand(row, column) and EDGES[owner][depth < 1 and 1 or depth < 3 and 2]
        overlays:PushOneHexInfo(row, column, LAND, owner, edge or 0)
        overlays:PushOneSightInfo(row, column, owner ~= Territories.ENEMY)
      end
    end
  end
end

return Territories
