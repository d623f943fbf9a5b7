-- Paths of armies: straight over open ground, around cities and other armies, and lined up with bridges.
local Try = require 'Game/Try'
local MapCities = require 'GridScene/MapCities'
local Occupancy = require 'GridScene/Occupancy'
local json = require 'cjson'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local HexPathFinder = GameEngine.SceneNS.HexPathFinder.instance
local ATTACK = GameEngine.SceneNS.PathType.Attack

local Paths = {}

local BRIDGES = 'Data/GridScene/GridSceneParamData_Bridges.assetbundle'
local SAMPLE_DISTANCE, SAMPLE_OFFSET = 1, 0.8   -- world units between two samples of a line, and from the line to both sides
local BRIDGE_RADIUS = 2.5                       -- a path that comes this close to the center of a bridge crosses it
local RUN_UP = 8                                -- distance from a bridge at which a column lines up with it
local SHORE_DISTANCE, MAX_SHIFT = 6, 4          -- distance that waypoints keep from the shore, and how far they may move for it

local bridges = {}

-- Whether an army can walk straight from one position to another.
function Paths.IsClear(unitId, from, to)
  local offset = to - from
  local steps = math.ceil(offset:Length() / SAMPLE_DISTANCE)
  local side = Vector3(-offset.z, 0, offset.x) * (SAMPLE_OFFSET / math.max(offset:Length(), SAMPLE_OFFSET))
  for i = 1, steps - 1 do
    side = side * -1
    if not Occupancy.IsWalkable(unitId, from + offset * (i / steps) + side) then
      return false
    end
  end
  return true
end

-- The position where a column lines up with the end of a bridge, as far from it as the land allows.
local function findApproach(bridge, along)
  for run = RUN_UP, 1, -1 do
    if Paths.IsClear(Occupancy.NOBODY, bridge, bridge + along * run) then
      return bridge + along * run
    end
  end
  return bridge
end

-- Loads the bridges from a JSON list of their ends: [x1, z1, x2, z2].
function Paths.ReadBridges(text)
  bridges = {}
  for _, ends in ipairs(json.decode(text)) do
    local from, to = Vector3(ends[1], 0, ends[2]), Vector3(ends[3], 0, ends[4])
    local along, center = (to - from) * (1 / Vector3.Distance(from, to)), (from + to) * 0.5
    from, to = findApproach(from, along * -1), findApproach(to, along)
    local radius = math.max(Vector3.Distance(from, center), Vector3.Distance(to, center))
    bridges[#bridges + 1] = { from = from, to = to, center = center, radius = radius }
  end
end

-- Calls done() once the bridges are loaded. Only map 0 has a list of them.
function Paths.Load(done)
  if MapCities.MAP ~= 0 then
    return done()
  end
  GameEngine.ResNS.ResManager.Instance:LoadResString(BRIDGES, function(text)
    Try(Paths.ReadBridges, text)                -- if it fails, armies don't line up with bridges
    done()
  end)
end

-- Whether a position is on the line between the ends of a bridge.
local function isOn(bridge, position)
  return Vector3.Distance(position, bridge.from) + Vector3.Distance(position, bridge.to) < Vector3.Distance(bridge.from, bridge.to) + 0.3
end

-- The two ends of a bridge, the one nearer to a position first.
local function endsFrom(bridge, position)
  if Vector3.Distance(position, bridge.from) < Vector3.Distance(position, bridge.to) then
    return bridge.from, bridge.to
  end
  return bridge.to, bridge.from
end

local function bridgeAt(position)
  for _, bridge in ipairs(bridges) do
    if Vector3.Distance(bridge.center, position) < BRIDGE_RADIUS then
      return bridge
    end
  end
end

-- Moves a waypoint away from the shore as far as the land allows, since soldiers swing out there.
local function offShore(unitId, from, waypoint, to)
  local away = Vector3(0, 0, 0)
  for angle = 0, 315, 45 do
    local side = Vector3(math.cos(math.rad(angle)), 0, math.sin(math.rad(angle)))
    if not Occupancy.IsWalkable(Occupancy.NOBODY, waypoint + side * SHORE_DISTANCE) then
      away = away - side
    end
  end
  for shift = MAX_SHIFT, 1, -1 do
    local position = waypoint + away * (shift / math.max(away:Length(), 1))
    if Paths.IsClear(unitId, from, position) and Paths.IsClear(unitId, position, to) then
      return position
    end
  end
  return waypoint
end

-- Appends a path along a list of positions, but only with the waypoints where it has to turn. From cell to cell it would zigzag.
local function straighten(unitId, path, from, positions)
  local first, previous, last = #path + 1, from, from
  for _, position in ipairs(positions) do
    if not Paths.IsClear(unitId, from, position) then
      path[#path + 1], from = last, last
    end
    last = position
  end
  path[#path + 1] = last
  for i = first, #path - 1 do
    path[i] = offShore(unitId, previous, path[i], path[i + 1])
    previous = path[i]
  end
end

-- Converts a list of cells, goal first, to waypoints. They include both ends of each bridge.
local function follow(unitId, from, cells, to)
  local path, positions, bridge = {}, {}, nil
  for i = #cells - 2, 1, -1 do
    local position = HexCoordinates.RCIndexToWorld(cells[i])
    if not bridge or Vector3.Distance(position, bridge.center) > bridge.radius then
      bridge = bridgeAt(position)
      if bridge then
        while #positions > 0 and Vector3.Distance(positions[#positions], bridge.center) < bridge.radius do
          positions[#positions] = nil
        end
        local first, second = endsFrom(bridge, positions[#positions] or from)
        if not isOn(bridge, from) then
          positions[#positions + 1] = first
          straighten(unitId, path, from, positions)
        end
        path[#path + 1], from, positions = second, second, {}
      else
        positions[#positions + 1] = position
      end
    end
  end
  positions[#positions + 1] = to
  straighten(unitId, path, from, positions)
  return path
end

-- The waypoints of an army from one position to another, or nil if there is no path.
function Paths.Find(unitId, from, to)
  local start, goal = HexCoordinates.WorldToRC(from.x, from.z), HexCoordinates.WorldToRC(to.x, to.z)
  if start.x == goal.x and start.y == goal.y then
    return { to }
  end
  -- Search backwards: if the goal is on an island, the search soon ends, while from here it would cover the whole land. Attack paths ignore
  -- units around their end, here the start so that an army can leave a position that it shares with others.
  local cells = HexPathFinder:SearchPath_ACO(ATTACK, unitId, goal.x, goal.y, start.x, start.y, true)
  return cells and follow(unitId, from, cells, to)
end

return Paths
