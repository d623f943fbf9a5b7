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

-- An army is at 'home' or on a 'march', it has 'camp' somewhere, it is in a 'fight', takes a 'load' or is on its way 'back'.
-- Its place is where it was last seen. Its goal is the foe whom it seeks or fights, or a row and a column, with the kind and level
-- of works there. The strength of each foe stands in foes; for those who have fallen, the seconds until others come in rests.
local Armies = { foes = {}, rests = {} }

for i, kind in ipairs(kinds) do
  Armies[i] = { kind = kind, strength = 1, state = 'home' }
end

-- Both sides lose men. Returns 'won' and what the stores took of the loot, or 'lost', when the fight is over.
function Armies.Strike(army, id)
  local foe, strength = foes[id], Armies.foes[id]
  Armies.foes[id] = math.max(0, strength - BLOW / foe.bears * army.kind.power * (0.4 + 0.6 * army.strength))
  army.strength = math.max(0, army.strength - foe.blow * strength * (0.7 + 0.6 * math.random()))
  if Armies.foes[id] == 0 then
    Armies.rests[id] = foe.rest
    Lord.Earn(foe.renown)
    return 'won', Stores.Add(foe.loot)
  end
  return army.strength < WEAKEST and 'lost' or nil
end

-- Loads goods of works, as many as the rest of the army can guard. Who still has some brings these home first.
function Armies.Take(army, kind, level)
  if army.kind.carries and not army.load then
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
  for id, rest in pairs(Armies.rests) do
    Armies.rests[id] = rest > seconds and rest - seconds or nil
    Armies.foes[id] = Armies.rests[id] and 0 or 1
  end
end

function Armies.Save()
  local saved = { armies = {}, foes = Armies.foes, rests = Armies.rests }
  for i, army in ipairs(Armies) do
    saved.armies[i] = {
      strength = army.strength, state = army.state, goal = army.goal, load = army.load,
      place = army.place and { x = army.place.x, z = army.place.z },
    }
  end
  return saved
end

-- Older games kept only the strength, and the place of a camp.
local function read(saved)
  if type(saved) == 'number' then
    return { strength = saved, state = 'home' }
  end
  return saved.state and saved or { strength = saved[1], state = 'camp', place = { x = saved[2], z = saved[3] } }
end

-- Armies go on with what they did. Who had won, lost or loaded goes home.
function Armies.Load(saved)
  Armies.rests = saved and saved.rests or {}
  for id, foe in pairs(foes) do
    Armies.foes[id] = saved and saved.foes and saved.foes[id] or 1
    if Armies.foes[id] == 0 then
      Armies.rests[id] = Armies.rests[id] or foe.rest
    end
  end
  local last = saved and saved.armies or saved or {}
  for i, army in ipairs(Armies) do
    local was = read(last[i] or 1)
    army.strength, army.state, army.goal, army.load, army.place = was.strength, was.state, was.goal, was.load, was.place
    local isOver = army.state == 'fight' and (Armies.foes[army.goal.foe] == 0 or army.strength < WEAKEST)
    if isOver or army.state == 'load' then
      army.state = 'back'
    end
  end
end

return Armies
