-- The player's armies on the map, which he sends out, and the builders of his city.
local Armies = require 'Game/Armies'
local City = require 'Game/City'
local Quests = require 'Game/Quests'
local Signal = require 'Game/Signal'
local Ground = require 'GridScene/Ground'
local MapCities = require 'GridScene/MapCities'
local MapFights = require 'GridScene/MapFights'
local MapFoes = require 'GridScene/MapFoes'
local MapLands = require 'GridScene/MapLands'
local MapMists = require 'GridScene/MapMists'
local MapPatrols = require 'GridScene/MapPatrols'
local MapPlans = require 'GridScene/MapPlans'
local MapWorks = require 'GridScene/MapWorks'
local Party = require 'GridScene/Party'
local Ways = require 'GridScene/Ways'

local CharaSLG = GameEngine.CharaSLG
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local forces = CharaSLG.CharaSLGForceMgr.Instance

-- told hears what the player should know: a word for it, the army, and what it has brought.
local MapArmies = { told = Signal.New() }

local OWN = 0                                   -- the colour of the figures
local BUILDERS_NUMBER = 99
local BUILDERS_PLACE = Vector3(-9.5, 0, 3)      -- beside the player's city, as all places here
local CAMPS = { Vector3(20.5, 0, 13), Vector3(29, 0, -1), Vector3(20.5, 0, -14), Vector3(10, 0, 25) }
local SOUTH = Vector3(0, 0, -1)
local TARGET = 8                                -- world units: a tap so near to foes means them
local MAN = 2.8                                 -- from the middle of a cell to a man who stands on it
local MEETING = 15                              -- who stops so near to them does so, too
local PURSUIT = 12                              -- so much farther than they reach they still go for him whom they seek
local GATE = 40                                 -- from within a city to the guards before it
local FARTHEST = 1900                           -- from where an army stands, and from its home: longer searches end in an error
local LOADING = 4                               -- seconds
local TURNS = { home = 1, camp = 2, fight = 2, march = 3, back = 3 }   -- in which armies find room when the game begins
local REST = 0.05                               -- the strength that an army at home wins before its men come back
local PAUSE = 1                                 -- seconds until who has no way looks for one again

local parties = {}                              -- by army
local builders
local paintFlag
local pause = 0                                 -- seconds until armies without a way set out

-- A crew works beside the city as long as something is built there.
local function showBuilders()
  local place = MapCities.FromHome(BUILDERS_PLACE)
  local areBusy = City.FreeBuilders() < City.builders and GridSceneLegionMgr.IsInView(place)
  if areBusy and not builders then
    builders = forces:AddArchitectForce(BUILDERS_NUMBER, 50001, 10001, 40001, OWN, false, 999, true)
    builders:setPos(place, SOUTH)
  elseif builders and not areBusy then
    forces:RemoveArchitect(BUILDERS_NUMBER)
    builders = nil
  end
end

local function homeOf(number)
  return MapCities.FromHome(CAMPS[number])
end

-- Whether an army comes from one place to another, and home from there.
local function isInReach(number, from, to)
  return math.max(Vector3.Distance(from, to), Vector3.Distance(to, homeOf(number))) < FARTHEST
end

-- Whether an army can be sent to a place. The room beside others, or on the shore, may lie farther off.
local function canReach(army, place)
  local number, from = parties[army].number, parties[army]:Place()
  local room = isInReach(number, from, place) and Ground.Room(number, place, from)
  return room and isInReach(number, from, room)
end

-- Sends an army to a place, or beside those who are there; false when there is no way.
local function march(army, state, place, done)
  local way = parties[army]:FindWay(place)
  if way then
    army.state = state
    parties[army]:March(way, done)
  end
  return way ~= nil
end

local function goHome(army)
  return march(army, 'back', homeOf(parties[army].number), function()
    local load = Armies.Return(army)
    parties[army]:Both('dirTo', SOUTH, true)
    MapArmies.told('home', army, load)
    if load then
      Quests.Note 'load'
    end
  end)
end

local function fight(army, foe)
  MapFights.Begin(army, parties[army], foe, MapArmies.told)
end

-- What an army does where it has come to.
local function arrive(army)
  local goal = army.goal
  if goal.kind and Armies.Take(army, goal.kind, goal.level) then
    army.state = 'load'
    MapArmies.told('load', army)
    Thread.Start(function()
      Thread.Wait(LOADING)
      army.state = 'back'
    end)
    return
  end
  army.state = 'camp'
  MapArmies.told('camp', army)
end

-- The foe whom a tap on a cell means. Works beside him are meant themselves.
function MapArmies.FoeAt(row, column)
  return MapFoes.Near(HexCoordinates.RCToWorld(row, column), MapWorks.At(row, column) and MAN or TARGET)
end

-- Whether friends on patrol stand on a cell.
function MapArmies.IsPatrolAt(row, column)
  return MapPatrols.AreNear(HexCoordinates.RCToWorld(row, column), MAN)
end

-- Where an army goes that is sent to a cell, and the foe whom it shall fight there, or before the gate of the city there.
-- It goes home when that is the player's own city, and when it is laden and would go to works.
local function findTarget(army, row, column)
  local place = HexCoordinates.RCToWorld(row, column)
  local city = MapCities.Around(place)
  local foe = MapArmies.FoeAt(row, column) or city and city ~= MapCities.HOME and MapFoes.Near(place, GATE)
  if foe then
    return MapFights.PlaceAgainst(foe, parties[army]), foe
  end
  local isHome = city == MapCities.HOME or army.load and MapWorks.At(row, column)
  return isHome and homeOf(parties[army].number) or place
end

-- Whether an army takes orders now.
function MapArmies.IsFree(army)
  return army.state ~= 'fight' and army.state ~= 'load'
end

-- Leads an army to its goal. False when there is no way.
local function advance(army, goal)
  if goal.foe then
    goal.row, goal.column = MapFoes.At(goal.foe)
  end
  local place, target = findTarget(army, goal.row, goal.column)
  local isOnWay = march(army, 'march', place, function()
    local isLoading = not target and goal.kind and army.kind.carries
    local foe = not isLoading and MapFoes.Near(parties[army]:Place(), math.max(MEETING, target and army.kind.reach + PURSUIT or 0))
    if foe then
      fight(army, foe)
    elseif not target or Armies.foes[target.id] == 0 then
      arrive(army)
    end
    -- Otherwise he has walked on, and the army soon sets out again.
  end)
  if isOnWay then
    army.goal = goal
  end
  return isOnWay
end

-- Sends an army to a cell: against the foes there, to works, home when it is the player's city, or to camp.
-- Who is laden goes home instead of to works. False when there is no way.
function MapArmies.Send(army, row, column)
  local place, target = findTarget(army, row, column)
  local kind, level = MapWorks.At(row, column)
  if place == homeOf(parties[army].number) then
    if kind then
      MapArmies.told('laden', army)
    end
    return goHome(army)
  end
  local goal = { row = row, column = column, kind = kind, level = level, foe = target and target.id }
  local isOnWay = canReach(army, place) and advance(army, goal)
  if isOnWay then
    Quests.Note 'march'
    local isUnguarded = not target and MapCities.Around(place) and not MapFoes.ReturnTo(place, GATE)
    if isUnguarded and MapLands.OwnerAt(row, column) == MapLands.ENEMY then
      MapArmies.told('unguarded', army)
    end
  end
  return isOnWay
end

-- Lets the player's banner fly over his armies, also those that come later; paint puts it on a flag.
function MapArmies.Fly(paint)
  paintFlag = paint
  for _, party in pairs(parties) do
    party:Fly(paint)
  end
end

-- Shows the way that an army would take to a cell.
function MapArmies.Plan(army, row, column)
  local party = parties[army]
  local place = party and findTarget(army, row, column)
  local way = place and canReach(army, place) and party:FindWay(place)
  if way then
    MapPlans.Show(party:Place(), way)
  else
    MapPlans.Hide()
  end
end

-- The player's army whose sign is under the pointer.
function MapArmies.Signed()
  for army, party in pairs(parties) do
    if party.banner:IsPointed() then
      return army
    end
  end
end

-- The player's army whose men, or their leader, stand on a cell.
function MapArmies.Near(row, column)
  local place, found, least = HexCoordinates.RCToWorld(row, column), nil, MAN
  for army, party in pairs(parties) do
    local distance = party:DistanceTo(place)
    if distance < least then
      found, least = army, distance
    end
  end
  return found
end

-- The cell where an army is.
function MapArmies.At(army)
  local place = parties[army]:Place()
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

-- An army at home gathers its men again.
local function rest(army, party)
  local gain = army.strength - party.banner.strength
  if army.state == 'home' and gain > 0 and (gain > REST or army.strength == 1) then
    party:SetStrength(army.strength, false)
  end
end

-- An army in camp fights foes who come near.
local function guard(army, party)
  local foe = army.state == 'camp' and MapFoes.Near(party:Place(), MEETING)
  if foe then
    fight(army, foe)
  end
end

-- Who wants to go somewhere, but isn't on his way, sets out: after a fight, when the game begins, or once others make room.
local function setOut(army, party)
  if not party.way and army.state == 'back' then
    goHome(army)
  elseif not party.way and army.state == 'march' then
    advance(army, army.goal)
  end
end

-- Mist lifts where an army comes.
local function scout(army, party)
  local cell = Ground.CellAt(party:Place())
  if cell ~= party.cell then
    party.cell, army.place = cell, party:Place()
    if MapMists.Lift(MapArmies.At(army)) then
      MapArmies.told('mist', army)
    end
  end
end

local function step(seconds)
  pause = pause - seconds
  for army, party in pairs(parties) do
    rest(army, party)
    guard(army, party)
    if pause <= 0 then
      setOut(army, party)
    end
    party:Step(seconds)
    scout(army, party)
  end
  pause = pause > 0 and pause or PAUSE
  MapFoes.Step(seconds)
  MapPatrols.Step(seconds)
  showBuilders()
end

-- Where an army stands when the game begins: where it was, or beside those who are there now.
local function placeOf(i, army)
  if army.state == 'home' then
    return homeOf(i)
  end
  local place = Vector3(army.place.x, 0, army.place.z)
  local isMarching = army.state == 'march' or army.state == 'back'
  return isMarching and Ground.IsOpen(i, place) and place or Ground.Room(i, place, place) or homeOf(i)
end

local function raise(i, army)
  local party = Party.New(i, army.kind, OWN, placeOf(i, army), SOUTH)
  parties[army] = party
  party:SetStrength(army.strength, false)
  if paintFlag then
    party:Fly(paintFlag)
  end
end

-- Older games sent armies farther than they find ways. These are at home again.
local function recall(i, army)
  if army.state == 'home' then
    return
  end
  local place, goal = Vector3(army.place.x, 0, army.place.z), army.goal

  -- Where it was sent counts, also on its way back: detours may lead farther off.
  local target = goal and goal.row and HexCoordinates.RCToWorld(goal.row, goal.column) or place
  if not isInReach(i, place, target) then
    army.state, army.place = 'back', homeOf(i)
  end
end

local function begin()
  MapFoes.Gather()
  MapPatrols.Open()
  for i, army in ipairs(Armies) do
    Ground.SetHome(i, homeOf(i))
    recall(i, army)
  end
  for turn = TURNS.home, TURNS.march do
    for i, army in ipairs(Armies) do
      if TURNS[army.state] == turn then
        raise(i, army)
      end
    end
  end
  for army in pairs(parties) do
    if army.state == 'fight' then
      fight(army, MapFoes.Get(army.goal.foe))
    end
  end
  Frame.Update:Add(step)
end

-- Whether one sees the player's armies, or would if they were in view.
local function areThere()
  for _, army in ipairs(Armies) do
    if not parties[army] or not parties[army].banner:IsThere() then
      return false
    end
  end
  return true
end

-- Begins once the client knows its armies' templates; done comes when one can see them.
function MapArmies.Open(done)
  CharaSLG.SLGCharaDefine.SetBezierParma(
    1, 'arrow', 35, 45, 32, 40, 1, Vector3(0, 1.6, 0.8), Vector3(0, 0.6, 0), 0.75, 22)
  Thread.Start(function()
    while not GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete do
      Thread.WaitFrames()
    end
    Ground.Open()
    Ways.Open(begin)
    while not areThere() do
      Thread.WaitFrames()
    end
    done()
  end)
end

return MapArmies
