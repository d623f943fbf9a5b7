-- The armies on the world map. The client tells which cells are in view.
GridSceneLegionMgr = {}

-- The ends are not in view any more. No army marches yet.
function GridSceneLegionMgr.UpdateRenderView(startRow, startColumn, endRow, endColumn)
end
