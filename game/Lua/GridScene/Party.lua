-- An army on the map: its soldiers, the general in front of them, and a nameplate if its kind has an icon.
require 'GridScene/GridSceneLegionMgr'
local Banner = require 'GridScene/Banner'
local Ground = require 'GridScene/Ground'
local MarchLines = require 'GridScene/MarchLines'
local Ways = require 'GridScene/Ways'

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
local FLAG_PLACE = Vector3(0, 0, 6.5)           -- north of an army's center, where it hides neither the soldiers nor their enemy
local AHEAD = 10                                -- world units that a marching army checks ahead
local CHECK_INTERVAL, WAIT_TIME = 0.5, 1.5      -- seconds between two checks, and after one that found another army crossing
local WAIT, DETOUR = 2, 3                       -- results of Ground.Step: another army crosses the path, or stands on it

-- The bundle with the figures of a kind. For wagons it is the last one, after their guards.
local function modelOf(kind)
  local models = templates:GetData(kind.template).model_id_arr
  return MODEL:format(models[#models - 1], models[#models - 1])
end

-- number is the client's id of both the soldiers and their general. look is the team color.
function Party.New(number, kind, look, place, facing)
  local party = setmetatable({ number = number, kind = kind, look = look, form = CAMP, rest = 0, isShown = true }, Party)
  party.men = forces:AddForce(number, kind.model, look, kind.template, false, true, false, true)
  party.general = forces:AddGeneral(number, GENERAL, look, kind.template, false, false, true)
  party.men:changeTexID(look)
  party:Both('SetScale', FIGURE_SCALE)
  party:Both('setMoveSpeed', SPEED)
  party:Both('setPos', place, facing)
  party.banner = kind.icon and Banner.New(party.men.gameObject, kind.icon, look, kind.height, modelOf(kind))
  party:Settle()
  return party
end

function Party:Both(order, ...)
  self.men[order](self.men, ...)
  self.general[order](self.general, ...)
end

function Party:Place()
  return self.men:getPos()
end

-- The positions of the soldiers. The last one is that of the general.
function Party:Men()
  local men, middle, turn = {}, self:Place(), self.men:getRotate()
  local places = templates:GetData(self.kind.template).forms[self.form]
  for i = 0, #places - 1 do
    men[i + 1] = middle + turn * places[i].unit_pos * FIGURE_SCALE
  end
  return men
end

-- World units from a position to the nearest soldier.
function Party:DistanceTo(place)
  local least = math.huge
  for _, man in ipairs(self:Men()) do
    least = math.min(least, Vector3.Distance(man, place))
  end
  return least
end

-- Indices of the cells below the soldiers and the general.
function Party:Cells()
  local cells = self:Men()
  for i, man in ipairs(cells) do
    cells[i] = Ground.CellAt(man)
  end
  return cells
end

-- Closes the cells below the soldiers and the general to other armies.
function Party:Settle()
  Ground.Enter(self.number, self:Place(), self:Cells())
end

function Party:SetStrength(strength, isFight)
  self.men:setPercentDieFly(strength, isFight, 0.3, 1.2)
  self.general:setPercent(strength, isFight)
  self.banner:Write(strength)
end

function Party:DrawUp(form)
  self.form = form
  self:Both('changeFormType', form)
  self.banner:Lean(0)
end

-- The waypoints to the free position nearest to a target, or nil if there is no path.
function Party:FindWay(to)
  local from = self:Place()
  local room = Ground.Room(self.number, to, from)
  return room and Ways.Find(self.number, from, room)
end

-- Attaches a flag. paint(object) applies the painting to it.
function Party:Fly(paint)
  self.paint = paint
  if self.cloth then
    paint(self.cloth)
  elseif not self.flag then
    self.flag = EffectMgr:AddEffectWithCallFunc(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common,
      'flag', 0, false, 0, 3, function(flag)
        self.cloth = flag.SceneObject
        self.cloth:SetActive(self.isShown)
        self.paint(self.cloth)
      end)
  end
end

-- Follows a path and calls done() at its end. Replaces the current path.
function Party:March(path, done)
  if not self.way then
    self:DrawUp(COLUMN)
    self.dust = EffectMgr:AddEffect(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common, 'dust')
    self.dust:mountEffectTran(self.men:getObjTran(), true, true, Vector3(0, 0.6, 0))
    self.dust:SetEffectVisible(self.isShown)
    SoundManager.PlayAttached(self.men.gameObject, 'event:/Works/March')
  end
  Ground.Reserve(self.number, path[#path])
  self.way, self.corner, self.done, self.isThere, self.rest = path, 0, done, true, CHECK_INTERVAL
end

-- Stops marching.
function Party:Halt()
  if self.way then
    self.way, self.isThere = nil, false
    self:Both 'stopMove'
    EffectMgr:RemoveEffect(self.dust)
    SoundManager.StopAttached(self.men.gameObject)
    MarchLines.Clear(self.number)
    Ground.Release(self.number)
  end
end

-- Turns the column before a waypoint, so that the general at its head stays on the path. Otherwise he would ride on, perhaps into water.
function Party:TurnIn()
  local corner, next = self.way[self.corner], self.way[self.corner + 1]
  if not next then
    return
  end
  local men, place = self:Men(), self:Place()
  local beyond = Vector3.Distance(place, men[#men]) + SPEED * CHECK_INTERVAL - Vector3.Distance(place, corner)
  if beyond > 0 then
    self:Both('dirToPos', corner + (next - corner) * math.min(1, beyond / Vector3.Distance(corner, next)), true)
  end
end

-- Waits for armies that cross the path, and finds a new path around those that stand on it.
function Party:LookAhead()
  local place = self:Place()
  local offset = self.way[self.corner] - place
  local answer = Ground.Step(self.number, place, self:Cells(), place + offset * math.min(1, AHEAD / math.max(offset:Length(), 1)))
  self.rest = CHECK_INTERVAL
  if answer == WAIT then
    self:Both 'stopMove'
    self:Settle()
    self.rest, self.isWaiting = WAIT_TIME, true
  elseif answer == DETOUR or self.isWaiting then
    self.isWaiting = false
    local path = self:FindWay(self.way[#self.way])
    if path then
      self:March(path, self.done)
    else
      self.corner, self.isThere = self.corner - 1, true
    end
  else
    self:TurnIn()
  end
end

-- Hides armies that are out of view. A new one appears together with its nameplate, once all its figures are loaded.
local function show(party)
  local isShown = party.banner:IsThere() and GridSceneLegionMgr.IsInView(party:Place())
  if isShown ~= party.isShown then
    party.isShown = isShown
    party:Both('SetVisible', isShown)
    if party.way then
      party.dust:SetEffectVisible(isShown)
    end
    if party.cloth then
      party.cloth:SetActive(isShown)
    end
  end
end

-- Called in each frame. The next segment starts a frame after the last one has ended: the client cancels orders given in its arrival
-- callback.
function Party:Step(seconds)
  show(self)
  if self.flag then                             -- an attached flag would move only five times per second
    self.flag:setPos(self:Place() + FLAG_PLACE)
  end
  self.rest = self.rest - seconds
  if not self.isThere then
    if self.rest <= 0 and self.way then
      self:LookAhead()
    elseif self.rest <= 0 then
      self.rest = CHECK_INTERVAL
      self:Settle()
    end
    return
  end
  self.isThere = false
  self.corner = self.corner + 1
  local place = self.way[self.corner]
  if not place then
    self:Halt()
    self:DrawUp(CAMP)
    self.done()
    return
  end
  MarchLines.Draw(self.number, self.look, self:Place(), self.way, self.corner)
  self:Go(place, function() self.isThere = self.way ~= nil end)
end

-- Walks straight to a position.
function Party:Go(place, done)
  self.general:goToPosition(place, nil, nil)
  self.men:goToPosition(place, done, nil)
end

-- Forms a battle line that faces a position.
function Party:Face(place)
  self:Halt()
  self:DrawUp(LINE)
  self:Both('dirToPos', place, true)
  self.banner:Lean(place.x > self:Place().x and -1 or 1)
end

-- Strikes, or shoots at a position.
function Party:Strike(place)
  if self.kind.shot then
    self.men:doAniWithMoveEffWithType('attack', self.kind.shot, place, 1, false, false)
  else
    self.men:playAttack()
  end
  self.general:playAttack()
end

-- Plays the cheering animation. playPrepareSkill would only affect one group of soldiers.
function Party:Cheer()
  self:Both('playAni', 'skill2', 1, 2)
end

function Party:Remove()
  self:Halt()
  Ground.Leave(self.number)
  self.banner:Remove()
  forces:RemoveForce(self.number)
  forces:RemoveGeneral(self.number)
end

return Party
