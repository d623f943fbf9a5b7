-- The player's armies on the map, and the builders beside his city.
local Armies = require 'Game/Armies'
local City = require 'Game/City'
local Quests = require 'Game/Quests'
local Signal = require 'Game/Signal'
local Try = require 'Game/Try'
local MapCities = require 'GridScene/MapCities'
local MapEnemies = require 'GridScene/MapEnemies'
local MapFights = require 'GridScene/MapFights'
local MapFog = require 'GridScene/MapFog'
local MapPatrols = require 'GridScene/MapPatrols'
local Occupancy = require 'GridScene/Occupancy'
local Party = require 'GridScene/Party'
local PathPreview = require 'GridScene/PathPreview'
local Paths = require 'GridScene/Paths'
local ResourceSites = require 'GridScene/ResourceSites'
local Territories = require 'GridScene/Territories'

local CharaSLG = GameEngine.CharaSLG
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local forces = CharaSLG.CharaSLGForceMgr.Instance

-- reported(event, army, load) reports events to the player, such as 'home'. load is what the army has brought, or nil.
local MapArmies = { reported = Signal.New() }

local OWN = 0                                   -- team color
local BUILDERS_ID = 99
local BUILDERS_OFFSET = Vector3(13.8, 0, -5.8)  -- relative to the player's city, like all positions here
local CAMPS = { Vector3(20.5, 0, 13), Vector3(29, 0, -1), Vector3(20.5, 0, -14), Vector3(10, 0, 22) }
local MORE_CAMPS = Vector3(16, 0, 30)           -- offset from these camps to those of additional armies
local SOUTH = Vector3(0, 0, -1)
local TAP_RADIUS = 8                            -- world units: a tap this close to enemies targets them
local CELL_RADIUS = 2.8                         -- from a cell's center to a soldier standing on it
local ATTACK_RANGE = 15                         -- an army that stops this close to enemies attacks them, too
local PURSUIT = 12                              -- extra range for the enemy that the army was sent to attack
local GATE_DISTANCE = 40                        -- from a city's center to the guards at its gate
local MAX_DISTANCE = 1900                       -- world units from an army's position and from its home; longer path searches fail
local LOADING_TIME = 4                          -- seconds
local PLACEMENT_ORDER = { home = 1, camp = 2, fight = 2, march = 3, back = 3 }  -- the order in which armies are placed at the start
local MIN_GAIN = 0.05                           -- strength that an army at home regains before its soldiers reappear
local RETRY_INTERVAL = 1                        -- seconds until an army without a path searches again

local parties = {}                              -- by army, which is an entry of Game/Armies
local builders
local paintFlag
local untilRetry = 0                            -- seconds until armies without a path search again

-- Shows builders beside the city while something is under construction.
local function showBuilders()
  local position = MapCities.FromHome(BUILDERS_OFFSET)
  local areBusy = City.FreeBuilders() < City.builders and GridSceneLegionMgr.IsInView(position)
  if areBusy and not builders then
    builders = forces:AddArchitectForce(BUILDERS_ID, 50001, 10001, 40001, OWN, false, 999, true)
    builders:setPos(position, SOUTH)
  elseif builders and not areBusy then
    forces:RemoveArchitect(BUILDERS_ID)
    builders = nil
  end
end

local function homeOf(unitId)
  local camp = CAMPS[(unitId - 1) % #CAMPS + 1]
  return MapCities.FromHome(camp + MORE_CAMPS * math.floor((unitId - 1) / #CAMPS))
end

-- Whether an army can march from one position to another, and home from there.
local function isInRange(unitId, from, to)
  return math.max(Vector3.Distance(from, to), Vector3.Distance(to, homeOf(unitId))) < MAX_DISTANCE
end

-- Whether a position is in range of an army. If it is occupied or on the shore, the nearest free position must also be in range.
local function canReach(army, position)
  local unitId, from = parties[army].unitId, parties[army]:GetPosition()
  local free = isInRange(unitId, from, position) and Occupancy.FindFree(unitId, position, from)
  return free and isInRange(unitId, from, free)
end

-- Sends an army to a position, or to the nearest free one. Returns false if there is no path.
local function march(army, state, position, done)
  local path = parties[army]:FindPath(position)
  if path then
    army.state = state
    parties[army]:March(path, done)
  end
  return path ~= nil
end

local function goHome(army)
  return march(army, 'back', homeOf(parties[army].unitId), function()
    local load = Armies.Return(army)
    parties[army]:Call('dirTo', SOUTH, true)
    MapArmies.reported('home', army, load)
    if load then
      Quests.RecordDeed 'load'
    end
  end)
end

local function fight(army, enemy)
  MapFights.Begin(army, parties[army], enemy, MapArmies.reported)
end

-- Removes the fog over a cell that an army has reached.
local function reveal(army, row, column)
  if MapFog.Lift(row, column) then
    MapArmies.reported('mist', army)
  end
end

-- Called when an army arrives. It loads resources or makes camp.
local function arrive(army)
  local goal = army.goal
  reveal(army, goal.row, goal.column)           -- the army stops beside fog that hides a mountain
  if goal.kind and Armies.Gather(army, goal.kind, goal.level) then
    army.state = 'load'
    Thread.Start(function()
      Thread.Wait(LOADING_TIME)
      army.state = 'back'
    end)
    MapArmies.reported('load', army)
    return
  end
  army.state = 'camp'
  MapArmies.reported('camp', army)
end

-- The enemy that a tap on a cell targets. On a resource site the tap must be closer to the enemy so that players can also target the site.
function MapArmies.EnemyAt(row, column)
  return MapEnemies.Near(HexCoordinates.RCToWorld(row, column), ResourceSites.At(row, column) and CELL_RADIUS or TAP_RADIUS)
end

-- Whether an allied patrol stands on a cell.
function MapArmies.IsPatrolAt(row, column)
  return MapPatrols.AreNear(HexCoordinates.RCToWorld(row, column), CELL_RADIUS)
end

-- The destination of an army sent to a cell, and the enemy to fight there or at the gate of the city there. If the cell belongs to the
-- player's own city, the army goes home. So does a loaded army sent to a resource site.
local function findTarget(army, row, column)
  local position = HexCoordinates.RCToWorld(row, column)
  local city = MapCities.CityAt(position)
  local enemy = MapArmies.EnemyAt(row, column) or city and city ~= MapCities.HOME and MapEnemies.Near(position, GATE_DISTANCE)
  if enemy then
    return MapFights.FindAttackPosition(enemy, parties[army]), enemy
  end
  local isHome = city == MapCities.HOME or army.load and ResourceSites.At(row, column)
  return isHome and homeOf(parties[army].unitId) or position
end

-- Whether an army accepts orders.
function MapArmies.IsFree(army)
  return army.state ~= 'fight' and army.state ~= 'load'
end

-- Marches an army to its goal. Returns false if there is no path.
local function advance(army, goal)
  if goal.foe then
    goal.row, goal.column = MapEnemies.CellOf(goal.foe)
  end
  local position, target = findTarget(army, goal.row, goal.column)
  local hasPath = march(army, 'march', position, function()
    local isLoading = not target and goal.kind and army.kind.carries
    local range = math.max(ATTACK_RANGE, target and army.kind.range + PURSUIT or 0)
    local enemy = not isLoading and MapEnemies.Near(parties[army]:GetPosition(), range)
    if enemy then
      fight(army, enemy)
    elseif not target or Armies.enemies[target.id] == 0 then
      arrive(army)
    end
    -- Otherwise the enemy has moved on, and the army soon sets out again.
  end)
  if hasPath then
    army.goal = goal
  end
  return hasPath
end

-- Sends an army to a cell: to fight the enemies there, to load resources, to camp, or home if it is the player's city. A loaded army goes
-- home instead of to a resource site. Returns false if there is no path.
function MapArmies.Send(army, row, column)
  local position, target = findTarget(army, row, column)
  local kind, level = ResourceSites.At(row, column)
  if position == homeOf(parties[army].unitId) then
    if kind then
      MapArmies.reported('laden', army)
    end
    return goHome(army)
  end
  local goal = { row = row, column = column, kind = kind, level = level, foe = target and target.id }
  local hasPath = canReach(army, position) and advance(army, goal)
  if hasPath then
    if target then
      Quests.RecordDeed('attack.' .. target.id)
    end
    local isUnguarded = not target and MapCities.CityAt(position) and not MapEnemies.RespawnNear(position, GATE_DISTANCE)
    if isUnguarded and Territories.OwnerAt(row, column) == Territories.ENEMY then
      MapArmies.reported('unguarded', army)
    end
  end
  return hasPath
end

-- Shows the player's banner over all his armies, including future ones. paint(flag) applies the painting to a flag.
function MapArmies.SetFlag(paint)
  paintFlag = paint
  for _, party in pairs(parties) do
    party:ShowFlag(paint)
  end
end

-- Shows an army's path to a cell, or hides the preview if there is none.
function MapArmies.PreviewPath(army, row, column)
  local party = parties[army]
  local position = party and findTarget(army, row, column)
  local path = position and canReach(army, position) and party:FindPath(position)
  if path then
    PathPreview.Show(party:GetPosition(), path)
  else
    PathPreview.Hide()
  end
end

-- The player's army whose nameplate is under the pointer.
function MapArmies.Hovered()
  for army, party in pairs(parties) do
    if party.nameplate:IsHovered() then
      return army
    end
  end
end

-- The player's army with a soldier or the general on a cell.
function MapArmies.ArmyAt(row, column)
  local position, found, minDistance = HexCoordinates.RCToWorld(row, column), nil, CELL_RADIUS
  for army, party in pairs(parties) do
    local distance = party:DistanceTo(position)
    if distance < minDistance then
      found, minDistance = army, distance
    end
  end
  return found
end

-- The row and column of an army's cell.
function MapArmies.CellOf(army)
  local position = parties[army]:GetPosition()
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return cell.x, cell.y
end

-- Shows the soldiers that an army at home has regained.
local function showRegained(army, party)
  local gain = army.strength - party.nameplate.value
  if army.state == 'home' and gain > 0 and (gain > MIN_GAIN or army.strength == 1) then
    party:SetStrength(army.strength, false)
  end
end

-- An army in camp attacks enemies that come near.
local function guard(army, party)
  local enemy = army.state == 'camp' and MapEnemies.Near(party:GetPosition(), ATTACK_RANGE)
  if enemy then
    fight(army, enemy)
  end
end

-- Restarts armies that should march, but have no path: after a fight, at the start of the game, or once other armies have cleared the way.
local function setOut(army, party)
  if not party.path and army.state == 'back' then
    goHome(army)
  elseif not party.path and army.state == 'march' then
    advance(army, army.goal)
  end
end

-- Reveals fogged areas where an army passes.
local function scout(army, party)
  local cell = Occupancy.CellAt(party:GetPosition())
  if cell ~= party.cell then
    party.cell, army.place = cell, party:GetPosition()
    reveal(army, MapArmies.CellOf(army))
  end
end

local function step(seconds)
  untilRetry = untilRetry - seconds
  for army, party in pairs(parties) do
    showRegained(army, party)
    guard(army, party)
    if untilRetry <= 0 then
      setOut(army, party)
    end
    party:Step(seconds)
    scout(army, party)
  end
  untilRetry = untilRetry > 0 and untilRetry or RETRY_INTERVAL
  showBuilders()
end

-- An army's position at the start: the saved one, or a free one nearby.
local function positionOf(i, army)
  if army.state == 'home' then
    return homeOf(i)
  end
  local position = Vector3(army.place.x, 0, army.place.z)
  local isMarching = army.state == 'march' or army.state == 'back'
  return isMarching and Occupancy.IsWalkable(i, position) and position or Occupancy.FindFree(i, position, position) or homeOf(i)
end

local function spawn(i, army)
  local party = Party.New(i, army.kind, OWN, positionOf(i, army), SOUTH)
  parties[army] = party
  party:SetStrength(army.strength, false)
  if paintFlag then
    party:ShowFlag(paintFlag)
  end
end

-- Older versions of the game sent armies farther than paths can be found. Places such armies at home.
local function recall(i, army)
  if army.state == 'home' then
    return
  end
  local position, goal = Vector3(army.place.x, 0, army.place.z), army.goal

  -- Check the goal, also for returning armies: detours may have led them farther away.
  local target = goal and goal.row and HexCoordinates.RCToWorld(goal.row, goal.column) or position
  if not isInRange(i, position, target) then
    army.state, army.place = 'back', homeOf(i)
  end
end

-- Creates all armies, enemies and patrols. If one fails, the others still appear.
local function spawnAll()
  Try(MapEnemies.SpawnMissing)
  Try(MapPatrols.Open)
  for i, army in ipairs(Armies) do
    Occupancy.SetHome(i, homeOf(i))
    recall(i, army)
  end
  for order = PLACEMENT_ORDER.home, PLACEMENT_ORDER.march do
    for i, army in ipairs(Armies) do
      if PLACEMENT_ORDER[army.state] == order then
        Try(spawn, i, army)
      end
    end
  end
  for army in pairs(parties) do
    if army.state == 'fight' then
      fight(army, MapEnemies.Get(army.goal.foe))
    end
  end
  Frame.Update:Add(step)
  for _, units in ipairs { MapEnemies, MapPatrols } do
    Frame.Update:Add(function(seconds) units.Step(seconds) end)
  end
end

-- Whether all armies are loaded. Those in view are visible then.
local function areLoaded()
  for _, party in pairs(parties) do
    if not party.nameplate:IsLoaded() then
      return false
    end
  end
  return true
end

local function waitFor(isDone)
  while not isDone() do
    Thread.WaitFrames()
  end
end

-- Places the armies once the engine has loaded their templates, and waits until they are visible.
local function open()
  CharaSLG.SLGCharaDefine.SetBezierParma(
    1, 'arrow', 35, 45, 32, 40, 1, Vector3(0, 1.6, 0.8), Vector3(0, 0.6, 0), 0.75, 22)
  waitFor(function() return GameEngine.GameData.CharaSLGForceDataMgr.instance.loadcomplete end)
  Occupancy.CloseCities()
  local hasPaths = false
  Paths.Load(function() hasPaths = true end)
  waitFor(function() return hasPaths end)
  spawnAll()
  waitFor(areLoaded)
end

-- Places the armies. Calls done() when they are visible, or if that fails.
function MapArmies.Open(done)
  Thread.Start(function()
    Try(open)
    done()
  end)
end

return MapArmies
