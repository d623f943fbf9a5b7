-- Enemies of the player's armies: robbers at the road, the bear king, and the guards at an enemy's gate.
local Armies = require 'Game/Armies'
local Bear = require 'GridScene/Bear'
local MapCities = require 'GridScene/MapCities'
local Party = require 'GridScene/Party'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapFoes = {}

local ENEMY = 1                                 -- team color
local REMOVAL_DELAY = 2.5                       -- seconds until a defeated enemy disappears
local MAX_RADIUS = 15                           -- world units: maximum distance of soldiers from the center of their army
local SOLDIERS = { icon = 'sword', template = 1, model = 10001 }

-- For each enemy the position relative to the player's city, and how far the formation extends to the front and to the sides.
local BODIES = {
  robbers = {
    place = Vector3(51, 0, -15), depth = 0.9, width = 6.5,
    New = function(place) return Party.New(90, SOLDIERS, ENEMY, place, Vector3(-1, 0, 0)) end,
  },
  guards = {
    place = Vector3(523, 0, 129), depth = 0.9, width = 6.5,
    New = function(place) return Party.New(92, SOLDIERS, ENEMY, place, Vector3(-1, 0, -1)) end,
  },
  king = { place = Vector3(-8, 0, 54), depth = 2.6, width = 2.6, New = function(place) return Bear.New(91, place) end },
}

local bodies = {}                               -- the enemies on the map, by id

local function raise(id)
  bodies[id] = BODIES[id].New(MapCities.FromHome(BODIES[id].place))
  bodies[id].id, bodies[id].rivals = id, 0
  bodies[id]:SetStrength(Armies.foes[id], false)
end

-- Creates the missing enemies: all of them at the start, later those that respawn.
function MapFoes.Gather()
  for id in pairs(BODIES) do
    if not bodies[id] and Armies.foes[id] > 0 then
      raise(id)
    end
  end
end

function MapFoes.Get(id)
  return bodies[id]
end

-- The enemy near a position. reach is the radius in world units. Armies in camp call this every frame, so single soldiers are only checked
-- nearby.
function MapFoes.Near(place, reach)
  for _, foe in pairs(bodies) do
    local isClose = Armies.foes[foe.id] > 0 and Vector3.Distance(foe:Place(), place) < reach + MAX_RADIUS
    if isClose and foe:DistanceTo(place) < reach then
      return foe
    end
  end
end

-- The id of the enemy whose nameplate is under the pointer.
function MapFoes.Signed()
  for id, foe in pairs(bodies) do
    if Armies.foes[id] > 0 and foe.banner:IsPointed() then
      return id
    end
  end
end

-- Whether any enemies respawn near a position. reach is the radius in world units.
function MapFoes.ReturnTo(place, reach)
  for _, body in pairs(BODIES) do
    if Vector3.Distance(MapCities.FromHome(body.place), place) < reach then
      return true
    end
  end
  return false
end

-- The row and column of the cell where an enemy is or will respawn.
function MapFoes.At(id)
  local place = bodies[id] and bodies[id]:Place() or MapCities.FromHome(BODIES[id].place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

-- Adds an attacker. The enemy only turns to the first one. Returns how far the enemy's formation extends towards the attacker.
function MapFoes.Meet(foe, place)
  local direction = place - foe:Place()
  direction = direction * (1 / math.max(direction:Length(), 1))
  if foe.rivals == 0 then
    foe:Face(place)
    foe.front = direction
  end
  foe.rivals = foe.rivals + 1
  return math.abs(Vector3.Dot(foe.front, direction)) > 0.7 and BODIES[foe.id].depth or BODIES[foe.id].width
end

function MapFoes.Part(foe)
  foe.rivals = foe.rivals - 1
  if foe.rivals == 0 then
    foe.banner:Lean(0)
  end
end

-- Removes a defeated enemy, but only after all armies have stopped fighting it.
function MapFoes.Fall(foe)
  Thread.Start(function()
    Thread.Wait(REMOVAL_DELAY)
    while foe.rivals > 0 do
      Thread.WaitFrames()
    end
    foe:Remove()
    bodies[foe.id] = nil
  end)
end

function MapFoes.Step(seconds)
  MapFoes.Gather()
  for _, foe in pairs(bodies) do
    if Armies.foes[foe.id] > 0 then
      foe:Step(seconds)
    end
  end
end

return MapFoes
