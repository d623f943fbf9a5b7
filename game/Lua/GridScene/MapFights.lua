-- Fights of the player's armies: they form up, approach the enemy, and strike until one side is beaten.
local Armies = require 'Game/Armies'
local Quests = require 'Game/Quests'
local Try = require 'Game/Try'
local MapEnemies = require 'GridScene/MapEnemies'
local Occupancy = require 'GridScene/Occupancy'

local EffectNS = GameEngine.EffectNS
local SoundManager = GameEngine.SoundNS.SoundManager
local effects = EffectNS.EffectMgr.instance

local MapFights = {}

local FORMATION_DISTANCE = 14                   -- world units: armies form up here before they approach
local ATTACK_ANGLES = { 0, 30, -30, 60, -60, 180, 150, -150, 120, -120 }  -- degrees from the side where the army is, by preference
local HIT_DISTANCE = 1.8                        -- from an enemy's center to the hit effects
local FORMATION_TIME, ROUND_TIME, CHEER_TIME = 2.5, 1.7, 2.5  -- seconds

-- Where an army forms up to fight an enemy: to the left or right if possible, since from below its nameplate would hide the enemy.
function MapFights.FindAttackPosition(enemy, party)
  local target, range = enemy:GetPosition(), math.max(party.kind.range, FORMATION_DISTANCE)
  local toSide = party:GetPosition().x < target.x and -range or range
  for _, side in ipairs(ATTACK_ANGLES) do
    local position = target + Vector3(toSide * math.cos(math.rad(side)), 0, range * math.sin(math.rad(side)))
    if Occupancy.CanStop(party.unitId, position) then
      return position
    end
  end
  return target + Vector3(toSide, 0, 0)
end

-- Walks straight to a position and waits for the arrival.
local function walkTo(party, position)
  party:WalkTo(position, nil)
  while party.soldiers:GetIsMoving() do
    Thread.WaitFrames()
  end
end

-- Approaches an enemy up to a range, and strikes until one side is beaten. Returns the outcome and the loot.
local function strike(army, party, enemy, range)
  local start, target, outcome, loot = party:GetPosition(), enemy:GetPosition(), nil, nil
  Thread.Wait(FORMATION_TIME)
  if Vector3.Distance(start, target) > range then
    walkTo(party, target + (start - target) * (range / Vector3.Distance(start, target)))
  end
  local position = party:GetPosition()
  local front = target + (position - target) * (HIT_DISTANCE / Vector3.Distance(position, target))
  while not outcome and Armies.enemies[enemy.id] > 0 do
    party:Strike(target)
    enemy:Strike(position)
    SoundManager.PlayOneShot('event:/Works/Blades', position)
    Thread.Wait(ROUND_TIME)
    if Armies.enemies[enemy.id] > 0 then
      if party.isShown then
        effects:AddEffect(EffectNS.EFF_MGR_TYPE.Battle, EffectNS.EffectResType.Skill, 'hit', 1):setPos(front)
      end
      outcome, loot = Armies.Strike(army, enemy.id)
      party:SetStrength(army.strength, true)
      enemy:SetStrength(Armies.enemies[enemy.id], true)
    end
  end
  return outcome, loot
end

-- Fights an enemy, and retreats after a defeat.
local function fight(army, party, enemy, report)
  local start = party:GetPosition()
  army.goal = { foe = enemy.id }
  Quests.RecordDeed('attack.' .. enemy.id)      -- also if the army has met the enemy by chance
  report('fight.' .. enemy.id, army)
  party:Face(enemy:GetPosition())
  Occupancy.Reserve(party.unitId, start)        -- the army may retreat there; others attack from another side
  local range = army.kind.range + MapEnemies.AddAttacker(enemy, start)
  local isOk, outcome, loot = Try(strike, army, party, enemy, range)
  MapEnemies.RemoveAttacker(enemy)

  -- Several armies may fight the same enemy. The army that strikes the last blow gets the loot and reports the victory.
  if outcome == 'won' then
    MapEnemies.RemoveDefeated(enemy)
    Quests.RecordDeed(enemy.id)
    report('won.' .. enemy.id, army, loot)
  end
  if outcome == 'lost' then
    report('lost', army)
    walkTo(party, start)
  elseif isOk then
    party:Cheer()
    Thread.Wait(CHEER_TIME)
  end
end

-- Starts a fight, after which the army returns home, even if a script has failed. report(event, army, loot) informs the player.
function MapFights.Begin(army, party, enemy, report)
  army.state = 'fight'
  Thread.Start(function()
    Try(fight, army, party, enemy, report)
    army.state = 'back'
  end)
end

return MapFights
