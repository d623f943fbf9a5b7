-- The ground as armies find it: water and mountains are closed, cities and works too, and each army keeps room around itself.
local MapCities = require 'GridScene/MapCities'
local MapLands = require 'GridScene/MapLands'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexGridDynamicWeightInfo = GameEngine.SceneNS.HexGridDynamicWeightInfo
local HexGridStaticWeightInfo = GameEngine.SceneNS.HexGridStaticWeightInfo
local HexNeighbors = GameEngine.SceneNS.HexNeighbors
local isFreeFor = GameEngine.SceneNS.HexGridWeightMgr.GetCanWalkWithoutPredetermine
local weights = GameEngine.SceneNS.HexGridWeightMgr.instance

local Ground = {}

-- The client's numbers of all who walk on the map. To it each is a faction of its own, so that nobody is in his own way, and by
-- these numbers more another one: when he meets others, and when he looks for a place to stay.
local WALKERS, WALK, MEET, STAY = { 1, 2, 3, 4, 90, 91, 92, 95, 96 }, 0, 1000, 2000
local HOME = 3000                               -- an army's number and this name its home to the client
local CLOSED = 1000                             -- the weight from which on a cell is closed to a faction
local ROOM, SHORE, FAR = 1, 2, 7                -- cells from an army's middle: its own, those of its men, and where it steps aside
local NOBODY = 0                                -- finds only water and mountains closed
local ROW = 3000                                -- what a row counts in the number of a cell

local homes = {}                                -- the places of armies, by their numbers

-- The client's number of the cell at a place.
function Ground.CellAt(place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x * ROW + cell.y
end

-- The numbers of the cells around the one at a place, the nearest ones first; from 0 on.
local function around(place, reach)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return HexNeighbors.GetClockWiseRange(HexCoordinates.RCToHex(cell.x, cell.y), reach)
end

-- What an army, or a building without number, weighs for all others: it is in their way when they do one of these.
local function weigh(number, ...)
  local closed = {}
  for _, deed in ipairs { ... } do
    for _, other in ipairs(WALKERS) do
      closed[deed + other] = other ~= number and CLOSED or nil
    end
  end
  return closed
end

-- Closes the ground of all cities.
function Ground.Open()
  for id, city in pairs(MapCities.all) do
    local middle, cells = HexCoordinates.RCToWorld(city.row, city.col), {}
    local near = around(middle, FAR)
    for i = 0, #near - 1 do
      if Vector3.Distance(HexCoordinates.RCIndexToWorld(near[i]), middle) < MapCities.ReachOf(id) then
        cells[#cells + 1] = near[i]
      end
    end
    weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(near[0], cells, weigh(nil, WALK, STAY)))
  end
end

-- Opens all again: the client remembers who stood where after the scripts have ended.
function Ground.Clear()
  weights:ClearAllHexGridWeight()
end

-- Closes the cell with that number, where something stands.
function Ground.Build(cell)
  weights:SetHexGridStaticWeight(HexGridStaticWeightInfo.New(cell, nil, weigh(nil, WALK, STAY)))
end

-- An army stands at a place now, and its men on those cells; left out, around it.
function Ground.Enter(number, place, cells)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    number, Ground.CellAt(place), cells or around(place, ROOM), weigh(number, WALK, MEET, STAY)))
end

function Ground.Leave(number)
  weights:DelHexGridDynamicWeight(number)
end

-- An army walks towards a place close ahead, and will have left its cells when others come there. Returns 1 when nobody is ahead,
-- 2 when waiting helps, and 3 when another way must be found. Of two that move, the one with the lower number waits.
function Ground.Step(number, place, cells, ahead)
  weights:SetHexGridDynamicWeight(HexGridDynamicWeightInfo.New(
    number, Ground.CellAt(place), Ground.CellAt(ahead), number / 100, cells, weigh(number, MEET, STAY)))
  return weights:CheckWillCollide(number, MEET + number)
end

local function keepFree(id, number, place)
  weights:SetHexGridDynamicWeight(
    HexGridDynamicWeightInfo.New(id + number, Ground.CellAt(place), around(place, ROOM), weigh(number, STAY)))
end

-- Keeps the place to which an army marches free of others.
function Ground.Reserve(number, place)
  keepFree(STAY, number, place)
end

-- Ends what Reserve began.
function Ground.Release(number)
  weights:DelHexGridDynamicWeight(STAY + number)
end

-- Gives an army its home: no other one stays there, also while it is away.
function Ground.SetHome(number, place)
  homes[number] = place
  keepFree(HOME, number, place)
end

-- Whether an army can walk over a place.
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

-- Whether an army has room at a place, and dry ground for all its men.
function Ground.HasRoom(number, place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return not MapLands.IsWater(cell.x, cell.y)
    and areFreeFor(STAY + number, around(place, ROOM)) and areFreeFor(NOBODY, around(place, SHORE))
end

-- The place with room nearest to one, on the side from where an army comes; nil when all is taken there. Who is on an army's home
-- only passes by, and will be gone when it comes.
function Ground.Room(number, place, from)
  if place == homes[number] or Ground.HasRoom(number, place) then
    return place
  end
  local best, least = nil, math.huge
  local cells = around(place, FAR)
  for i = 0, #cells - 1 do
    local other = HexCoordinates.RCIndexToWorld(cells[i])
    local way = Vector3.Distance(other, place) + Vector3.Distance(other, from) / 2
    if way < least and Ground.HasRoom(number, other) then
      best, least = other, way
    end
  end
  return best
end

return Ground
