-- Previews the path of an army to the cell under the pointer, with dotted lines and a ring around the target.
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local lines = MarchPathLineHelper.instance

local PathPreview = {}

local COLOR = Color(0.2, 0.5, 1)                -- visible on grass, leaves and snow
local RING_RADIUS, RING_WIDTH, RING_SEGMENTS, LINE_QUEUE = 2, 0.35, 36, 3000

local segments = {}                             -- one dotted line per path segment
local ring
local isShown = false

local function cellAt(position)
  return HexCoordinates.WorldToRC(position.x, position.z)
end

-- path holds the waypoints after the start; the last one is the target.
function PathPreview.Show(start, path)
  isShown = true
  local from = cellAt(start)
  for i, waypoint in ipairs(path) do
    local to = cellAt(waypoint)
    segments[i] = segments[i] or lines:CreateDotLine()
    segments[i]:GenLinePosition(from.x, from.y, to.x, to.y)
    segments[i]:SetColor(COLOR.r, COLOR.g, COLOR.b, 1)
    from = to
  end
  for i = #path + 1, #segments do
    segments[i]:SetLineEnable(false)
  end

  if not ring then
    ring = LineRenderHelper.CreateCircleRender(
      Platform.SceneObject.New 'Target', COLOR, Vector3.Zero, RING_RADIUS, RING_SEGMENTS, LINE_QUEUE)
  end
  local line = ring:GetComponent(Platform.LineRenderer)
  line.StartWidth, line.EndWidth = RING_WIDTH, RING_WIDTH
  ring:SetActive(true)
  ring.Transform.Position = HexCoordinates.RCToWorld(from.x, from.y)
end

function PathPreview.Hide()
  if not isShown then
    return
  end
  isShown = false
  for _, segment in ipairs(segments) do
    segment:SetLineEnable(false)
  end
  ring:SetActive(false)
end

return PathPreview
