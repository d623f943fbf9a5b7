-- The player's resources and their storage capacity.
local FindById = require 'Game/FindById'
local resources = require 'Tables/ResourceTable'

local Stores = { capacity = 0 }

local amounts = {}

-- Throws if there is no such resource. source is the table's entry that names it.
function Stores.CheckId(id, source)
  assert(FindById(resources, id), ('%s: there is no resource %s'):format(source, id))
end

function Stores.Get(id)
  return amounts[id] or 0
end

-- Adds resources up to the storage capacity. Returns the added amounts, rounded down.
function Stores.Add(gain)
  local added = {}
  for id, amount in pairs(gain) do
    local accepted = math.max(0, math.min(amount, Stores.capacity - Stores.Get(id)))
    amounts[id], added[id] = Stores.Get(id) + accepted, math.floor(accepted)
  end
  return added
end

-- Adds resources regardless of the capacity.
function Stores.AddUncapped(gain)
  for id, amount in pairs(gain) do
    amounts[id] = Stores.Get(id) + amount
  end
end

function Stores.Has(cost)
  for id, amount in pairs(cost) do
    if Stores.Get(id) < amount then
      return false
    end
  end
  return true
end

-- Pays a cost. Returns false, and takes nothing, if there isn't enough.
function Stores.Pay(cost)
  if not Stores.Has(cost) then
    return false
  end
  for id, amount in pairs(cost) do
    amounts[id] = Stores.Get(id) - amount
  end
  return true
end

function Stores.Save()
  return amounts
end

-- Restores the amounts. Those of resources that an update has removed are kept, in case a later update restores them.
function Stores.Load(saved)
  amounts = saved or {}
  for _, resource in ipairs(resources) do
    amounts[resource.id] = amounts[resource.id] or resource.amount
  end
end

return Stores
