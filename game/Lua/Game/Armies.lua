-- The player's armies and their foes near his city: how strong they are, and what fights and journeys bring.
local Lord = require 'Game/Lord'
local Stores = require 'Game/Stores'
local kinds = require 'Tables/ArmyTable'
local foes = require 'Tables/FoeTable'

local REST = 150                                -- seconds in which a beaten army is whole again
local BLOW = 0.15                               -- what a round costs a foe
local WEAKEST = 0.2                             -- an army that is weaker goes home

-- The goods of the works on the map, by their kind.
local GOODS = { 'food', 'wood', 'stone', 'iron', 'coin' }

-- An army is at 'home' or on a 'march', it has 'camp' somewhere, it is in a 'fight' or on its way 'back'.
-- Its place is where it was last seen. The strength of each foe stands in foes.
local Armies = { foes = {} }

for i, kind in ipairs(kinds) do
  Armies[i] = { kind = kind, strength = 1, state = 'home' }
end

-- Both sides lose men. Returns 'won' and what the stores took of the loot, or 'lost', when the fight is over.
function Armies.Strike(army, id)
  local foe, strength = foes[id], Armies.foes[id]
  Armies.foes[id] = math.max(0, strength - BLOW / foe.bears * army.kind.power * (0.4 + 0.6 * army.strength))
  army.strength = math.max(0, army.strength - foe.blow * strength * (0.7 + 0.6 * math.random()))
  if Armies.foes[id] == 0 then
    Lord.Earn(foe.renown)
    return 'won', Stores.Add(foe.loot)
  end
  return army.strength < WEAKEST and 'lost' or nil
end

-- A foe has his whole strength again.
function Armies.Raise(id)
  Armies.foes[id] = 1
end

-- Loads goods of works, as many as the rest of the army can guard.
function Armies.Take(army, kind, level)
  if army.kind.carries then
    army.load = { [GOODS[kind]] = math.floor(army.kind.carries * army.strength * (1 + 0.25 * level)) }
  end
  return army.load
end

-- The army is at home again; returns what the stores took of its load.
function Armies.Return(army)
  local load = army.load
  army.state, army.load = 'home', nil
  return load and Stores.Add(load)
end

function Armies.Step(seconds)
  for _, army in ipairs(Armies) do
    if army.state == 'home' then
      army.strength = math.min(1, army.strength + seconds / REST)
    end
  end
end

-- Of an army at home, or on its way there, only the strength, of others also their place on the map.
function Armies.Save()
  local saved = {}
  for i, army in ipairs(Armies) do
    local isAway = army.place and army.state ~= 'home' and army.state ~= 'back'
    saved[i] = isAway and { army.strength, army.place.x, army.place.z } or army.strength
  end
  return saved
end

-- Those that were away have camp where they were.
function Armies.Load(saved)
  for i, army in ipairs(Armies) do
    local last = saved and saved[i] or 1
    local strength, x, z = last, nil, nil
    if type(last) == 'table' then
      strength, x, z = unpack(last)
    end
    army.strength, army.load, army.state = strength, nil, x and 'camp' or 'home'
    army.place = x and { x = x, z = z }
  end
  for id in pairs(foes) do
    Armies.Raise(id)
  end
end

return Armies
