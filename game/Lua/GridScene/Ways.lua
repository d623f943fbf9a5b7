-- The ways of armies: straight on over open ground, around cities and other armies, and in line over bridges.
local Ground = require 'GridScene/Ground'
local MapCities = require 'GridScene/MapCities'
local json = require 'cjson'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexPathFinder = GameEngine.SceneNS.HexPathFinder.instance
local ATTACK = GameEngine.SceneNS.PathType.Attack

local Ways = {}

local BRIDGES = 'Data/GridScene/GridSceneParamData_Bridges.assetbundle'
local LOOK, SIDE = 1, 0.8                       -- world units between two looks at the ground, and from there to both sides
local NEAR = 2.5                                -- whoever comes so near to the middle of a bridge crosses it
local NOBODY = 0                                -- has no army in his way
local RUN_UP = 8                                -- before a bridge: there a column turns in line with it
local SHORE, OFF = 6, 4                         -- a corner with a shore so near to it moves up to so far away from there

local bridges = {}

-- Whether nothing is in the way of an army from one place straight to another.
function Ways.IsOpen(number, from, to)
  local way = to - from
  local steps = math.ceil(way:Length() / LOOK)
  local side = Vector3(-way.z, 0, way.x) * (SIDE / math.max(way:Length(), SIDE))
  for i = 1, steps - 1 do
    side = side * -1
    if not Ground.IsOpen(number, from + way * (i / steps) + side) then
      return false
    end
  end
  return true
end

-- The place before a bridge where a column turns: as far off as the land allows.
local function before(bridge, along)
  for run = RUN_UP, 1, -1 do
    if Ways.IsOpen(NOBODY, bridge, bridge + along * run) then
      return bridge + along * run
    end
  end
  return bridge
end

-- Learns where the map has bridges: a list of their ends, in X and Z.
function Ways.Learn(text)
  bridges = {}
  for _, ends in ipairs(json.decode(text)) do
    local from, to = Vector3(ends[1], 0, ends[2]), Vector3(ends[3], 0, ends[4])
    local along, middle = (to - from) * (1 / Vector3.Distance(from, to)), (from + to) * 0.5
    from, to = before(from, along * -1), before(to, along)
    local reach = math.max(Vector3.Distance(from, middle), Vector3.Distance(to, middle))
    bridges[#bridges + 1] = { from = from, to = to, middle = middle, reach = reach }
  end
end

-- Calls back once all bridges are known. Only the game's own map has a list of them.
function Ways.Open(done)
  if MapCities.MAP ~= 0 then
    return done()
  end
  GameEngine.ResNS.ResManager.Instance:LoadResString(BRIDGES, function(text)
    Ways.Learn(text)
    done()
  end)
end

-- Whether a place lies on the line between both ends.
local function isOn(bridge, place)
  return Vector3.Distance(place, bridge.from) + Vector3.Distance(place, bridge.to) < Vector3.Distance(bridge.from, bridge.to) + 0.3
end

-- The end of a bridge to which somebody comes first, and the other one.
local function endsFrom(bridge, place)
  if Vector3.Distance(place, bridge.from) < Vector3.Distance(place, bridge.to) then
    return bridge.from, bridge.to
  end
  return bridge.to, bridge.from
end

local function bridgeAt(place)
  for _, bridge in ipairs(bridges) do
    if Vector3.Distance(bridge.middle, place) < NEAR then
      return bridge
    end
  end
end

-- A corner between two others, away from the shore as far as the land allows: men swing out there.
local function offShore(number, from, corner, to)
  local away = Vector3(0, 0, 0)
  for angle = 0, 315, 45 do
    local side = Vector3(math.cos(math.rad(angle)), 0, math.sin(math.rad(angle)))
    if not Ground.IsOpen(NOBODY, corner + side * SHORE) then
      away = away - side
    end
  end
  for off = OFF, 1, -1 do
    local place = corner + away * (off / math.max(away:Length(), 1))
    if Ways.IsOpen(number, from, place) and Ways.IsOpen(number, place, to) then
      return place
    end
  end
  return corner
end

-- Adds the corners on the way over places to the last one. The way over cells zigzags, which nobody would walk on open ground.
local function straighten(number, way, from, places)
  local first, previous, last = #way + 1, from, from
  for _, place in ipairs(places) do
    if not Ways.IsOpen(number, from, place) then
      way[#way + 1], from = last, last
    end
    last = place
  end
  way[#way + 1] = last
  for i = first, #way - 1 do
    way[i] = offShore(number, previous, way[i], way[i + 1])
    previous = way[i]
  end
end

-- The corners on the way over cells, which stand in the list from the goal on, and at both ends of each bridge.
local function follow(number, from, cells, to)
  local way, places, bridge = {}, {}, nil
  for i = #cells - 2, 1, -1 do
    local place = HexCoordinates.RCIndexToWorld(cells[i])
    if not bridge or Vector3.Distance(place, bridge.middle) > bridge.reach then
      bridge = bridgeAt(place)
      if bridge then
        while #places > 0 and Vector3.Distance(places[#places], bridge.middle) < bridge.reach do
          places[#places] = nil
        end
        local first, second = endsFrom(bridge, places[#places] or from)
        if not isOn(bridge, from) then
          places[#places + 1] = first
          straighten(number, way, from, places)
        end
        way[#way + 1], from, places = second, second, {}
      else
        places[#places + 1] = place
      end
    end
  end
  places[#places + 1] = to
  straighten(number, way, from, places)
  return way
end

-- The corners of an army's way from one place to another; nil when there is none.
function Ways.Find(number, from, to)
  local start, goal = HexCoordinates.WorldToRC(from.x, from.z), HexCoordinates.WorldToRC(to.x, to.z)
  if start.x == goal.x and start.y == goal.y then
    return { to }
  end
  -- Backwards: from an island the search soon ends, but from here it would go through the whole land. Attacks go through those who
  -- stand where the search ends, so that an army gets away from others on its own place.
  local cells = HexPathFinder:SearchPath_ACO(ATTACK, number, goal.x, goal.y, start.x, start.y, true)
  return cells and follow(number, from, cells, to)
end

return Ways
