-- The bear king, who roams his meadow and fights armies that come near.
require 'GridScene/GridSceneLegionMgr'
local Banner = require 'GridScene/Banner'
local Ground = require 'GridScene/Ground'
local Ways = require 'GridScene/Ways'

local forces = GameEngine.CharaSLG.CharaSLGForceMgr.Instance
local scene = GameEngine.SceneNS.GridScene.instance

local Bear = {}
Bear.__index = Bear

local MODEL, HAMMER = 101, 1
local SIZE, SPEED = 1.7, 4
local WINTER, OWN_LOOK, WINTER_LOOK = 3, 1, 2
local ENEMY, SIGN_HEIGHT = 1, 8
local REST, ANGER = 6, 8                        -- seconds between walks, and after a fight
local HIT_COLOR = Color(1, 0.35, 0.2)

-- Positions that he visits, relative to the center of his meadow.
local STOPS = { Vector3(0, 0, 0), Vector3(-8, 0, 5), Vector3(8, 0, 6), Vector3(12, 0, -2) }

-- The texture variant: his fur is white in winter.
local function look()
  return scene:GetSeason() == WINTER and WINTER_LOOK or OWN_LOOK
end

function Bear.New(number, place)
  local bear = setmetatable({ number = number, home = place, stop = 1, rest = REST }, Bear)
  bear.army = forces:AddBossForce(number, MODEL, look(), 0)
  bear.army:SetScale(SIZE)
  bear.army:EquipWeapon(HAMMER)
  bear.army:setMoveSpeed(SPEED)
  bear.army:setPos(place, Vector3(-0.4, 0, -1))
  bear.banner = Banner.New(bear.army.gameObject, 'helmet', ENEMY, SIGN_HEIGHT, 'Model/Boss/101/mo101.assetbundle')
  Ground.Enter(number, place)
  return bear
end

function Bear:Place()
  return self.army:getPos()
end

function Bear:DistanceTo(place)
  return Vector3.Distance(self:Place(), place)
end

function Bear:SetStrength(strength, isFight)
  self.army:setPercent(strength, true)
  self.banner:Write(strength)
  if isFight then
    self.army:SetFlash(HIT_COLOR, 0.4, 0)
  end
end

-- Walks between free positions and plays an animation at each of them.
function Bear:Step(seconds)
  self.army:changeTexID(look())
  self.army:SetVisible(GridSceneLegionMgr.IsInView(self:Place()))
  self.rest = self.rest - seconds
  if self.rest > 0 or self.army:GetIsMoving() then
    return
  end
  self.rest = REST
  self.stop = self.stop % #STOPS + 1
  local from, to = self:Place(), self.home + STOPS[self.stop]
  if not Ground.HasRoom(self.number, to) or not Ways.IsOpen(self.number, from, to) then
    to = from
  end
  Ground.Enter(self.number, to)
  self.army:goToPosition(to, function() self.army:playAni(self.stop % 2 == 0 and 'attack' or 'skill', 1, 1) end, nil)
end

-- Stops and turns to a position.
function Bear:Face(place)
  self.rest = ANGER
  self.army:stopMove()
  self.army:dirToPos(place, true)
  Ground.Enter(self.number, self:Place())
end

function Bear:Strike()
  self.rest = ANGER
  self.army:playAttack()
end

function Bear:Remove()
  Ground.Leave(self.number)
  self.banner:Remove()
  forces:RemoveForce(self.number)
end

return Bear
