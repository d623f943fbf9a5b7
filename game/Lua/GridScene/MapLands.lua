-- Who owns the land: each city and each post holds the cells around it. The client knows owners by the numbers of their colours.
local MapCities = require 'GridScene/MapCities'

local HexShowHelper = GameEngine.SceneNS.HexShowHelper

local MapLands = { OWN = 1, ALLY = 2, ENEMY = 3 }

local BLOCK = 10                                -- cells a side
local LAND = 2                                  -- the kind of cells with a colour over their owner's
local REGIONS = 10                              -- with cities; those after them are seas
local WATER = 1                                 -- of what has no region, the part that is water
local AROUND = { { 0, 0 }, { 8, 0 }, { -8, 0 }, { 0, 8 }, { 0, -8 } }  -- cells from a place at sea that are all water
local WOBBLE = 1.3                              -- cells by which borders swing
local ALLIES = { [1] = true, [3] = true, [4] = true, [6] = true }  -- the regions whose cities are friends

-- Posts near home, which have no city: rows and columns from there, reach and owner.
local POSTS = {
  { 8, -21, 8, MapLands.ALLY }, { -9, 24, 8, MapLands.ENEMY }, { 7, 26, 7, MapLands.ENEMY },
}

-- By kind and number of colours: red, green, blue and strength. They differ in brightness, too. Only borders and the land behind
-- them are coloured.
local OWN_COLOR, ALLY_COLOR, ENEMY_COLOR = { 1, 0.85, 0.3 }, { 0.08, 0.44, 0.18 }, { 0.5, 0.02, 0.03 }
local CLEAR = { { 1, 1, 1 }, 0 }
local COLORS = {
  hex_color = { [0] = CLEAR, CLEAR, CLEAR, CLEAR },
  hex_border_color = { [0] = CLEAR, { { 1, 0.86, 0.4 }, 1 }, { { 0.52, 0.98, 0.58 }, 1 }, { { 0.6, 0.04, 0.06 }, 1 } },
  hex_sub_color = {
    [0] = CLEAR, [3] = { OWN_COLOR, 0.24 }, [6] = { OWN_COLOR, 0.1 },
    [4] = { ALLY_COLOR, 0.24 }, [9] = { ALLY_COLOR, 0.1 }, [5] = { ENEMY_COLOR, 0.3 }, [10] = { ENEMY_COLOR, 0.14 },
  },
}

-- By owner: the colours over his land, the first within a cell of the border, the second within three.
local EDGES = { { 3, 6 }, { 4, 9 }, { 5, 10 } }

local overlays = HexShowHelper.instance
local scene = GameEngine.SceneNS.GridScene.instance
local holds = {}

-- Even columns lie half a cell higher.
local function heightOf(row, column)
  return row + (column % 2 == 0 and 0.5 or 0)
end

local function distance(hold, row, column)
  local rows, columns = heightOf(row, column) - heightOf(hold[1], hold[2]), column - hold[2]
  return math.sqrt(rows * rows + columns * columns)
end

-- Those whose land may reach into a block.
local function near(row, column)
  local found = {}
  for _, hold in ipairs(holds) do
    if distance(hold, (row + 0.5) * BLOCK, (column + 0.5) * BLOCK) < hold[3] + BLOCK then
      found[#found + 1] = hold
    end
  end
  return found
end

-- The owner of a cell, 0 for nobody, and how many cells it lies behind his border.
local function ownerOf(row, column, candidates)
  local owner, most = 0, WOBBLE * (math.sin(row * 0.55 + column * 0.21) + math.sin(column * 0.47 - row * 0.16)) / 2
  local next = most
  for _, hold in ipairs(candidates) do
    local inside = hold[3] - distance(hold, row, column)
    if inside > most then
      if hold[4] ~= owner then
        next = most
      end
      owner, most = hold[4], inside
    elseif hold[4] ~= owner then
      next = math.max(next, inside)
    end
  end
  return owner, most - next
end

-- Whether a cell is water. Ships sail the open sea, so the client holds that for open ground.
function MapLands.IsWater(row, column)
  local region, part = scene:GetRCState(row, column)
  return region > REGIONS or region == 0 and part == WATER
end

local function clamp(number, size)
  return math.max(0, math.min(number, size - 1))
end

-- Whether one sees nothing but water from a cell, unlike from a river. Beyond the map the sea goes on.
function MapLands.IsSea(row, column)
  for _, way in ipairs(AROUND) do
    if not MapLands.IsWater(clamp(row + way[1], scene.scene_grid_h), clamp(column + way[2], scene.scene_grid_w)) then
      return false
    end
  end
  return true
end

-- Seas have regions of their own, or none.
local function isLand(row, column)
  local region = scene:GetRCState(row, column)
  return region > 0 and region <= REGIONS
end

-- Learns where the player's city stands, whose land grows with its level, and sets the colours.
function MapLands.Found(home, level)
  holds = {}
  for id, city in pairs(MapCities.all) do
    local owner = id == home and MapLands.OWN or ALLIES[city.state_id] and MapLands.ALLY or MapLands.ENEMY
    holds[#holds + 1] = { city.row, city.col, id == home and 10 + math.min(level, 8) or 7 + 2 * city.city_lv, owner }
  end
  for _, post in ipairs(POSTS) do
    holds[#holds + 1] = { MapCities.HOME_ROW + post[1], MapCities.HOME_COLUMN + post[2], post[3], post[4] }
  end
  for name, colors in pairs(COLORS) do
    for number, color in pairs(colors) do
      HexShowHelper.SetHexShowColorDefine(name, number, color[1][1], color[1][2], color[1][3], color[2])
    end
  end
end

function MapLands.OwnerAt(row, column)
  return (ownerOf(row, column, near(math.floor(row / BLOCK), math.floor(column / BLOCK))))
end

-- Tells the client who owns the cells of a block that comes into view. The player's land and that of friends is well in sight.
function MapLands.Add(blockRow, blockColumn)
  local candidates = near(blockRow, blockColumn)
  if #candidates == 0 then
    return
  end
  for row = blockRow * BLOCK, blockRow * BLOCK + BLOCK - 1 do
    for column = blockColumn * BLOCK, blockColumn * BLOCK + BLOCK - 1 do
      local owner, depth = ownerOf(row, column, candidates)
      if owner > 0 then
        local edge = isLand(row, column) and EDGES[owner][depth < 1 and 1 or depth < 3 and 2]
        overlays:PushOneHexInfo(row, column, LAND, owner, edge or 0)
        overlays:PushOneSightInfo(row, column, owner ~= MapLands.ENEMY)
      end
    end
  end
end

return MapLands
