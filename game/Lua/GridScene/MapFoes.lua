-- Whom the player's armies fight: robbers beside the road, the bear king, and the guards before an enemy's gate.
local Armies = require 'Game/Armies'
local Bear = require 'GridScene/Bear'
local MapCities = require 'GridScene/MapCities'
local Party = require 'GridScene/Party'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapFoes = {}

local ENEMY = 1                                 -- the colour of the figures
local BURIAL = 2.5                              -- seconds for which a beaten foe lies there
local SPREAD = 15                               -- world units: no man stands farther from the middle of his own
local SOLDIERS = { icon = 'sword', template = 1, model = 10001 }

-- The client's number of each, his place beside the player's city, and how far he reaches to the front and to the sides.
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

local bodies = {}                               -- by name, who is there

local function raise(id)
  bodies[id] = BODIES[id].New(MapCities.FromHome(BODIES[id].place))
  bodies[id].id, bodies[id].rivals = id, 0
  bodies[id]:SetStrength(Armies.foes[id], false)
end

-- Shows those who aren't seen yet: all when the game begins, and who comes in place of a fallen one.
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

-- Who stands within some world units of a place. Armies in camp ask in each frame, so each man is looked at only close by.
function MapFoes.Near(place, reach)
  for _, foe in pairs(bodies) do
    local isClose = Armies.foes[foe.id] > 0 and Vector3.Distance(foe:Place(), place) < reach + SPREAD
    if isClose and foe:DistanceTo(place) < reach then
      return foe
    end
  end
end

-- Who has the sign under the pointer.
function MapFoes.Signed()
  for id, foe in pairs(bodies) do
    if Armies.foes[id] > 0 and foe.banner:IsPointed() then
      return id
    end
  end
end

-- Whether foes who have fallen come back within some world units of a place.
function MapFoes.ReturnTo(place, reach)
  for _, body in pairs(BODIES) do
    if Vector3.Distance(MapCities.FromHome(body.place), place) < reach then
      return true
    end
  end
  return false
end

-- The cell where somebody is, or will be again.
function MapFoes.At(id)
  local place = bodies[id] and bodies[id]:Place() or MapCities.FromHome(BODIES[id].place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

-- Draws up against those at a place, or goes on fighting others. Returns how far his outer men are on that side.
function MapFoes.Meet(foe, place)
  local way = place - foe:Place()
  way = way * (1 / math.max(way:Length(), 1))
  if foe.rivals == 0 then
    foe:Face(place)
    foe.front = way
  end
  foe.rivals = foe.rivals + 1
  return math.abs(Vector3.Dot(foe.front, way)) > 0.7 and BODIES[foe.id].depth or BODIES[foe.id].width
end

function MapFoes.Part(foe)
  foe.rivals = foe.rivals - 1
  if foe.rivals == 0 then
    foe.banner:Lean(0)
  end
end

-- He is beaten. Others may still be on their way up to him.
function MapFoes.Fall(foe)
  Thread.Start(function()
    Thread.Wait(BURIAL)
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
