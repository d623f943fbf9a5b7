-- An army as one sees it on the map: its men and the general before them, and a sign above if its kind has one.
local Banner = require 'GridScene/Banner'
local MapCities = require 'GridScene/MapCities'
local MarchLines = require 'GridScene/MarchLines'

local EffectMgr = GameEngine.EffectNS.EffectMgr.instance
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexPathFinder = GameEngine.SceneNS.HexPathFinder.instance
local SoundManager = GameEngine.SoundNS.SoundManager
local FORM_TYPE = GameEngine.CharaSLG.FORM_TYPE
local forces = GameEngine.CharaSLG.CharaSLGForceMgr.Instance

local Party = {}
Party.__index = Party

local GENERAL = 40001
local SCALE = 1.3                               -- people are a little larger than their houses want them
local SPEED = 3                                 -- world units a second, as fast as they march
local REACH, WIDE_REACH = 3.5, 5.5              -- world units from an army's middle to its outer men, and to riders or wagons
local LOOK = 2                                  -- world units between two looks at the ground
local FLAG_PLACE = Vector3(0, 0, -4)            -- from an army's middle, as its men face
local ROW = 3000                                -- what a row counts in the number of a cell

-- number is the client's for both the men and their general, look that of their colours.
function Party.New(number, kind, look, place, facing)
  local party = setmetatable({ number = number, kind = kind, look = look, isShown = true }, Party)
  party.men = forces:AddForce(number, kind.model, look, kind.template, false, true, false, true)
  party.general = forces:AddGeneral(number, GENERAL, look, kind.template, false, false, true)
  party.men:changeTexID(look)
  party:Both('SetScale', SCALE)
  party:Both('setMoveSpeed', SPEED)
  party:Both('setPos', place, facing)
  party.banner = kind.icon and Banner.New(party.men.gameObject, kind.icon, kind.height)
  return party
end

function Party:Both(order, ...)
  self.men[order](self.men, ...)
  self.general[order](self.general, ...)
end

function Party:Place()
  return self.men:getPos()
end

function Party:IsAt(place)
  local reach = self.kind.height and WIDE_REACH or REACH
  return Vector3.Distance(place, self:Place()) < reach or Vector3.Distance(place, self.general:getPos()) < REACH / 2
end

function Party:SetStrength(strength, isFight)
  self.men:setPercentDieFly(strength, isFight, 0.3, 1.2)
  self.banner:Write(strength)
end

-- Armies that are out of view are not drawn.
function Party:ShowIn(firstRow, firstColumn, endRow, endColumn)
  local place = self:Place()
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  local isShown = cell.x >= firstRow and cell.x < endRow and cell.y >= firstColumn and cell.y < endColumn
  if isShown ~= self.isShown then
    self.isShown = isShown
    self:Both('SetVisible', isShown)
  end
end

-- The client's number of the cell at a place.
local function cellAt(place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x * ROW + cell.y
end

local function isOpen(from, to)
  local steps = math.ceil(Vector3.Distance(from, to) / LOOK)
  for i = 1, steps - 1 do
    if not HexPathFinder:CanWalk(cellAt(from + (to - from) * (i / steps))) then
      return false
    end
  end
  return true
end

-- The same corners, and one beside each city that would stand in the way.
local function avoidCities(from, way)
  local corners = {}
  for _, place in ipairs(way) do
    local near, far = MapCities.Beside(from, place)
    if near then
      corners[#corners + 1] = HexPathFinder:CanWalk(cellAt(near)) and near or far
    end
    corners[#corners + 1], from = place, place
  end
  return corners
end

-- The corners of the way to a place, or nil. The way over cells zigzags, which nobody would walk on open ground.
function Party:FindWay(to)
  local from = self:Place()
  local start, goal = HexCoordinates.WorldToRC(from.x, from.z), HexCoordinates.WorldToRC(to.x, to.z)
  if start.x == goal.x and start.y == goal.y then
    return { to }
  end
  if not HexPathFinder:CanWalk(cellAt(to)) then
    return nil
  end
  local cells = HexPathFinder:SearchPath(GameEngine.SceneNS.PathType.March, start.x, start.y, goal.x, goal.y)
  if not cells or #cells == 0 then
    return nil
  end

  local way, corner, last = {}, from, from
  for i = 1, #cells - 1 do
    local place = i == #cells - 1 and to or HexCoordinates.RCIndexToWorld(cells[i])
    if not isOpen(corner, place) then
      way[#way + 1], corner = last, last
    end
    last = place
  end
  way[#way + 1] = last
  return avoidCities(from, way)
end

-- Flies a flag over them. paint gets its object and puts the picture on it.
function Party:Fly(paint)
  if not self.flag then
    self.flag = EffectMgr:AddEffectWithCallFunc(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common,
      'flag', 0, false, 0, 3, function(flag) paint(flag.SceneObject) end)
    self.flag:mountEffectTran(self.men:getObjTran(), true, true, FLAG_PLACE)
  end
end

-- Goes from corner to corner; done comes at the last one. A new way takes the place of the old one.
function Party:March(way, done)
  if not self.way then
    self:Both('changeFormType', FORM_TYPE.FORM_NORMAL)
    self.dust = EffectMgr:AddEffect(GameEngine.EffectNS.EFF_MGR_TYPE.Battle, GameEngine.EffectNS.EffectResType.Common, 'dust')
    self.dust:mountEffectTran(self.men:getObjTran(), true, true, Vector3(0, 0.6, 0))
    SoundManager.PlayAttached(self.men.gameObject, 'event:/Works/March')
  end
  self.way, self.corner, self.done, self.isThere = way, 0, done, true
end

-- Ends the way where they are.
function Party:Halt()
  if self.way then
    self.way, self.isThere = nil, false
    self:Both 'stopMove'
    EffectMgr:RemoveEffect(self.dust)
    SoundManager.StopAttached(self.men.gameObject)
    MarchLines.Clear(self.number)
  end
end

-- The next stretch begins a frame after the last one has ended: an order within the arrival would end with it.
function Party:Step()
  if not self.isThere then
    return
  end
  self.isThere = false
  self.corner = self.corner + 1
  local place = self.way[self.corner]
  if not place then
    self:Halt()
    self.done()
    return
  end
  MarchLines.Draw(self.number, self.look, self:Place(), self.way, self.corner)
  self.general:goToPosition(place, nil, nil)
  self.men:goToPosition(place, function() self.isThere = self.way ~= nil end, nil)
end

-- Draws up for a fight with those at a place.
function Party:Face(place)
  self:Halt()
  self:Both('changeFormType', FORM_TYPE.FORM_ATTACK)
  self:Both('dirToPos', place, true)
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

function Party:Cheer()
  self:Both 'playPrepareSkill'
end

function Party:Remove()
  self:Halt()
  self.banner:Remove()
  forces:RemoveForce(self.number)
  forces:RemoveGeneral(self.number)
end

return Party
