-- State of the player's armies and of the enemies near the city: strength, combat and loot.
local Lord = require 'Game/Lord'
local Stores = require 'Game/Stores'
local kinds = require 'Tables/ArmyTable'
local foes = require 'Tables/FoeTable'

local RECOVERY = 150                            -- seconds until a defeated army has recovered
local DAMAGE = 0.15                             -- enemy strength lost per round
local MIN_STRENGTH = 0.2                        -- a weaker army retreats home

-- Resource ids by the kind of resource site on the map.
local RESOURCES = { 'food', 'wood', 'stone', 'iron', 'coin' }

-- Army states: 'home', 'march', 'camp', 'fight', 'load' (gathering) and 'back' (returning home). place is the last known position. goal is
-- either { foe } or a cell (row, column) with the kind and level of its resource site. Armies.foes holds the strength of each enemy,
-- Armies.rests the seconds until a defeated enemy respawns.
local Armies = { foes = {}, rests = {} }

for i, kind in ipairs(kinds) do
  Armies[i] = { kind = kind, strength = 1, state = 'home' }
end

-- One combat round, in which both sides lose strength. When the fight ends, returns 'lost', or 'won' and the loot that fit into the stores.
function Armies.Strike(army, id)
  local foe, strength = foes[id], Armies.foes[id]
  Armies.foes[id] = math.max(0, strength - DAMAGE / foe.bears * army.kind.power * (0.4 + 0.6 * army.strength))
  army.strength = math.max(0, army.strength - foe.blow * strength * (0.7 + 0.6 * math.random()))
  if Armies.foes[id] == 0 then
    Armies.rests[id] = foe.rest
    Lord.Earn(foe.renown)
    return 'won', Stores.Add(foe.loot)
  end
  return army.strength < MIN_STRENGTH and 'lost' or nil
end

-- Loads resources at a site, in proportion to the army's strength. An army that already carries some keeps that load.
function Armies.Take(army, kind, level)
  if army.kind.carries and not army.load then
    army.load = { [RESOURCES[kind]] = math.floor(army.kind.carries * army.strength * (1 + 0.25 * level)) }
  end
  return army.load
end

-- Ends an army's journey at home. Returns the part of its load that fit into the stores.
function Armies.Return(army)
  local load = army.load
  army.state, army.load = 'home', nil
  return load and Stores.Add(load)
end

function Armies.Step(seconds)
  for _, army in ipairs(Armies) do
    if army.state == 'home' then
      army.strength = math.min(1, army.strength + seconds / RECOVERY)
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

-- Reads an army from a saved game. Older ones stored only its strength, or for a camp also its position.
local function read(saved)
  if type(saved) == 'number' then
    return { strength = saved, state = 'home' }
  end
  return saved.state and saved or { strength = saved[1], state = 'camp', place = { x = saved[2], z = saved[3] } }
end

-- Restores the armies. An army returns home if it was loading, or if its fight was decided.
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
    local isOver = army.state == 'fight' and (Armies.foes[army.goal.foe] == 0 or army.strength < MIN_STRENGTH)
    if isOver or army.state == 'load' then
      army.state = 'back'
    end
  end
end

return Armies
