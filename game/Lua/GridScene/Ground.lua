-- Which cells armies can enter. Water, mountains, cities, resource sites and the surroundings of other armies are closed.
local MapCities = require 'GridScene/MapCities'
local MapLands = require 'GridScene/MapLands'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexGridDynamicWeightInfo = GameEngine.SceneNS.HexGridDynamicWeightInfo
local HexGridStaticWeightInfo = GameEngine.SceneNS.HexGridStaticWeightInfo
local HexNeighbors = GameEngine.SceneNS.HexNeighbors
local isFreeFor = GameEngine.SceneNS.HexGridWeightMgr.GetCanWalkWithoutPredetermine
local weights = GameEngine.SceneNS.HexGridWeightMgr.instance

local Ground = {}

-- Ids of all units that walk on the map. The client's grid weights know factions, and each unit has three: WALK + id for finding paths,
-- MEET + id for collisions and STAY + id for places to stop. A unit's own weights don't count for its factions, so it never blocks itself.
local WALKERS, WALK, MEET, STAY = { 1, 2, 3, 4, 90, 91, 92, 95, 96 }, 0, 1000, 2000
local HOME = 3000                               -- added to an army's id, identifies its home
local CLOSED = 1000                             -- weight from which a cell is closed to a faction
local ROOM, SHORE, SEARCH = 1, 2, 7             -- radii in cells: space of an army, space of its soldiers, search area
local NOBODY = 0                                -- a faction for which only water and mountains are closed
local ROW = 3000                                -- a cell's index is row * ROW + column

local homes = {}                                -- home positions by army id

-- The client's index of the cell at a position.
function Ground.CellAt(place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x * ROW + cell.y
end

-- Indices of the cells within a radius around a position, nearest first. The list starts at 0.
local function around(place, radius)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return HexNeighbors.GetClockWiseRange(HexCoordinates.RCToHex(cell.x, cell.y), radius)
end

-- Weights that close cells for all other units, separately for each use (WALK, MEET, STAY). number is an army's id, or nil for buildings.
local function weigh(number, ...)
  local closed = {}
  for _, use in ipairs { ... } do
    for _, other in ipairs(WALKERS) do
      closed[use + other] = other ~= number and CLOSED or nil
    end
  end
  return closed
end

-- Closes the area of all cities.
function Ground.Open()
  for id, city in pairs(MapCities.all) do
    local middle, cells = HexCoordinates.RCToWorld(city.row, city.col), {}
    local near = around(middle, SEARCH)
    for i = 0, #near - 1 do
      if Vector3.Distance(HexCoordinates.RCIndexToWorld(near[i]), middle) < MapCities.ReachOf(id) then
        cells[#cells + 1] = near[i]
      end
    end
    weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(near[0], cells, weigh(nil, WALK, STAY)))
  end
end

-- Opens all cells, since the client keeps their weights after the scripts have ended.
function Ground.Clear()
  weights:ClearAllHexGridWeight()
end

-- Closes the cell of a building, given by its index.
function Ground.Build(cell)
  weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(cell, nil, weigh(nil, WALK, STAY)))
end

-- Stores where an army stands. cells are those below its soldiers; the default is all cells around the position.
function Ground.Enter(number, place, cells)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    number, Ground.CellAt(place), cells or around(place, ROOM), weigh(number, WALK, MEET, STAY)))
end

function Ground.Leave(number)
  weights:DelHexGridDynamicWeight(number)
end

-- Stores that an army walks towards a position close ahead. Other armies can plan paths across its cells, as it will have left by then.
-- Returns 1 if the path is clear, 2 if the army should wait, and 3 if it needs another path. If two moving armies meet, the one with the
-- lower id waits.
function Ground.Step(number, place, cells, ahead)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    number, Ground.CellAt(place), Ground.CellAt(ahead), number / 100, cells, weigh(number, MEET, STAY)))
  return weights:CheckWillCollide(number, MEET + number)
end

local function keepFree(id, number, place)
  weights:SetHexGridDynamicWeight(
    HexGridDynamicWeightInfo.New(id + number, Ground.CellAt(place), around(place, ROOM), weigh(number, STAY)))
end

-- Reserves the destination of a marching army, so that no other army stops there.
function Ground.Reserve(number, place)
  keepFree(STAY, number, place)
end

function Ground.Release(number)
  weights:DelHexGridDynamicWeight(STAY + number)
end

-- Reserves an army's home, also while the army is away.
function Ground.SetHome(number, place)
  homes[number] = place
  keepFree(HOME, number, place)
end

-- Whether an army can walk across a position.
function Ground.IsOpen(number, place)
  return isFreeFor(Ground.CellAt(place), WALK + number)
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
function Ground.HasRoom(number, place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return not MapLands.IsWater(cell.x, cell.y)
    and areFreeFor(STAY + number, around(place, ROOM)) and areFreeFor(NOBODY, around(place, SHORE))
end

-- The free position nearest to place, preferably on the side from which the army comes. Nil if there is none. An army's own home always
-- counts as free: other armies only pass by, and will be gone when it arrives.
function Ground.Room(number, place, from)
  if place == homes[number] or Ground.HasRoom(number, place) then
    return place
  end
  local best, least = nil, math.huge
  local cells = around(place, SEARCH)
  for i = 0, #cells - 1 do
    local other = HexCoordinates.RCIndexToWorld(cells[i])
    local cost = Vector3.Distance(other, place) + Vector3.Distance(other, from) / 2
    if cost < least and Ground.HasRoom(number, other) then
      best, least = other, cost
    end
  end
  return best
end

return Ground
