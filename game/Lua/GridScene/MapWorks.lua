-- The places where goods are won: farms, sawmills, quarries and mines. The client tells those of a block once and keeps
-- telling when the block comes and goes.
local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapWorks = {}

local RESOURCE_TYPE = 2
local MAP_LAYER = Platform.Layers.IndexOf 'MapObject'

local scene = GameEngine.SceneNS.GridScene.instance
local points = {}                               -- known ones, by the key of their block
local shown = {}                                -- the loads of blocks in view

local function keyOf(row, column)
  return row * 1000 + column
end

local function show(key)
  local loads = {}
  for i, point in ipairs(points[key]) do
    loads[i] = GridObjLoadItem.New(RESOURCE_TYPE, point.kind, point.level, scene:GetSeason(), false, function(copy)
      copy.Layer = MAP_LAYER
      copy.Transform:SetParent(scene:GetTerrainRoot().Transform, false)
      copy.Transform.LocalPosition = point.place
    end, nil)
    loads[i]:StartLoad()
  end
  shown[key] = loads
end

-- The list has an entry for each cell: its index, the kind of goods from 1 on, and the level.
function MapWorks.Learn(row, column, list)
  local key = keyOf(row, column)
  if points[key] then
    return
  end

  local found = {}
  for i = 0, #list - 1 do
    local point = list[i]
    if point.z > 0 then
      found[#found + 1] = { place = HexCoordinates.RCIndexToWorld(point.x), kind = point.y, level = point.z }
    end
  end
  points[key] = found
  show(key)
end

function MapWorks.Add(row, column)
  local key = keyOf(row, column)
  if points[key] then
    show(key)
  end
end

function MapWorks.Remove(row, column)
  local key = keyOf(row, column)
  for _, load in ipairs(shown[key] or {}) do
    load:Dispose()
  end
  shown[key] = nil
end

return MapWorks
