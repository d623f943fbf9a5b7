-- The lines on the ground that tell where an army marches: one from itself to the next corner of its way, and one for each stretch
-- after that, which waits for it.
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local lines = MarchPathLineHelper.instance

local MarchLines = {}

local COLORS = { [0] = 3, 2, 1 }                -- by the army's look: one's own blue, enemies' red, allies' green
local ROW = 3000                                -- what a row counts in the number of a cell
local STRETCHES = 1000                          -- numbers of an army's stretches; no army has them

local drawn = {}                                -- by army the last corner of its way

local function cellAt(place)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x * ROW + cell.y
end

-- corner is the next one in the list of the way.
function MarchLines.Draw(number, look, place, way, corner)
  MarchLines.Clear(number)
  lines:DrawOneSolidLine(cellAt(place), cellAt(way[corner]), number, COLORS[look])
  for i = corner + 1, #way do
    lines:DrawOneSolidLine(cellAt(way[i - 1]), cellAt(way[i]), STRETCHES * number + i, COLORS[look])
  end
  drawn[number] = #way
end

function MarchLines.Clear(number)
  if not drawn[number] then
    return
  end
  lines:DelSolidLine('line_' .. number)
  for i = 1, drawn[number] do
    lines:DelSolidLine('line_' .. STRETCHES * number + i)
  end
  drawn[number] = nil
end

return MarchLines
