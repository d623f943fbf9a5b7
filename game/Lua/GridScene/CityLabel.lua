-- The name of a city on the map: text on a dark plate that faces the camera.
local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem

local CityLabel = {}
CityLabel.__index = CityLabel

local OTHER_TYPE, PLATE_SHAPE = 95, 2
local TEXT_COLOR = Color(1, 0.95, 0.82)
local LETTER_WIDTH, CHARACTER_WIDTH, PLATE_ENDS = 0.82, 1.65, 6  -- world units
local CORNER = Vector3(0.4, 0.95, 0)                        -- of the plate, in its own space: beyond it the plate fades out

local function attach(object, parent, position, layer)
  object.Layer = layer
  object.Transform:SetParent(parent, false)
  object.Transform.LocalPosition = position
end

-- Chinese characters are twice as wide as letters and take three bytes in UTF-8.
local function widthOf(text)
  local characters = select(2, text:gsub('[\228-\233][\128-\191][\128-\191]', ''))
  return (#text - 3 * characters) * LETTER_WIDTH + characters * CHARACTER_WIDTH + PLATE_ENDS
end

function CityLabel.New(parent, position, layer)
  local cityLabel = setmetatable({ text = '' }, CityLabel)
  cityLabel.node = Platform.SceneObject.New 'Name'
  attach(cityLabel.node, parent, position, layer)
  local textObject = Platform.SceneObject.New 'Letters'
  attach(textObject, cityLabel.node.Transform, Vector3(0, 0, -0.1), layer)
  cityLabel.label = textObject:AddComponent(Platform.WorldText)
  cityLabel.label.FontSize, cityLabel.label.Color = 13, TEXT_COLOR
  cityLabel.label.Anchor, cityLabel.label.Alignment = Platform.TextAlignment.MiddleCenter, Platform.HorizontalAlignment.Center

  cityLabel.plate = GridObjLoadItem.New(OTHER_TYPE, PLATE_SHAPE, 0, 0, false, function(copy)
    attach(copy, cityLabel.node.Transform, Vector3.Zero, layer)
    cityLabel.band = copy.Transform
    cityLabel:SetText(cityLabel.text)
  end, nil)
  cityLabel.plate:StartLoad()
  return cityLabel
end

function CityLabel:SetText(text)
  self.text, self.label.Content = text, text
  if self.band then
    self.band.LocalScale = Vector3(widthOf(text), 1, 1)
  end
end

function CityLabel:Face(tilt, scale)
  self.node.Transform.LocalEulerAngles = Vector3(tilt, 0, 0)
  self.node.Transform.LocalScale = Vector3(scale, scale, scale)
end

-- Whether the name covers a pixel of the camera's image.
function CityLabel:IsAt(pixel, camera)
  if not self.band then
    return false
  end
  local middle, corner = camera:WorldToScreenPoint(self.band.Position), camera:WorldToScreenPoint(self.band:TransformPoint(CORNER))
  return math.abs(pixel.x - middle.x) < corner.x - middle.x and math.abs(pixel.y - middle.y) < corner.y - middle.y
end

function CityLabel:Destroy()
  self.plate:Dispose()
  self.node:Destroy()
end

return CityLabel
