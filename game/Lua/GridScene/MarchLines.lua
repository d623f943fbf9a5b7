-- Lines on the ground along an army's path: one from the army to its next waypoint, and a fixed one for each later segment.
local Occupancy = require 'GridScene/Occupancy'

local lines = MarchPathLineHelper.instance

local MarchLines = {}

local COLORS = { [0] = 3, 2, 1 }                -- by team color: blue for the player, red for enemies, green for allies
local SEGMENTS = 1000                           -- later segments have the ids SEGMENTS * army id + waypoint, which no army uses

local drawn = {}                                -- number of waypoints by army id

-- Draws the lines of an army. waypoint is the index of its next waypoint in path.
function MarchLines.Draw(unitId, team, position, path, waypoint)
  MarchLines.Clear(unitId)
  lines:DrawOneSolidLine(Occupancy.CellAt(position), Occupancy.CellAt(path[waypoint]), unitId, COLORS[team])
  for i = waypoint + 1, #path do
    lines:DrawOneSolidLine(Occupancy.CellAt(path[i - 1]), Occupancy.CellAt(path[i]), SEGMENTS * unitId + i, COLORS[team])
  end
  drawn[unitId] = #path
end

function MarchLines.Clear(unitId)
  if not drawn[unitId] then
    return
  end
  lines:DelSolidLine('line_' .. unitId)
  for i = 1, drawn[unitId] do
    lines:DelSolidLine('line_' .. SEGMENTS * unitId + i)
  end
  drawn[unitId] = nil
end

return MarchLines
