-- An army as one sees it on the map: its men and the general before them, and a sign above if its kind has one.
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
local SCALE = 1.3                               -- people are a little larger than their houses want them
local SPEED = 3                                 -- world units a second, as fast as they march
local FLAG_PLACE = Vector3(0, 0, 6.5)           -- north of an army's middle, where it hides neither the men nor their foe
local AHEAD = 10                                -- world units that a marching army looks ahead
local LOOK, PAUSE = 0.5, 1.5                    -- seconds between two looks, and after one on somebody who crosses the way
local WAIT, TURN = 2, 3                         -- what the ground answers when somebody crosses the way, or stands there

-- The bundle with the figures of a kind; those of wagons come after their guards.
local function modelOf(kind)
  local models = templates:GetData(kind.template).model_id_arr
  return MODEL:format(models[#models - 1], models[#models - 1])
end

-- number is the client's for both the men and their general, look that of their colours.
function Party.New(number, kind, look, place, facing)
  local party = setmetatable({ number = number, kind = kind, look = look, form = CAMP, rest = 0, isShown = true }, Party)
  party.men = forces:AddForce(number, kind.model, look, kind.template, false, true, false, true)
  party.general = forces:AddGeneral(number, GENERAL, look, kind.template, false, false, true)
  party.men:changeTexID(look)
  party:Both('SetScale', SCALE)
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

-- The places of the men; the last one is the general's.
function Party:Men()
  local men, middle, turn = {}, self:Place(), self.men:getRotate()
  local places = templates:GetData(self.kind.template).forms[self.form]
  for i = 0, #places - 1 do
    men[i + 1] = middle + turn * places[i].unit_pos * SCALE
  end
  return men
end

-- World units from a place to the nearest of the men.
function Party:DistanceTo(place)
  local least = math.huge
  for _, man in ipairs(self:Men()) do
    least = math.min(least, Vector3.Distance(man, place))
  end
  return least
end

-- The numbers of the cells on which they stand.
function Party:Cells()
  local cells = self:Men()
  for i, man in ipairs(cells) do
    cells[i] = Ground.CellAt(man)
  end
  return cells
end

-- They stand here now.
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

-- The corners of the way to the free place that is nearest to one; nil when there is none.
function Party:FindWay(to)
  local from = self:Place()
  local room = Ground.Room(self.number, to, from)
  return room and Ways.Find(self.number, from, room)
end

-- Flies a flag over them. paint gets its object and puts the picture on it.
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

-- Goes from corner to corner; done comes at the last one. A new way takes the place of the old one.
function Party:March(way, done)
  if not self.way then
    self:DrawUp(COLUMN)
    self.dust = EffectMgr:AddEffect(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common, 'dust')
    self.dust:mountEffectTran(self.men:getObjTran(), true, true, Vector3(0, 0.6, 0))
    self.dust:SetEffectVisible(self.isShown)
    SoundManager.PlayAttached(self.men.gameObject, 'event:/Works/March')
  end
  Ground.Reserve(self.number, way[#way])
  self.way, self.corner, self.done, self.isThere, self.rest = way, 0, done, true, LOOK
end

-- Ends the way where they are.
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

-- Before a corner a column turns so that the general, who leads it, stays on the way: he would ride on, maybe into water.
function Party:TurnIn()
  local corner, next = self.way[self.corner], self.way[self.corner + 1]
  if not next then
    return
  end
  local men, place = self:Men(), self:Place()
  local beyond = Vector3.Distance(place, men[#men]) + SPEED * LOOK - Vector3.Distance(place, corner)
  if beyond > 0 then
    self:Both('dirToPos', corner + (next - corner) * math.min(1, beyond / Vector3.Distance(corner, next)), true)
  end
end

-- Waits for those who cross the way, and finds another one round those who stand there.
function Party:LookAhead()
  local place = self:Place()
  local way = self.way[self.corner] - place
  local answer = Ground.Step(self.number, place, self:Cells(), place + way * math.min(1, AHEAD / math.max(way:Length(), 1)))
  self.rest = LOOK
  if answer == WAIT then
    self:Both 'stopMove'
    self:Settle()
    self.rest, self.isWaiting = PAUSE, true
  elseif answer == TURN or self.isWaiting then
    self.isWaiting = false
    local way = self:FindWay(self.way[#self.way])
    if way then
      self:March(way, self.done)
    else
      self.corner, self.isThere = self.corner - 1, true
    end
  else
    self:TurnIn()
  end
end

-- Armies that are out of view are not drawn, and a new one appears with its sign, when all its figures are there.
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

-- The next stretch begins a frame after the last one has ended: an order within the arrival would end with it.
function Party:Step(seconds)
  show(self)
  if self.flag then                             -- as a follower it would move only five times a second
    self.flag:setPos(self:Place() + FLAG_PLACE)
  end
  self.rest = self.rest - seconds
  if not self.isThere then
    if self.rest <= 0 and self.way then
      self:LookAhead()
    elseif self.rest <= 0 then
      self.rest = LOOK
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

-- Walks straight to a place.
function Party:Go(place, done)
  self.general:goToPosition(place, nil, nil)
  self.men:goToPosition(place, done, nil)
end

-- Draws up for a fight with those at a place.
function Party:Face(place)
  self:Halt()
  self:DrawUp(LINE)
  self:Both('dirToPos', place, true)
  self.banner:Lean(place.x > self:Place().x and -1 or 1)
end

-- Strikes, or shoots at a place.
function Party:Strike(place)
  if self.kind.shot then
    self.men:doAniWithMoveEffWithType('attack', self.kind.shot, place, 1, false, false)
  else
    self.men:playAttack()
  end
  self.general:playAttack()
end

-- The order playPrepareSkill would reach only one group of the men.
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
