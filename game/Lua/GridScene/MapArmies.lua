-- The player's armies on the map, and the builders beside his city.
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

-- told(event, army, load) reports events to the player, such as 'home'. load is what the army has brought, or nil.
local MapArmies = { told = Signal.New() }

local OWN = 0                                   -- team color
local BUILDERS_NUMBER = 99
local BUILDERS_PLACE = Vector3(-9.5, 0, 3)      -- relative to the player's city, like all positions here
local CAMPS = { Vector3(20.5, 0, 13), Vector3(29, 0, -1), Vector3(20.5, 0, -14), Vector3(10, 0, 25) }
local SOUTH = Vector3(0, 0, -1)
local TAP_RADIUS = 8                            -- world units: a tap this close to enemies targets them
local CELL_RADIUS = 2.8                         -- from a cell's center to a soldier standing on it
local ATTACK_RANGE = 15                         -- an army that stops this close to enemies attacks them, too
local PURSUIT = 12                              -- extra range for the enemy that the army was sent to attack
local GATE = 40                                 -- from a city's center to the guards at its gate
local MAX_DISTANCE = 1900                       -- world units from an army's position and from its home; longer path searches fail
local LOADING = 4                               -- seconds
local PLACEMENT_ORDER = { home = 1, camp = 2, fight = 2, march = 3, back = 3 }  -- the order in which armies are placed at the start
local MIN_GAIN = 0.05                           -- strength that an army at home regains before its soldiers reappear
local PAUSE = 1                                 -- seconds until an army without a path searches again

local parties = {}                              -- by army
local builders
local paintFlag
local pause = 0                                 -- seconds until armies without a path search again

-- Shows builders beside the city while something is under construction.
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

-- Whether an army can march from one position to another, and home from there.
local function isInReach(number, from, to)
  return math.max(Vector3.Distance(from, to), Vector3.Distance(to, homeOf(number))) < MAX_DISTANCE
end

-- Whether an army can be sent to a position. If it is occupied or on the shore, the nearest free position must also be in range.
local function canReach(army, place)
  local number, from = parties[army].number, parties[army]:Place()
  local room = isInReach(number, from, place) and Ground.Room(number, place, from)
  return room and isInReach(number, from, room)
end

-- Sends an army to a position, or to the nearest free one. Returns false if there is no path.
local function march(army, state, place, done)
  local path = parties[army]:FindWay(place)
  if path then
    army.state = state
    parties[army]:March(path, done)
  end
  return path ~= nil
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

-- Called when an army arrives. It loads resources or makes camp.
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

-- The enemy that a tap on a cell targets. On a resource site the tap must be closer to the enemy, so that players can also target the site.
function MapArmies.FoeAt(row, column)
  return MapFoes.Near(HexCoordinates.RCToWorld(row, column), MapWorks.At(row, column) and CELL_RADIUS or TAP_RADIUS)
end

-- Whether an allied patrol stands on a cell.
function MapArmies.IsPatrolAt(row, column)
  return MapPatrols.AreNear(HexCoordinates.RCToWorld(row, column), CELL_RADIUS)
end

-- The destination of an army sent to a cell, and the enemy to fight there or at the gate of the city there. If the cell belongs to the
-- player's own city, the army goes home. So does a loaded army sent to a resource site.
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

-- Whether an army accepts orders.
function MapArmies.IsFree(army)
  return army.state ~= 'fight' and army.state ~= 'load'
end

-- Marches an army to its goal. Returns false if there is no path.
local function advance(army, goal)
  if goal.foe then
    goal.row, goal.column = MapFoes.At(goal.foe)
  end
  local place, target = findTarget(army, goal.row, goal.column)
  local isOnWay = march(army, 'march', place, function()
    local isLoading = not target and goal.kind and army.kind.carries
    local foe = not isLoading and MapFoes.Near(parties[army]:Place(), math.max(ATTACK_RANGE, target and army.kind.reach + PURSUIT or 0))
    if foe then
      fight(army, foe)
    elseif not target or Armies.foes[target.id] == 0 then
      arrive(army)
    end
    -- Otherwise the enemy has moved on, and the army soon sets out again.
  end)
  if isOnWay then
    army.goal = goal
  end
  return isOnWay
end

-- Sends an army to a cell: to fight the enemies there, to load resources, to camp, or home if it is the player's city. A loaded army goes
-- home instead of to a resource site. Returns false if there is no path.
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

-- Shows the player's banner over all his armies, including future ones. paint(flag) applies the painting to a flag.
function MapArmies.Fly(paint)
  paintFlag = paint
  for _, party in pairs(parties) do
    party:Fly(paint)
  end
end

-- Previews an army's path to a cell.
function MapArmies.Plan(army, row, column)
  local party = parties[army]
  local place = party and findTarget(army, row, column)
  local path = place and canReach(army, place) and party:FindWay(place)
  if path then
    MapPlans.Show(party:Place(), path)
  else
    MapPlans.Hide()
  end
end

-- The player's army whose nameplate is under the pointer.
function MapArmies.Signed()
  for army, party in pairs(parties) do
    if party.banner:IsPointed() then
      return army
    end
  end
end

-- The player's army with a soldier or the general on a cell.
function MapArmies.Near(row, column)
  local place, found, least = HexCoordinates.RCToWorld(row, column), nil, CELL_RADIUS
  for army, party in pairs(parties) do
    local distance = party:DistanceTo(place)
    if distance < least then
      found, least = army, distance
    end
  end
  return found
end

-- The row and column of an army's cell.
function MapArmies.At(army)
  local place = parties[army]:Place()
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

-- Shows the soldiers that an army at home has regained.
local function rest(army, party)
  local gain = army.strength - party.banner.strength
  if army.state == 'home' and gain > 0 and (gain > MIN_GAIN or army.strength == 1) then
    party:SetStrength(army.strength, false)
  end
end

-- An army in camp attacks enemies that come near.
local function guard(army, party)
  local foe = army.state == 'camp' and MapFoes.Near(party:Place(), ATTACK_RANGE)
  if foe then
    fight(army, foe)
  end
end

-- Restarts armies that should march, but have no path: after a fight, at the start of the game, or once other armies have cleared the way.
local function setOut(army, party)
  if not party.way and army.state == 'back' then
    goHome(army)
  elseif not party.way and army.state == 'march' then
    advance(army, army.goal)
  end
end

-- Reveals fogged areas where an army passes.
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

-- An army's position at the start: the saved one, or a free one nearby.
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

-- Older versions of the game sent armies farther than paths can be found. Places such armies at home.
local function recall(i, army)
  if army.state == 'home' then
    return
  end
  local place, goal = Vector3(army.place.x, 0, army.place.z), army.goal

  -- Check the goal, also for returning armies: detours may have led them farther away.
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
  for turn = PLACEMENT_ORDER.home, PLACEMENT_ORDER.march do
    for i, army in ipairs(Armies) do
      if PLACEMENT_ORDER[army.state] == turn then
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

-- Whether all armies are loaded. Those in view are visible then.
local function areThere()
  for _, army in ipairs(Armies) do
    if not parties[army] or not parties[army].banner:IsThere() then
      return false
    end
  end
  return true
end

-- Places the armies once the client has loaded their templates. Calls done() when they are visible.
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
