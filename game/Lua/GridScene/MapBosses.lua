-- The bear king, who roams the meadows near home while they are in view. Taps hurt him; he falls, and comes back angrier.
local CharaSLGForceMgr = GameEngine.CharaSLG.CharaSLGForceMgr
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local MapCities = require 'GridScene/MapCities'
local Texts = require 'Texts/Texts'
local scene = GameEngine.SceneNS.GridScene.instance

local MapBosses = {}

local BLOCK = 10                                -- cells a side
local ARMY, MODEL, HAMMER = 9000001, 101, 1
local SIZE, SPEED = 1.7, 4
local WINTER, OWN_LOOK, WINTER_LOOK = 3, 1, 2
local TAP_REACH = 2                             -- cells
local HITS = 4                                  -- that he bears
local REST, GRAVE = 2.5, 8                      -- seconds between two ways, and until he rises
local PAIN = Color(1, 0.35, 0.2)

-- The cells between which he walks; he lives in the first one's block.
local WAY = {}
for i, step in ipairs { { 3, 5 }, { 4, 3 }, { 4, 7 }, { 3, 8 } } do
  WAY[i] = { MapCities.HOME_ROW + step[1], MapCities.HOME_COLUMN + step[2] }
end

local king                                      -- his army, and how often he was hit

local function placeOf(stop)
  return HexCoordinates.RCToWorld(WAY[stop][1], WAY[stop][2])
end

local function lookOf(season)
  return season == WINTER and WINTER_LOOK or OWN_LOOK
end

-- Walks from place to place, and shows now and then what he can do.
local function roam(me)
  local stop = 1
  while king == me do
    Thread.Wait(REST)
    if king == me and me.hits < HITS and not me.army:GetIsMoving() then
      stop = stop % #WAY + 1
      me.army:goToPosition(placeOf(stop), function()
        me.army:playAni(stop % 2 == 0 and 'attack' or 'skill', 1, 1)
      end, nil)
    end
  end
end

local function rise(me)
  Thread.Wait(GRAVE)
  if king == me then
    me.hits = 0
    me.army:setPercent(1, true)
    me.army:playAni('skill', 1, 1)
  end
end

-- Called when a block of cells comes into view.
function MapBosses.Add(row, column)
  if king or row ~= math.floor(WAY[1][1] / BLOCK) or column ~= math.floor(WAY[1][2] / BLOCK) then
    return
  end
  local army = CharaSLGForceMgr.Instance:AddBossForce(ARMY, MODEL, lookOf(scene:GetSeason()), 0)
  army:SetScale(SIZE)
  army:EquipWeapon(HAMMER)
  army:setMoveSpeed(SPEED)
  army:setPos(placeOf(1), Vector3(-0.4, 0, -1))
  king = { army = army, hits = 0 }
  Thread.Start(roam, king)
end

-- Called when a block of cells leaves the view.
function MapBosses.Remove(row, column)
  if king and row == math.floor(WAY[1][1] / BLOCK) and column == math.floor(WAY[1][2] / BLOCK) then
    king = nil
    CharaSLGForceMgr.Instance:RemoveForce(ARMY)
  end
end

-- He wears white in winter.
function MapBosses.SetSeason(season)
  if king then
    king.army:changeTexID(lookOf(season))
  end
end

function MapBosses.Hit(row, column)
  if not king or king.hits == HITS then
    return
  end
  local cell = HexCoordinates.WorldToRC(king.army:getPos().x, king.army:getPos().z)
  if HexCoordinates.HexDistance(row, column, cell.x, cell.y) > TAP_REACH then
    return
  end
  king.hits = king.hits + 1
  king.army:stopMove()
  king.army:SetFlash(PAIN, 0.4, 0)
  king.army:setPercent(1 - king.hits / HITS, true)
  if king.hits == HITS then
    UIManager.Hint(Texts 'map.king')
    Thread.Start(rise, king)
  else
    king.army:playAni('hit', 1, 1)
  end
end

return MapBosses
