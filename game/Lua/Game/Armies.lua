-- The player's armies and the robbers near his city: how strong they are, and what fights and journeys bring.
local Lord = require 'Game/Lord'
local Stores = require 'Game/Stores'
local kinds = require 'Tables/ArmyTable'

local REST = 150                                -- seconds in which a beaten army is whole again
local BLOW, ANSWER = 0.15, 0.055                -- what a round costs the robbers and the army
local WEAKEST = 0.2                             -- an army that is weaker goes home
local LOOT = { coin = 30, iron = 20 }
local RENOWN = 25

-- The goods of the works on the map, by their kind.
local GOODS = { 'food', 'wood', 'stone', 'iron', 'coin' }

-- An army is at 'home' or on a 'march', it has 'camp' somewhere, it is in a 'fight' or on its way 'back'.
local Armies = { robbers = 1 }

for i, kind in ipairs(kinds) do
  Armies[i] = { kind = kind, strength = 1, state = 'home' }
end

-- Both sides lose men. Returns 'won' or 'lost' when the fight is over.
function Armies.Strike(army)
  local robbers = Armies.robbers
  Armies.robbers = math.max(0, robbers - BLOW * army.kind.power * (0.4 + 0.6 * army.strength))
  army.strength = math.max(0, army.strength - ANSWER * robbers * (0.7 + 0.6 * math.random()))
  if Armies.robbers == 0 then
    Stores.Add(LOOT)
    Lord.Earn(RENOWN)
    return 'won'
  end
  return army.strength < WEAKEST and 'lost' or nil
end

-- What robbers leave behind.
function Armies.Loot()
  return LOOT
end

-- Loads goods of works, as many as the rest of the army can guard.
function Armies.Take(army, kind, level)
  if army.kind.carries then
    army.load = { [GOODS[kind]] = math.floor(army.kind.carries * army.strength * (1 + 0.25 * level)) }
  end
  return army.load
end

-- The army is at home again; returns what it has brought.
function Armies.Return(army)
  local load = army.load
  army.state, army.load = 'home', nil
  if load then
    Stores.Add(load)
  end
  return load
end

function Armies.Step(seconds)
  for _, army in ipairs(Armies) do
    if army.state == 'home' then
      army.strength = math.min(1, army.strength + seconds / REST)
    end
  end
end

function Armies.Save()
  local strengths = {}
  for i, army in ipairs(Armies) do
    strengths[i] = army.strength
  end
  return strengths
end

-- All begin at home.
function Armies.Load(saved)
  for i, army in ipairs(Armies) do
    army.strength, army.state, army.load = saved and saved[i] or 1, 'home', nil
  end
  Armies.robbers = 1
end

return Armies
