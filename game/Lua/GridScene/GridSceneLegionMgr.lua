-- The client tells which cells of the world map are in view.
local CityVisit = require 'GridScene/CityVisit'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

GridSceneLegionMgr = {}

local firstRow, firstColumn, endRow, endColumn = 0, 0, 0, 0

-- The ends are not in view any more.
function GridSceneLegionMgr.UpdateRenderView(...)
  firstRow, firstColumn, endRow, endColumn = ...
end

-- Whether armies at a place are shown. In a city that is seen from near they would be giants.
function GridSceneLegionMgr.IsInView(place)
  if CityVisit.IsGoingOn() or GridSceneMgr.IsAway() then
    return false
  end
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x >= firstRow and cell.x < endRow and cell.y >= firstColumn and cell.y < endColumn
end
