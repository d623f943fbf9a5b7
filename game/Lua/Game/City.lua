-- Buildings: their levels, costs, yields and construction.
local FindById = require 'Game/FindById'
local Signal = require 'Game/Signal'
local Stores = require 'Game/Stores'
local Seasons = require 'Game/Seasons'
local Lord = require 'Game/Lord'
local buildings = require 'Tables/BuildingTable'
local resources = require 'Tables/ResourceTable'

local City = { builders = 2, built = Signal.New() }

-- Levels and running construction by building id. Entries of buildings that an update removed are kept, but ignored, in case a later update
-- restores them.
local levels, construction

-- Finds a building by its id. Not cached, since the table may change while the game runs.
local function find(id)
  return FindById(buildings, id)
end

for _, building in ipairs(buildings) do
  for _, field in ipairs { 'picture', 'icon', 'level', 'seconds', 'cost', building.yields and 'rate' } do
    assert(building[field], ('BuildingTable.lua: %s has no %s'):format(building.id, field))
  end
  for id in pairs(building.cost) do
    Stores.CheckId(id, 'BuildingTable.lua: ' .. building.id)
  end
end

-- The current level of a building, or 0 if there is no such building. In a new game it is the level from the table.
function City.Level(id)
  local building = find(id)
  levels[id] = levels[id] or building and building.level
  return building and levels[id] or 0
end

-- The yield per minute at a level, in the current season.
function City.RateAt(id, level)
  local building = find(id)
  return level * building.rate * 1.08 ^ math.max(0, level - 1) * Seasons.Factor(building.yields)
end

-- Storage capacity added by a building at a level.
function City.CapacityAt(id, level)
  return math.floor(level * find(id).capacity * 1.15 ^ math.max(0, level - 1) / 50) * 50
end

-- Income of a resource per minute.
function City.Rate(resource)
  local rate = 0
  for _, building in ipairs(buildings) do
    if building.yields == resource then
      rate = rate + City.RateAt(building.id, City.Level(building.id))
    end
  end
  return rate
end

-- The cost of the next level. Storage buildings never cost more than the current capacity, or the player could get stuck.
function City.Cost(id)
  local building, cost = find(id), {}
  local maxAmount = building.capacity and Stores.capacity or math.huge
  for resource, amount in pairs(building.cost) do
    cost[resource] = math.min(math.floor(amount * 1.45 ^ City.Level(id) / 5) * 5, maxAmount)
  end
  return cost
end

-- Construction time of the next level, in seconds.
function City.BuildTime(id)
  return find(id).seconds * 1.4 ^ City.Level(id)
end

-- Remaining construction time in seconds, or nil if nothing is being built there.
function City.SecondsLeft(id)
  return construction[id] and construction[id].left
end

function City.Progress(id)
  return 1 - construction[id].left / construction[id].seconds
end

-- Progress of the most advanced construction, from 0 to 1, or nil if there is none.
function City.NextProgress()
  local progress
  for _, building in ipairs(buildings) do
    if construction[building.id] then
      progress = math.max(progress or 0, City.Progress(building.id))
    end
  end
  return progress
end

-- The number of idle builders. Never negative: an update may restore a building under construction while all builders are busy.
function City.FreeBuilders()
  local free = City.builders
  for _, building in ipairs(buildings) do
    free = free - (construction[building.id] and 1 or 0)
  end
  return math.max(0, free)
end

-- Starts building the next level. If that isn't possible, returns false and the reason: 'builders' or 'stores'.
function City.Upgrade(id)
  if construction[id] or City.FreeBuilders() == 0 then
    return false, 'builders'
  end
  if not Stores.Pay(City.Cost(id)) then
    return false, 'stores'
  end
  local seconds = City.BuildTime(id)
  construction[id] = { left = seconds, seconds = seconds }
  return true
end

local function updateCapacity()
  local capacity = 0
  for _, building in ipairs(buildings) do
    if building.capacity then
      capacity = capacity + City.CapacityAt(building.id, City.Level(building.id))
    end
  end
  Stores.capacity = capacity
end

local function finish(id)
  construction[id] = nil
  levels[id] = City.Level(id) + 1
  updateCapacity()
  Lord.Earn(10 * levels[id])
  City.built(id, levels[id])
end

-- The price for finishing at once: one coin per remaining second.
function City.RushCost(id)
  return { coin = math.ceil(construction[id].left) }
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
    local work = construction[building.id]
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
  return { levels = levels, works = construction }
end

function City.Load(saved)
  saved = saved or { levels = {} }
  levels, construction = saved.levels, saved.works or {}
  updateCapacity()
end

return City
