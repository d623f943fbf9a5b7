-- The client tells which cells of the world map are in view.
local MapArmies = require 'GridScene/MapArmies'

GridSceneLegionMgr = {}

function GridSceneLegionMgr.UpdateRenderView(startRow, startColumn, endRow, endColumn)
  MapArmies.Look(startRow, startColumn, endRow, endColumn)
end
