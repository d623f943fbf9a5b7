-- Who owns the land: each city and each post holds the cells around it. The client shows owners by the numbers of their colours.
require 'BaseData_GMapNPCCity'

local HexShowHelper = GameEngine.SceneNS.HexShowHelper

local MapLands = { OWN = 1, ALLY = 2, ENEMY = 3 }

local BLOCK = 10                                -- cells a side
local LAND, WALLS = 1, 3                        -- kinds of cells
local WALLS_REACH = 2
local ALLIES = { [1] = true, [3] = true, [4] = true, [6] = true }  -- the regions whose cities are friends

-- Posts near home, which have no city: row, column, reach and owner.
local POSTS = {
  { 655, 729, 6, MapLands.ALLY }, { 640, 770, 7, MapLands.ENEMY }, { 657, 768, 5, MapLands.ENEMY },
}

-- By kind of colour and owner: red, green, blue and strength. They differ in brightness too.
local COLORS = {
  hex_color = { [0] = { 1, 1, 1, 0.05 }, { 1, 0.87, 0.45, 0.2 }, { 0.25, 0.55, 0.95, 0.22 }, { 0.45, 0.03, 0.05, 0.3 } },
  hex_hold_color = { [0] = { 1, 1, 1, 0.05 }, { 1, 0.87, 0.45, 0.2 }, { 0.25, 0.55, 0.95, 0.2 }, { 0.45, 0.03, 0.05, 0.25 } },
  hex_border_color = { [0] = { 1, 1, 1, 0 }, { 1, 0.9, 0.5, 0.95 }, { 0.35, 0.68, 1, 0.95 }, { 0.62, 0.05, 0.06, 1 } },
}

local overlays = HexShowHelper.instance
local holds = {}

local function distance(row1, column1, row2, column2)
  local columns = column2 - column1
  local rows = (row2 + math.floor(column2 / 2)) - (row1 + math.floor(column1 / 2))
  return math.max(math.abs(columns), math.abs(rows), math.abs(rows - columns))
end

-- Those whose land may reach into a block.
local function near(row, column)
  local found = {}
  for _, hold in ipairs(holds) do
    if distance(hold[1], hold[2], row * BLOCK + BLOCK / 2, column * BLOCK + BLOCK / 2) < hold[3] + BLOCK then
      found[#found + 1] = hold
    end
  end
  return found
end

-- The owner of a cell, and how deep inside his land it lies.
local function ownerOf(row, column, candidates)
  local owner, depth, middle = 0, -1, 0
  for _, hold in ipairs(candidates) do
    local steps = distance(hold[1], hold[2], row, column)
    if hold[3] - steps > depth then
      owner, depth, middle = hold[4], hold[3] - steps, steps
    end
  end
  return owner, middle
end

-- Learns of the player's own city, whose land grows with its level, and of all others.
function MapLands.Found(homeRow, homeColumn, level)
  holds = { { homeRow, homeColumn, 10 + level, MapLands.OWN } }
  for _, city in ipairs(BaseData_GMapNPCCity.Config) do
    if city.row ~= homeRow or city.col ~= homeColumn then
      holds[#holds + 1] = { city.row, city.col, 6 + 2 * city.city_lv, ALLIES[city.state_id] and MapLands.ALLY or MapLands.ENEMY }
    end
  end
  for _, post in ipairs(POSTS) do
    holds[#holds + 1] = post
  end
  for name, colors in pairs(COLORS) do
    for owner = 0, #colors do
      HexShowHelper.SetHexShowColorDefine(name, owner, unpack(colors[owner]))
    end
  end
end

-- Tells the client who owns the cells of a block that comes into view.
function MapLands.Add(blockRow, blockColumn)
  local candidates = near(blockRow, blockColumn)
  if #candidates == 0 then
    return
  end
  for row = blockRow * BLOCK, blockRow * BLOCK + BLOCK - 1 do
    for column = blockColumn * BLOCK, blockColumn * BLOCK + BLOCK - 1 do
      local owner, steps = ownerOf(row, column, candidates)
      local state = owner > 0 and GameEngine.SceneNS.GridScene.instance:GetRCState(row, column) or 0
      if state > 0 and state < 11 then
        overlays:PushOneHexInfo(row, column, steps <= WALLS_REACH and WALLS or LAND, owner, 0)
      end
    end
  end
end

-- Shows or hides owners and borders.
function MapLands.Show(isShown)
  overlays:SetVisible(isShown)
end

return MapLands
