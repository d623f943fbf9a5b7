-- The buildings: what they cost, what they yield and what is being built.
local Signal = require 'Game/Signal'
local Stores = require 'Game/Stores'
local Seasons = require 'Game/Seasons'
local Lord = require 'Game/Lord'
local buildings = require 'Tables/BuildingTable'
local resources = require 'Tables/ResourceTable'

local City = { builders = 2, built = Signal.New() }

-- Levels by building, and the seconds left of those that are being built. Those of a building that an update has taken back are kept
-- until it comes again, and count for nothing.
local levels, works

-- The table may change while the game runs.
local function find(id)
  for _, building in ipairs(buildings) do
    if building.id == id then
      return building
    end
  end
end

for _, building in ipairs(buildings) do
  for _, field in ipairs { 'picture', 'sign', 'level', 'seconds', 'cost', building.yields and 'rate' } do
    assert(building[field], ('BuildingTable.lua: %s has no %s'):format(building.id, field))
  end
end

-- A new building begins at the level that the table names.
function City.Level(id)
  local building = find(id)
  levels[id] = levels[id] or building and building.level
  return building and levels[id] or 0
end

-- What a level yields in a minute of this season.
function City.RateAt(id, level)
  local building = find(id)
  return level * building.rate * 1.08 ^ math.max(0, level - 1) * Seasons.Factor(building.yields)
end

-- What a level of a building adds to the room for each resource.
function City.RoomAt(id, level)
  return math.floor(level * find(id).room * 1.15 ^ math.max(0, level - 1) / 50) * 50
end

-- What the realm gains in a minute.
function City.Rate(resource)
  local rate = 0
  for _, building in ipairs(buildings) do
    if building.yields == resource then
      rate = rate + City.RateAt(building.id, City.Level(building.id))
    end
  end
  return rate
end

-- What the next level costs. What makes room never costs more than there is: otherwise the realm could grow no more.
function City.Cost(id)
  local building, cost = find(id), {}
  local most = building.room and Stores.room or math.huge
  for resource, amount in pairs(building.cost) do
    cost[resource] = math.min(math.floor(amount * 1.45 ^ City.Level(id) / 5) * 5, most)
  end
  return cost
end

-- How long the next level takes.
function City.Seconds(id)
  return find(id).seconds * 1.4 ^ City.Level(id)
end

-- The seconds left, or nil when nothing is being built there.
function City.Left(id)
  return works[id] and works[id].left
end

function City.Progress(id)
  return 1 - works[id].left / works[id].seconds
end

-- How far the work is that ends next, or nil when nothing is being built.
function City.NextProgress()
  local most
  for _, building in ipairs(buildings) do
    if works[building.id] then
      most = math.max(most or 0, City.Progress(building.id))
    end
  end
  return most
end

-- An update may bring back a building with its work while all are busy elsewhere.
function City.FreeBuilders()
  local free = City.builders
  for _, building in ipairs(buildings) do
    free = free - (works[building.id] and 1 or 0)
  end
  return math.max(0, free)
end

-- Begins the next level. Otherwise returns false and why: 'builders' or 'stores'.
function City.Upgrade(id)
  if City.FreeBuilders() == 0 then
    return false, 'builders'
  end
  if not Stores.Pay(City.Cost(id)) then
    return false, 'stores'
  end
  local seconds = City.Seconds(id)
  works[id] = { left = seconds, seconds = seconds }
  return true
end

local function updateRoom()
  local room = 0
  for _, building in ipairs(buildings) do
    if building.room then
      room = room + City.RoomAt(building.id, City.Level(building.id))
    end
  end
  Stores.room = room
end

local function finish(id)
  works[id] = nil
  levels[id] = City.Level(id) + 1
  updateRoom()
  Lord.Earn(10 * levels[id])
  City.built(id, levels[id])
end

-- The coins for which the builders finish at once: one a second.
function City.RushCost(id)
  return { coin = math.ceil(works[id].left) }
end

function City.Rush(id)
  if not Stores.Pay(City.RushCost(id)) then
    return false
  end
  finish(id)
  return true
end

function City.Step(seconds)
  for _, building in ipairs(buildings) do
    local work = works[building.id]
    if work then
      work.left = work.left - seconds
      if work.left <= 0 then
        finish(building.id)
      end
    end
  end

  local gain = {}
  for _, resource in ipairs(resources) do
    gain[resource.id] = City.Rate(resource.id) * seconds / 60
  end
  Stores.Add(gain)
end

function City.Save()
  return { levels = levels, works = works }
end

function City.Load(saved)
  saved = saved or { levels = {} }
  levels, works = saved.levels, saved.works or {}
  updateRoom()
end

return City
