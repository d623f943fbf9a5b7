-- How the player's armies fight: they draw up, walk up to their foes, and strike until one side has enough.
local Armies = require 'Game/Armies'
local Quests = require 'Game/Quests'
local Ground = require 'GridScene/Ground'
local MapFoes = require 'GridScene/MapFoes'

local EffectNS = GameEngine.EffectNS
local SoundManager = GameEngine.SoundNS.SoundManager
local effects = EffectNS.EffectMgr.instance

local MapFights = {}

local DRAWN_UP = 14                             -- world units: from there armies walk up to their foes
local SIDES = { 0, 30, -30, 60, -60, 180, 150, -150, 120, -120 }   -- degrees up from the near side: where they look for room
local FRONT = 1.8                               -- from a foe's middle to where he is hit
local DRAW_UP, ROUND, REJOICE = 2.5, 1.7, 2.5   -- seconds

-- The place from where an army can fight a foe: left or right of him if possible, since from below its sign would hide him.
function MapFights.PlaceAgainst(foe, party)
  local other, reach = foe:Place(), math.max(party.kind.reach, DRAWN_UP)
  local near = party:Place().x < other.x and -reach or reach
  for _, side in ipairs(SIDES) do
    local place = other + Vector3(near * math.cos(math.rad(side)), 0, reach * math.sin(math.rad(side)))
    if Ground.HasRoom(party.number, place) then
      return place
    end
  end
  return other + Vector3(near, 0, 0)
end

-- Walks straight to a place and waits for that.
local function go(party, place)
  party:Go(place, nil)
  while party.men:GetIsMoving() do
    Thread.WaitFrames()
  end
end

-- Strikes until one side has enough. Returns how that ended, and the loot.
local function strike(army, party, foe)
  local place, other, ending, loot = party:Place(), foe:Place(), nil, nil
  local front = other + (place - other) * (FRONT / Vector3.Distance(place, other))
  while not ending and Armies.foes[foe.id] > 0 do
    party:Strike(other)
    foe:Strike(place)
    SoundManager.PlayOneShot('event:/Works/Hammer', place)
    Thread.Wait(ROUND)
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

-- Begins a fight, after which the army wants to go home. tell gets what the player should know, as MapArmies.told does.
function MapFights.Begin(army, party, foe, tell)
  local start, other = party:Place(), foe:Place()
  army.state, army.goal = 'fight', { foe = foe.id }
  party:Face(other)
  Ground.Reserve(party.number, start)           -- others come from another side, and the beaten return there
  local reach = army.kind.reach + MapFoes.Meet(foe, start)
  tell('fight.' .. foe.id, army)
  Thread.Start(function()
    Thread.Wait(DRAW_UP)
    if Vector3.Distance(start, other) > reach then
      go(party, other + (start - other) * (reach / Vector3.Distance(start, other)))
    end
    local ending, loot = strike(army, party, foe)
    MapFoes.Part(foe)

    -- Several armies may fight the same foe; the last blow brings the loot, and who strikes it tells of it.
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
      Thread.Wait(REJOICE)
    end
    army.state = 'back'
  end)
end

return MapFights
