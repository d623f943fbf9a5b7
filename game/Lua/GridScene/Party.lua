-- An army on the map: its soldiers, the general in front of them, and their nameplate.
require 'GridScene/GridSceneLegionMgr'
local MarchLines = require 'GridScene/MarchLines'
local Nameplate = require 'GridScene/Nameplate'
local Occupancy = require 'GridScene/Occupancy'
local Paths = require 'GridScene/Paths'

local EffectMgr = GameEngine.EffectNS.EffectMgr.instance
local SoundManager = GameEngine.SoundNS.SoundManager
local FORM_TYPE = GameEngine.CharaSLG.FORM_TYPE
local forces = GameEngine.CharaSLG.CharaSLGForceMgr.Instance
local templates = GameEngine.GameData.CharaSLGForceDataMgr.instance

local Party = {}
Party.__index = Party

local GENERAL, MODEL = 40001, 'Model/Normal/%d/%d_inst.assetbundle'
local CAMP, COLUMN, LINE = FORM_TYPE.FORM_NORMAL, FORM_TYPE.FORM_RETREAT, FORM_TYPE.FORM_ATTACK
local FIGURE_SCALE = 1.3                        -- figures are slightly larger than the houses suggest
local SPEED = 3                                 -- world units per second, to match the marching animation
local FLAG_OFFSET = Vector3(0, 0, 6.5)          -- north of an army's center, where it hides neither the soldiers nor their enemy
local CHECK_DISTANCE = 10                       -- world units that a marching army checks ahead
local CHECK_INTERVAL, WAIT_TIME = 0.5, 1.5      -- seconds between two checks, and after one that found another army crossing
local WAIT, DETOUR = 2, 3                       -- results of CheckAhead: another army crosses the path, or stands on it

-- The bundle with the figures of a kind. For wagons it is the last one, after their guards.
local function modelOf(kind)
  local models = templates:GetData(kind.template).model_id_arr
  return MODEL:format(models[#models - 1], models[#models - 1])
end

-- unitId is the engine's id of both the soldiers and their general. team is the team color.
function Party.New(unitId, kind, team, position, facing)
  local party = setmetatable({ unitId = unitId, kind = kind, team = team, formation = CAMP, untilCheck = 0, isShown = true }, Party)
  party.soldiers = forces:AddForce(unitId, kind.model, team, kind.template, false, true, false, true)
  party.general = forces:AddGeneral(unitId, GENERAL, team, kind.template, false, false, true)
  party.soldiers:changeTexID(team)
  party:Call('SetScale', FIGURE_SCALE)
  party:Call('setMoveSpeed', SPEED)
  party:Call('setPos', position, facing)
  party.nameplate = Nameplate.New(party.soldiers.gameObject, kind.icon, team, kind.height, modelOf(kind))
  party:OccupyCells()
  return party
end

function Party:Call(method, ...)
  self.soldiers[method](self.soldiers, ...)
  self.general[method](self.general, ...)
end

function Party:GetPosition()
  return self.soldiers:getPos()
end

-- The positions of the soldiers. The last one is that of the general.
function Party:SoldierPositions()
  local soldiers, center, rotation = {}, self:GetPosition(), self.soldiers:getRotate()
  local slots = templates:GetData(self.kind.template).forms[self.formation]
  for i = 0, #slots - 1 do
    soldiers[i + 1] = center + rotation * slots[i].unit_pos * FIGURE_SCALE
  end
  return soldiers
end

-- World units from a position to the nearest soldier.
function Party:DistanceTo(position)
  local minDistance = math.huge
  for _, soldier in ipairs(self:SoldierPositions()) do
    minDistance = math.min(minDistance, Vector3.Distance(soldier, position))
  end
  return minDistance
end

-- Indices of the cells below the soldiers and the general.
function Party:Cells()
  local cells = self:SoldierPositions()
  for i, soldier in ipairs(cells) do
    cells[i] = Occupancy.CellAt(soldier)
  end
  return cells
end

-- Closes the cells below the soldiers and the general to other armies.
function Party:OccupyCells()
  Occupancy.Occupy(self.unitId, self:GetPosition(), self:Cells())
end

function Party:SetStrength(strength, isFight)
  self.soldiers:setPercentDieFly(strength, isFight, 0.3, 1.2)
  self.general:setPercent(strength, isFight)
  self.nameplate:SetValue(strength)
end

function Party:SetFormation(formation)
  self.formation = formation
  self:Call('changeFormType', formation)
  self.nameplate:Shift(0)
end

-- The waypoints to the free position nearest to a target, or nil if there is no path.
function Party:FindPath(to)
  local from = self:GetPosition()
  local free = Occupancy.FindFree(self.unitId, to, from)
  return free and Paths.Find(self.unitId, from, free)
end

-- Attaches a flag. paint(object) applies the painting to it.
function Party:ShowFlag(paint)
  self.paint = paint
  if self.flagObject then
    paint(self.flagObject)
  elseif not self.flag then
    self.flag = EffectMgr:AddEffectWithCallFunc(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common,
      'flag', 0, false, 0, 3, function(flag)
        self.flagObject = flag.SceneObject
        self.flagObject:SetActive(self.isShown)
        self.paint(self.flagObject)
      end)
  end
end

-- Follows a path and calls done() at its end. Replaces the current path.
function Party:March(path, done)
  if not self.path then
    self:SetFormation(COLUMN)
    self.dust = EffectMgr:AddEffect(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common, 'dust')
    self.dust:mountEffectTran(self.soldiers:getObjTran(), true, true, Vector3(0, 0.6, 0))
    self.dust:SetEffectVisible(self.isShown)
    SoundManager.PlayAttached(self.soldiers.gameObject, 'event:/Works/March')
  end
  Occupancy.Reserve(self.unitId, path[#path])
  self.path, self.waypointIndex, self.done, self.hasArrived, self.untilCheck = path, 0, done, true, CHECK_INTERVAL
end

function Party:Halt()
  if self.path then
    self.path, self.hasArrived = nil, false
    self:Call 'stopMove'
    EffectMgr:RemoveEffect(self.dust)
    SoundManager.StopAttached(self.soldiers.gameObject)
    MarchLines.Clear(self.unitId)
    Occupancy.Release(self.unitId)
  end
end

-- Turns the column before a waypoint so that the general at its head stays on the path. Otherwise he would ride on, perhaps into water.
function Party:TurnAtWaypoint()
  local waypoint, next = self.path[self.waypointIndex], self.path[self.waypointIndex + 1]
  if not next then
    return
  end
  local soldiers, position = self:SoldierPositions(), self:GetPosition()
  local beyond = Vector3.Distance(position, soldiers[#soldiers]) + SPEED * CHECK_INTERVAL - Vector3.Distance(position, waypoint)
  if beyond > 0 then
    self:Call('dirToPos', waypoint + (next - waypoint) * math.min(1, beyond / Vector3.Distance(waypoint, next)), true)
  end
end

-- Waits for armies that cross the path, and finds a new path around those that stand on it.
function Party:CheckPath()
  local position = self:GetPosition()
  local offset = self.path[self.waypointIndex] - position
  local ahead = position + offset * math.min(1, CHECK_DISTANCE / math.max(offset:Length(), 1))
  local result = Occupancy.CheckAhead(self.unitId, position, self:Cells(), ahead)
  self.untilCheck = CHECK_INTERVAL
  if result == WAIT then
    self:Call 'stopMove'
    self:OccupyCells()
    self.untilCheck, self.isWaiting = WAIT_TIME, true
  elseif result == DETOUR or self.isWaiting then
    self.isWaiting = false
    local path = self:FindPath(self.path[#self.path])
    if path then
      self:March(path, self.done)
    else
      self.waypointIndex, self.hasArrived = self.waypointIndex - 1, true
    end
  else
    self:TurnAtWaypoint()
  end
end

-- Hides armies that are out of view. A new one appears together with its nameplate, once all its figures are loaded.
local function show(party)
  local isShown = party.nameplate:IsLoaded() and GridSceneLegionMgr.IsInView(party:GetPosition())
  if isShown ~= party.isShown then
    party.isShown = isShown
    party:Call('SetVisible', isShown)
    if party.path then
      party.dust:SetEffectVisible(isShown)
    end
    if party.flagObject then
      party.flagObject:SetActive(isShown)
    end
  end
end

-- The next segment starts a frame after the last one has ended: the engine cancels orders given in its arrival callback.
function Party:Step(seconds)
  show(self)
  if self.flag then                             -- an attached flag would move only five times per second
    self.flag:setPos(self:GetPosition() + FLAG_OFFSET)
  end
  self.untilCheck = self.untilCheck - seconds
  if not self.hasArrived then
    if self.untilCheck <= 0 and self.path then
      self:CheckPath()
    elseif self.untilCheck <= 0 then
      self.untilCheck = CHECK_INTERVAL
      self:OccupyCells()
    end
    return
  end
  self.hasArrived = false
  self.waypointIndex = self.waypointIndex + 1
  local position = self.path[self.waypointIndex]
  if not position then
    self:Halt()
    self:SetFormation(CAMP)
    self.done()
    return
  end
  MarchLines.Draw(self.unitId, self.team, self:GetPosition(), self.path, self.waypointIndex)
  self:WalkTo(position, function() self.hasArrived = self.path ~= nil end)
end

-- Walks straight to a position.
function Party:WalkTo(position, done)
  self.general:goToPosition(position, nil, nil)
  self.soldiers:goToPosition(position, done, nil)
end

-- Forms a battle line that faces a position.
function Party:Face(position)
  self:Halt()
  self:SetFormation(LINE)
  self:Call('dirToPos', position, true)
  self.nameplate:Shift(position.x > self:GetPosition().x and -1 or 1)
end

-- Strikes, or shoots at a position.
function Party:Strike(position)
  if self.kind.shot then
    self.soldiers:doAniWithMoveEffWithType('attack', self.kind.shot, position, 1, false, false)
  else
    self.soldiers:playAttack()
  end
  self.general:playAttack()
end

-- Plays the cheering animation. playPrepareSkill would only affect one group of soldiers.
function Party:Cheer()
  self:Call('playAni', 'skill2', 1, 2)
end

function Party:Remove()
  self:Halt()
  Occupancy.Vacate(self.unitId)
  self.nameplate:Remove()
  forces:RemoveForce(self.unitId)
  forces:RemoveGeneral(self.unitId)
end

return Party
