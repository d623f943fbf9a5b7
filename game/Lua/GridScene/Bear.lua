-- The bear king, who roams his meadow and fights armies that come near.
require 'GridScene/GridSceneLegionMgr'
local Nameplate = require 'GridScene/Nameplate'
local Occupancy = require 'GridScene/Occupancy'
local Paths = require 'GridScene/Paths'

local forces = GameEngine.CharaSLG.CharaSLGForceMgr.Instance
local scene = GameEngine.SceneNS.GridScene.instance

local Bear = {}
Bear.__index = Bear

local MODEL, HAMMER = 101, 1
local SCALE, SPEED = 1.7, 4
local WINTER, BROWN_VARIANT, WHITE_VARIANT = 3, 1, 2
local ENEMY, NAMEPLATE_HEIGHT = 1, 5
local REST_TIME, FIGHT_PAUSE = 6, 8             -- seconds between walks, and after a fight
local HIT_COLOR = Color(1, 0.35, 0.2)

-- Positions that he visits, relative to the center of his meadow.
local STOPS = { Vector3(0, 0, 0), Vector3(-8, 0, 5), Vector3(8, 0, 6), Vector3(12, 0, -2) }

-- The texture variant: his fur is white in winter.
local function textureVariant()
  return scene:GetSeason() == WINTER and WHITE_VARIANT or BROWN_VARIANT
end

function Bear.New(unitId, position)
  local bear = setmetatable({ unitId = unitId, home = position, stop = 1, untilWalk = REST_TIME }, Bear)
  bear.army = forces:AddBossForce(unitId, MODEL, textureVariant(), 0)
  bear.army:SetScale(SCALE)
  bear.army:EquipWeapon(HAMMER)
  bear.army:setMoveSpeed(SPEED)
  bear.army:setPos(position, Vector3(-0.4, 0, -1))
  bear.nameplate = Nameplate.New(bear.army.gameObject, 'helmet', ENEMY, NAMEPLATE_HEIGHT, 'Model/Boss/101/mo101.assetbundle')
  Occupancy.Occupy(unitId, position)
  return bear
end

function Bear:GetPosition()
  return self.army:getPos()
end

function Bear:DistanceTo(position)
  return Vector3.Distance(self:GetPosition(), position)
end

function Bear:SetStrength(strength, isFight)
  self.army:setPercent(strength, true)
  self.nameplate:SetValue(strength)
  if isFight then
    self.army:SetFlash(HIT_COLOR, 0.4, 0)
  end
end

-- Walks between free positions and plays an animation at each of them.
function Bear:Step(seconds)
  self.army:changeTexID(textureVariant())
  self.army:SetVisible(GridSceneLegionMgr.IsInView(self:GetPosition()))
  self.untilWalk = self.untilWalk - seconds
  if self.untilWalk > 0 or self.army:GetIsMoving() then
    return
  end
  self.untilWalk = REST_TIME
  self.stop = self.stop % #STOPS + 1
  local from, to = self:GetPosition(), self.home + STOPS[self.stop]
  if not Occupancy.CanStop(self.unitId, to) or not Paths.IsClear(self.unitId, from, to) then
    to = from
  end
  Occupancy.Occupy(self.unitId, to)
  self.army:goToPosition(to, function() self.army:playAni(self.stop % 2 == 0 and 'attack' or 'skill', 1, 1) end, nil)
end

-- Stops and turns to a position.
function Bear:Face(position)
  self.untilWalk = FIGHT_PAUSE
  self.army:stopMove()
  self.army:dirToPos(position, true)
  Occupancy.Occupy(self.unitId, self:GetPosition())
end

function Bear:Strike()
  self.untilWalk = FIGHT_PAUSE
  self.army:playAttack()
end

function Bear:Remove()
  Occupancy.Vacate(self.unitId)
  self.nameplate:Remove()
  forces:RemoveForce(self.unitId)
end

return Bear
