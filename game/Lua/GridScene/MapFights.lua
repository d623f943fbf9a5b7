-- Fights of the player's armies: they form up, approach the enemy, and strike until one side is beaten.
local Armies = require 'Game/Armies'
local Quests = require 'Game/Quests'
local Ground = require 'GridScene/Ground'
local MapFoes = require 'GridScene/MapFoes'

local EffectNS = GameEngine.EffectNS
local SoundManager = GameEngine.SoundNS.SoundManager
local effects = EffectNS.EffectMgr.instance

local MapFights = {}

local FORMATION_DISTANCE = 14                   -- world units: armies form up here before they approach
local SIDES = { 0, 30, -30, 60, -60, 180, 150, -150, 120, -120 }   -- degrees from the near side, by preference
local FRONT = 1.8                               -- from an enemy's center to the hit effects
local FORMATION_TIME, ROUND_TIME, CHEER_TIME = 2.5, 1.7, 2.5  -- seconds

-- The position from which an army fights an enemy. It is to the left or right if possible, since from below its nameplate would hide the
-- enemy.
function MapFights.PlaceAgainst(foe, party)
  local other, reach = foe:Place(), math.max(party.kind.reach, FORMATION_DISTANCE)
  local near = party:Place().x < other.x and -reach or reach
  for _, side in ipairs(SIDES) do
    local place = other + Vector3(near * math.cos(math.rad(side)), 0, reach * math.sin(math.rad(side)))
    if Ground.HasRoom(party.number, place) then
      return place
    end
  end
  return other + Vector3(near, 0, 0)
end

-- Walks straight to a position and waits for the arrival.
local function go(party, place)
  party:Go(place, nil)
  while party.men:GetIsMoving() do
    Thread.WaitFrames()
  end
end

-- Fights until one side is beaten. Returns the outcome and the loot.
local function strike(army, party, foe)
  local place, other, ending, loot = party:Place(), foe:Place(), nil, nil
  local front = other + (place - other) * (FRONT / Vector3.Distance(place, other))
  while not ending and Armies.foes[foe.id] > 0 do
    party:Strike(other)
    foe:Strike(place)
    SoundManager.PlayOneShot('event:/Works/Hammer', place)
    Thread.Wait(ROUND_TIME)
    if Armies.foes[foe.id] > 0 then
      if party.isShown then
        effects:AddEffect(EffectNS.EFF_MGR_TYPE.Battle, EffectNS.EffectResType.Skill, 'hit', 1):setPos(front)
      end
      ending, loot = Armies.Strike(army, foe.id)
      party:SetStrength(army.strength, true)
      foe:SetStrength(Armies.foes[foe.id], true)
    end
  end
  return ending, loot
end

-- Starts a fight, after which the army returns home. tell(event, army, loot) reports to the player.
function MapFights.Begin(army, party, foe, tell)
  local start, other = party:Place(), foe:Place()
  army.state, army.goal = 'fight', { foe = foe.id }
  party:Face(other)
  Ground.Reserve(party.number, start)           -- the army may retreat there; others attack from another side
  local reach = army.kind.reach + MapFoes.Meet(foe, start)
  tell('fight.' .. foe.id, army)
  Thread.Start(function()
    Thread.Wait(FORMATION_TIME)
    if Vector3.Distance(start, other) > reach then
      go(party, other + (start - other) * (reach / Vector3.Distance(start, other)))
    end
    local ending, loot = strike(army, party, foe)
    MapFoes.Part(foe)

    -- Several armies may fight the same enemy. The army that strikes the last blow gets the loot and reports the victory.
    if ending == 'won' then
      MapFoes.Fall(foe)
      Quests.Note(foe.id)
      tell('won.' .. foe.id, army, loot)
    end
    if ending == 'lost' then
      tell('lost', army)
      go(party, start)
    else
      party:Cheer()
      Thread.Wait(CHEER_TIME)
    end
    army.state = 'back'
  end)
end

return MapFights
