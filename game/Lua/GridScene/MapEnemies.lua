-- Enemies of the player's armies: robbers at the road, the bear king, and the guards at an enemy's gate.
local Armies = require 'Game/Armies'
local Try = require 'Game/Try'
local Bear = require 'GridScene/Bear'
local MapCities = require 'GridScene/MapCities'
local Party = require 'GridScene/Party'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapEnemies = {}

local ENEMY = 1                                 -- team color
local REMOVAL_DELAY = 2.5                       -- seconds until a defeated enemy disappears
local MAX_RADIUS = 15                           -- world units: maximum distance of soldiers from the center of their army
local SOLDIERS = { icon = 'sword', template = 1, model = 10001 }

-- For each enemy the position relative to the player's city, and how far the formation extends to the front and to the sides.
local SPAWNS = {
  robbers = {
    position = Vector3(51, 0, -15), depth = 0.9, width = 6.5,
    New = function(position) return Party.New(90, SOLDIERS, ENEMY, position, Vector3(-1, 0, 0)) end,
  },
  guards = {
    position = Vector3(523, 0, 129), depth = 0.9, width = 6.5,
    New = function(position) return Party.New(92, SOLDIERS, ENEMY, position, Vector3(-1, 0, -1)) end,
  },
  king = { position = Vector3(-8, 0, 54), depth = 2.6, width = 2.6, New = function(position) return Bear.New(91, position) end },
}

local enemies = {}                              -- the enemies on the map, by id
local failed = {}                               -- enemies that couldn't be created, by id

local function create(id)
  enemies[id] = SPAWNS[id].New(MapCities.FromHome(SPAWNS[id].position))
  enemies[id].id, enemies[id].attackers = id, 0
  enemies[id]:SetStrength(Armies.enemies[id], false)
end

-- Creates the missing enemies: all of them at the start, later those that respawn.
function MapEnemies.SpawnMissing()
  for id in pairs(SPAWNS) do
    if not enemies[id] and Armies.enemies[id] > 0 and not failed[id] then
      failed[id] = not Try(create, id)          -- otherwise an error would repeat in every frame
    end
  end
end

function MapEnemies.Get(id)
  return enemies[id]
end

-- The enemy near a position. radius is in world units. Armies in camp call this every frame, so single soldiers are only checked nearby.
function MapEnemies.Near(position, radius)
  for _, enemy in pairs(enemies) do
    local isClose = Armies.enemies[enemy.id] > 0 and Vector3.Distance(enemy:GetPosition(), position) < radius + MAX_RADIUS
    if isClose and enemy:DistanceTo(position) < radius then
      return enemy
    end
  end
end

-- The id of the enemy whose nameplate is under the pointer.
function MapEnemies.Hovered()
  for id, enemy in pairs(enemies) do
    if Armies.enemies[id] > 0 and enemy.nameplate:IsHovered() then
      return id
    end
  end
end

-- Whether any enemies respawn near a position. radius is in world units.
function MapEnemies.RespawnNear(position, radius)
  for _, spawn in pairs(SPAWNS) do
    if Vector3.Distance(MapCities.FromHome(spawn.position), position) < radius then
      return true
    end
  end
  return false
end

-- The row and column of the cell where an enemy is or will respawn.
function MapEnemies.CellOf(id)
  local position = enemies[id] and enemies[id]:GetPosition() or MapCities.FromHome(SPAWNS[id].position)
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return cell.x, cell.y
end

-- Adds an attacker. The enemy only turns to the first one. Returns how far the enemy's formation extends towards the attacker.
function MapEnemies.AddAttacker(enemy, position)
  local direction = position - enemy:GetPosition()
  direction = direction * (1 / math.max(direction:Length(), 1))
  if enemy.attackers == 0 then
    enemy:Face(position)
    enemy.front = direction
  end
  enemy.attackers = enemy.attackers + 1
  return math.abs(Vector3.Dot(enemy.front, direction)) > 0.7 and SPAWNS[enemy.id].depth or SPAWNS[enemy.id].width
end

function MapEnemies.RemoveAttacker(enemy)
  enemy.attackers = enemy.attackers - 1
  if enemy.attackers == 0 then
    enemy.nameplate:Shift(0)
  end
end

-- Removes a defeated enemy, but only after all armies have stopped fighting it.
function MapEnemies.RemoveDefeated(enemy)
  Thread.Start(function()
    Thread.Wait(REMOVAL_DELAY)
    while enemy.attackers > 0 do
      Thread.WaitFrames()
    end
    enemy:Remove()
    enemies[enemy.id] = nil
  end)
end

function MapEnemies.Step(seconds)
  MapEnemies.SpawnMissing()
  for _, enemy in pairs(enemies) do
    if Armies.enemies[enemy.id] > 0 then
      enemy:Step(seconds)
    end
  end
end

return MapEnemies
