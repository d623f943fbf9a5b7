-- Tracks which cells of the world map are in view. The engine reports them.
local CityVisit = require 'GridScene/CityVisit'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

GridSceneLegionMgr = {}

local firstRow, firstColumn, endRow, endColumn = 0, 0, 0, 0

-- Called with the first row and column in view, and the end row and column, which are exclusive.
function GridSceneLegionMgr.UpdateRenderView(...)
  firstRow, firstColumn, endRow, endColumn = ...
end

-- Whether to show an army at a position. During a city visit it would look like a giant.
function GridSceneLegionMgr.IsInView(position)
  if CityVisit.IsActive() or GridSceneMgr.IsHidden() then
    return false
  end
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return cell.x >= firstRow and cell.x < endRow and cell.y >= firstColumn and cell.y < endColumn
end
