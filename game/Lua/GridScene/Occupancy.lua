-- Which cells armies can enter. Water, mountains, cities, resource sites and the surroundings of other armies are closed.
local MapCities = require 'GridScene/MapCities'
local Territories = require 'GridScene/Territories'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexGridDynamicWeightInfo = GameEngine.SceneNS.HexGridDynamicWeightInfo
local HexGridStaticWeightInfo = GameEngine.SceneNS.HexGridStaticWeightInfo
local HexNeighbors = GameEngine.SceneNS.HexNeighbors
local isFreeFor = GameEngine.SceneNS.HexGridWeightMgr.GetCanWalkWithoutPredetermine
local weights = GameEngine.SceneNS.HexGridWeightMgr.instance

-- NOBODY is a faction that only the terrain blocks.
local Occupancy = { NOBODY = 0 }

-- Ids of all units that walk on the map. Those of the player's armies are their positions in ArmyTable.
local WALKERS = { 90, 91, 92, 95, 96 }
for id in ipairs(require 'Tables/ArmyTable') do
  WALKERS[#WALKERS + 1] = id
end

-- The engine stores for each cell to which factions it is closed. A unit uses three factions: WALK + id for finding paths, MEET + id for
-- collisions, and STAY + id for stopping. The cells that a unit occupies stay open to its own factions, so it never blocks itself.
local WALK, MEET, STAY = 0, 1000, 2000

local HOME = 3000                               -- added to an army's id, identifies its home
local CLOSED = 1000                             -- weight from which a cell is closed to a faction
local ARMY_RADIUS, SOLDIERS_RADIUS, SEARCH_RADIUS = 1, 2, 7  -- radii in cells: space of an army, space of its soldiers, search area
local ROW_LENGTH = 3000                         -- a cell's index is row * ROW_LENGTH + column

local homes = {}                                -- home positions by army id

-- The engine's index of the cell at a position.
function Occupancy.CellAt(position)
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return cell.x * ROW_LENGTH + cell.y
end

-- Indices of the cells within a radius around a position, nearest first. The list starts at 0.
local function around(position, radius)
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return HexNeighbors.GetClockWiseRange(HexCoordinates.RCToHex(cell.x, cell.y), radius)
end

-- Weights that close cells for all other units, separately for each use (WALK, MEET, STAY). unitId is an army's id, or nil for buildings.
local function closeForOthers(unitId, ...)
  local closed = {}
  for _, use in ipairs { ... } do
    for _, other in ipairs(WALKERS) do
      closed[use + other] = other ~= unitId and CLOSED or nil
    end
  end
  return closed
end

-- Closes the area of all cities.
function Occupancy.CloseCities()
  for id, city in pairs(MapCities.all) do
    local center, cells = HexCoordinates.RCToWorld(city.row, city.col), {}
    local nearbyCells = around(center, SEARCH_RADIUS)
    for i = 0, #nearbyCells - 1 do
      if Vector3.Distance(HexCoordinates.RCIndexToWorld(nearbyCells[i]), center) < MapCities.RadiusOf(id) then
        cells[#cells + 1] = nearbyCells[i]
      end
    end
    weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(nearbyCells[0], cells, closeForOthers(nil, WALK, STAY)))
  end
end

-- Opens all cells, since the engine keeps their weights after the scripts have ended.
function Occupancy.Clear()
  weights:ClearAllHexGridWeight()
end

-- Closes the cell of a building, given by its index.
function Occupancy.CloseBuilding(cell)
  weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(cell, nil, closeForOthers(nil, WALK, STAY)))
end

-- Stores where an army stands. cells are those below its soldiers; the default is all cells around the position.
function Occupancy.Occupy(unitId, position, cells)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    unitId, Occupancy.CellAt(position), cells or around(position, ARMY_RADIUS), closeForOthers(unitId, WALK, MEET, STAY)))
end

function Occupancy.Vacate(unitId)
  weights:DelHexGridDynamicWeight(unitId)
end

-- Stores that an army walks towards a position close ahead. Other armies can plan paths across its cells, as it will have left by then.
-- Returns 1 if the path is clear, 2 if the army should wait, and 3 if it needs another path. If two moving armies meet, the one with the
-- lower id waits.
function Occupancy.CheckAhead(unitId, position, cells, ahead)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    unitId, Occupancy.CellAt(position), Occupancy.CellAt(ahead), unitId / 100, cells, closeForOthers(unitId, MEET, STAY)))
  return weights:CheckWillCollide(unitId, MEET + unitId)
end

local function keepFree(id, unitId, position)
  weights:SetHexGridDynamicWeight(
    HexGridDynamicWeightInfo.New(id + unitId, Occupancy.CellAt(position), around(position, ARMY_RADIUS), closeForOthers(unitId, STAY)))
end

-- Reserves the destination of a marching army so that no other army stops there.
function Occupancy.Reserve(unitId, position)
  keepFree(STAY, unitId, position)
end

function Occupancy.Release(unitId)
  weights:DelHexGridDynamicWeight(STAY + unitId)
end

-- Reserves an army's home, also while the army is away.
function Occupancy.SetHome(unitId, position)
  homes[unitId] = position
  keepFree(HOME, unitId, position)
end

-- Whether an army can walk across a position.
function Occupancy.IsWalkable(unitId, position)
  return isFreeFor(Occupancy.CellAt(position), WALK + unitId)
end

local function areFreeFor(walker, cells)
  for i = 0, #cells - 1 do
    if not isFreeFor(cells[i], walker) then
      return false
    end
  end
  return true
end

-- Whether an army can stop at a position: there is enough space, and all its soldiers stand on dry ground.
function Occupancy.CanStop(unitId, position)
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return not Territories.IsWater(cell.x, cell.y)
    and areFreeFor(STAY + unitId, around(position, ARMY_RADIUS)) and areFreeFor(Occupancy.NOBODY, around(position, SOLDIERS_RADIUS))
end

-- The free position nearest to position, preferably on the side from which the army comes. Nil if there is none. An army's own home always
-- counts as free: other armies only pass by, and will be gone when it arrives.
function Occupancy.FindFree(unitId, position, from)
  if position == homes[unitId] or Occupancy.CanStop(unitId, position) then
    return position
  end
  local bestPosition, minCost = nil, math.huge
  local cells = around(position, SEARCH_RADIUS)
  for i = 0, #cells - 1 do
    local other = HexCoordinates.RCIndexToWorld(cells[i])
    local cost = Vector3.Distance(other, position) + Vector3.Distance(other, from) / 2
    if cost < minCost and Occupancy.CanStop(unitId, other) then
      bestPosition, minCost = other, cost
    end
  end
  return bestPosition
end

return Occupancy
