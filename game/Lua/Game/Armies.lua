-- State of the player's armies and of the enemies near the city: strength, combat and loot.
local Lord = require 'Game/Lord'
local Stores = require 'Game/Stores'
local kinds = require 'Tables/ArmyTable'
local enemies = require 'Tables/EnemyTable'

local RECOVERY_TIME = 150                       -- seconds until a defeated army has recovered
local DAMAGE = 0.15                             -- enemy strength lost per round
local MIN_STRENGTH = 0.2                        -- a weaker army retreats home

-- Resource ids by the kind of resource site on the map.
local RESOURCES = { 'food', 'wood', 'stone', 'iron', 'coin' }

-- Army states: 'home', 'march', 'camp', 'fight', 'load' (gathering) and 'back' (returning home). place is the last known position. goal is
-- an enemy (foe) or else a cell (row, column) with the kind and level of its resource site. Armies.enemies holds the strength of each
-- enemy, Armies.respawnTimes the seconds until a defeated enemy respawns. In saved games these are foes and rests.
local Armies = { enemies = {}, respawnTimes = {} }

for i, kind in ipairs(kinds) do
  Armies[i] = { kind = kind, strength = 1, state = 'home' }
end

-- One combat round, in which both sides lose strength. When the fight ends, returns 'lost', or 'won' and the loot that fit into the stores.
function Armies.Strike(army, id)
  local enemy, strength = enemies[id], Armies.enemies[id]
  Armies.enemies[id] = math.max(0, strength - DAMAGE / enemy.defense * army.kind.power * (0.4 + 0.6 * army.strength))
  army.strength = math.max(0, army.strength - enemy.attack * strength * (0.7 + 0.6 * math.random()))
  if Armies.enemies[id] == 0 then
    Armies.respawnTimes[id] = enemy.respawnTime
    Lord.Earn(enemy.renown)
    return 'won', Stores.Add(enemy.loot)
  end
  return army.strength < MIN_STRENGTH and 'lost' or nil
end

-- Loads resources at a site, in proportion to the army's strength. An army that already carries some keeps that load.
function Armies.Gather(army, kind, level)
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
      army.strength = math.min(1, army.strength + seconds / RECOVERY_TIME)
    end
  end
  for id, time in pairs(Armies.respawnTimes) do
    Armies.respawnTimes[id] = time > seconds and time - seconds or nil
    Armies.enemies[id] = Armies.respawnTimes[id] and 0 or 1
  end
end

function Armies.Save()
  local saved = { armies = {}, foes = Armies.enemies, rests = Armies.respawnTimes }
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

-- Restores the armies. An army returns home if it was loading, if its fight was decided, or if an update has removed its enemy.
function Armies.Load(saved)
  Armies.respawnTimes = saved and saved.rests or {}
  for id, enemy in pairs(enemies) do
    Armies.enemies[id] = saved and saved.foes and saved.foes[id] or 1
    if Armies.enemies[id] == 0 then
      Armies.respawnTimes[id] = Armies.respawnTimes[id] or enemy.respawnTime
    end
  end
  local last = saved and saved.armies or saved or {}
  for i, army in ipairs(Armies) do
    local was = read(last[i] or 1)
    army.strength, army.state, army.goal, army.load, army.place = was.strength, was.state, was.goal, was.load, was.place
    local foe = (army.state == 'fight' or army.state == 'march') and army.goal.foe
    local isOver = foe and not Armies.enemies[foe]
      or army.state == 'fight' and (Armies.enemies[foe] == 0 or army.strength < MIN_STRENGTH)
    if isOver or army.state == 'load' then
      army.state = 'back'
    end
  end
end

return Armies
