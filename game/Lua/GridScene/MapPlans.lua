-- The way that an army would take if the player sent it to the cell under his pointer: dots, and a ring round the target.
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local lines = MarchPathLineHelper.instance

local MapPlans = {}

local COLOR = Color(0.2, 0.5, 1)                -- seen on grass, leaves and snow
local RING_RADIUS, RING_WIDTH, RING_PIECES, LINE_QUEUE = 2, 0.35, 36, 3000

local legs = {}                                 -- a dotted line from corner to corner
local ring
local isShown = false

local function cellAt(place)
  return HexCoordinates.WorldToRC(place.x, place.z)
end

-- way holds the corners after the start; the last one is the target.
function MapPlans.Show(start, way)
  isShown = true
  local from = cellAt(start)
  for i, corner in ipairs(way) do
    local to = cellAt(corner)
    legs[i] = legs[i] or lines:CreateDotLine()
    legs[i]:GenLinePosition(from.x, from.y, to.x, to.y)
    legs[i]:SetColor(COLOR.r, COLOR.g, COLOR.b, 1)
    from = to
  end
  for i = #way + 1, #legs do
    legs[i]:SetLineEnable(false)
  end

  if not ring then
    ring = LineRenderHelper.CreateCircleRender(
      Platform.SceneObject.New 'Target', COLOR, Vector3.Zero, RING_RADIUS, RING_PIECES, LINE_QUEUE)
  end
  local line = ring:GetComponent(Platform.LineRenderer)
  line.StartWidth, line.EndWidth = RING_WIDTH, RING_WIDTH
  ring:SetActive(true)
  ring.Transform.Position = HexCoordinates.RCToWorld(from.x, from.y)
end

function MapPlans.Hide()
  if not isShown then
    return
  end
  isShown = false
  for _, leg in ipairs(legs) do
    leg:SetLineEnable(false)
  end
  ring:SetActive(false)
end

return MapPlans
