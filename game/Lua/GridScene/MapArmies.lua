-- The armies on the map: the player's, which he sends out, robbers beside the road, and the builders of his city.
local Armies = require 'Game/Armies'
local City = require 'Game/City'
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local MapPatrols = require 'GridScene/MapPatrols'
local MapPlans = require 'GridScene/MapPlans'
local MapWorks = require 'GridScene/MapWorks'
local Party = require 'GridScene/Party'

local CharaSLG = GameEngine.CharaSLG
local EffectNS = GameEngine.EffectNS
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local SoundManager = GameEngine.SoundNS.SoundManager
local effects = EffectNS.EffectMgr.instance
local forces = CharaSLG.CharaSLGForceMgr.Instance

-- told hears what the player should know: a word for it, the army, and what it has brought.
local MapArmies = { told = Signal.New() }

local OWN, ENEMY = 0, 1                         -- the colours of the figures
local ROBBERS = { id = 'robbers', icon = 'sword', template = 1, model = 10001 }
local ROBBERS_NUMBER, BUILDERS_NUMBER = 90, 91
local ROBBERS_PLACE = Vector3(54, 0, -12)       -- beside the player's city, as all places here
local BUILDERS_PLACE = Vector3(-9.5, 0, 3)
local CAMPS = { Vector3(18.5, 0, 2), Vector3(26, 0, 2), Vector3(22, 0, -15), Vector3(33, 0, -12) }
local SOUTH = Vector3(0, 0, -1)
local NEAR = 12                                 -- world units: whoever comes so near to robbers fights them
local MEETING = 15                              -- armies whose middles are so near stand face to face
local DRAW_UP, ROUND, REJOICE, LOADING = 2.5, 1.7, 2.5, 4   -- seconds
local NEXT_ROBBERS = 45
local REST = 0.05                               -- the strength that an army at home wins before its men come back

local parties = {}                              -- by army
local robbers, builders
local view = { 0, 0, 0, 0 }

local function at(offset)
  return HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN) + offset
end

local function addRobbers()
  Armies.robbers = 1
  robbers = Party.New(ROBBERS_NUMBER, ROBBERS, ENEMY, at(ROBBERS_PLACE), Vector3(-1, 0, 0))
end

-- A crew works beside the city as long as something is built there.
local function showBuilders()
  local areBusy = City.FreeBuilders() < City.builders
  if areBusy and not builders then
    builders = forces:AddArchitectForce(BUILDERS_NUMBER, 50001, 10001, 40001, OWN, false, 999, true)
    builders:setPos(at(BUILDERS_PLACE), SOUTH)
  elseif builders and not areBusy then
    forces:RemoveArchitect(BUILDERS_NUMBER)
    builders = nil
  end
end

local function goHome(army)
  local party = parties[army]
  local camp = at(CAMPS[party.number])
  army.state = 'back'
  party:March(party:FindWay(camp) or { camp }, function()
    local load = Armies.Return(army)
    party:Both('dirTo', SOUTH, true)
    MapArmies.told('home', army, load)
  end)
end

local function fight(army)
  local party, band = parties[army], robbers
  local place, other = party:Place(), band:Place()
  army.state = 'fight'
  party:Face(other)
  band:Face(place)
  MapArmies.told('fight', army)
  Thread.Start(function()
    Thread.Wait(DRAW_UP)
    local ending
    while not ending and Armies.robbers > 0 do
      party:Strike(other)
      band:Strike(place)
      SoundManager.PlayOneShot('event:/Works/Hammer', place)
      Thread.Wait(ROUND)
      if Armies.robbers > 0 then
        effects:AddEffect(EffectNS.EFF_MGR_TYPE.Battle, EffectNS.EffectResType.Skill, 'hit', 1):setPos((place + other) * 0.5)
        ending = Armies.Strike(army)
        party:SetStrength(army.strength, true)
        band:SetStrength(Armies.robbers, true)
      end
    end

    -- Two armies may fight the same robbers; the last blow brings the loot.
    if ending == 'won' then
      band.general:setPercent(0, true)
    end
    if ending ~= 'lost' then
      party:Cheer()
    end
    MapArmies.told(ending or 'won', army, ending == 'won' and Armies.Loot() or nil)
    Thread.Wait(REJOICE)
    goHome(army)
    if ending == 'won' then
      band:Remove()
      robbers = nil
      Thread.Wait(NEXT_ROBBERS)
      addRobbers()
    end
  end)
end

-- What an army does where it has come to.
local function arrive(army, row, column)
  local kind, level = MapWorks.At(row, column)
  if kind and Armies.Take(army, kind, level) then
    army.state = 'load'
    MapArmies.told('load', army)
    Thread.Start(function()
      Thread.Wait(LOADING)
      goHome(army)
    end)
    return
  end
  army.state = 'camp'
  MapArmies.told('camp', army)
end

-- Whether an army takes orders now.
function MapArmies.IsFree(army)
  return army.state ~= 'fight' and army.state ~= 'load'
end

-- Sends an army to a cell: against the robbers there, to works, home when it is the player's city, or to camp.
-- False when there is no way.
function MapArmies.Send(army, row, column)
  local party, place = parties[army], HexCoordinates.RCToWorld(row, column)
  if Vector3.Distance(place, at(Vector3.Zero)) < NEAR / 1.5 then
    goHome(army)
    return true
  end

  local isAttack = robbers and not MapWorks.At(row, column) and Vector3.Distance(place, robbers:Place()) < NEAR
  if isAttack then
    local way = party:Place() - robbers:Place()
    place = robbers:Place() + way * (army.kind.reach / math.max(way:Length(), 1))
  end
  local way = party:FindWay(MapCities.Outside(place, party:Place()))
  if not way then
    return false
  end
  army.state = 'march'
  party:March(way, function()
    if robbers and Armies.robbers > 0 and (isAttack or Vector3.Distance(party:Place(), robbers:Place()) < MEETING) then
      fight(army)
    else
      arrive(army, row, column)
    end
  end)
  return true
end

-- Lets the player's banner fly over his armies; paint puts it on a flag.
function MapArmies.Fly(paint)
  for _, party in pairs(parties) do
    party:Fly(paint)
  end
end

-- Shows the way that an army would take to a cell.
function MapArmies.Plan(army, row, column)
  local party = parties[army]
  local way = party and party:FindWay(MapCities.Outside(HexCoordinates.RCToWorld(row, column), party:Place()))
  if way then
    MapPlans.Show(party:Place(), way)
  else
    MapPlans.Hide()
  end
end

-- The player's army whose men or leader stand on a cell or beside it.
function MapArmies.Near(row, column)
  local place = HexCoordinates.RCToWorld(row, column)
  for army, party in pairs(parties) do
    if party:IsAt(place) then
      return army
    end
  end
end

-- The cell where an army is.
function MapArmies.At(army)
  local place = parties[army]:Place()
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

-- The ends are not in view any more.
function MapArmies.Look(...)
  view = { ... }
end

-- An army at home gathers its men again.
local function rest(army, party)
  local gain = army.strength - party.banner.strength
  if army.state == 'home' and gain > 0 and (gain > REST or army.strength == 1) then
    party:SetStrength(army.strength, false)
  end
end

local function step()
  for army, party in pairs(parties) do
    rest(army, party)
    party:Step()
    party:ShowIn(unpack(view))
  end
  if robbers then
    robbers:ShowIn(unpack(view))
  end
  MapPatrols.Step(unpack(view))
  showBuilders()
end

-- Begins once the client knows its armies' templates.
function MapArmies.Open()
  CharaSLG.SLGCharaDefine.SetBezierParma(
    1, 'arrow', 35, 45, 32, 40, 1, Vector3(0, 1.6, 0.8), Vector3(0, 0.6, 0), 0.75, 22)
  Thread.Start(function()
    while not GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete do
      Thread.WaitFrames()
    end
    for i, army in ipairs(Armies) do
      parties[army] = Party.New(i, army.kind, OWN, at(CAMPS[i]), SOUTH)
      parties[army]:SetStrength(army.strength, false)
    end
    addRobbers()
    MapPatrols.Open()
    Frame.Update:Add(step)
  end)
end

return MapArmies
