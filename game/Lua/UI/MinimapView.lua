-- The minimap. A click shows that part of the map. The flag shows or hides the owners of the land.
local MapCities = require 'GridScene/MapCities'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local minimap = GameEngine.SceneNS.GridMinimapHelper.instance
local scene = GameEngine.SceneNS.GridScene.instance

local MinimapView = View.New { template = 'UI/Module/Map/Minimap.assetbundle' }

local REGIONS = 1                               -- the client's minimap type that shows regions
local SHOWN, HIDDEN = Color.White, Color(0.55, 0.55, 0.6)

local areLandsShown = true

-- The position of a cell on the minimap, relative to its center.
local function placeOf(row, column)
  local size = MinimapView:Find('Map').Rect.width
  return Vector2(column / scene.scene_grid_w - 0.5, row / scene.scene_grid_h - 0.5) * size
end

function MinimapView:OnLoad()
  minimap.data_show_type = REGIONS
  self.eye = UIManager.FindCamera()
  self:OnClick('Map', function()
    local pointer, map = Platform.Engine.Current.Input.PointerPosition, self:Find 'Map'
    local place = map:InverseTransformPoint(self.eye:ScreenToWorldPoint(Vector3(pointer.x, pointer.y, 1)))
    GridSceneMgr.LookAt((place.y / map.Rect.height + 0.5) * scene.scene_grid_h, (place.x / map.Rect.width + 0.5) * scene.scene_grid_w)
  end)
  self:OnFirstClick('Lands', function()
    areLandsShown = not areLandsShown
    scene:SetHexGridVisible(areLandsShown)
    scene:SetSightVisible(areLandsShown)
    self:Get('Lands', Platform.Image).Color = areLandsShown and SHOWN or HIDDEN
    UIManager.Hint(Texts(areLandsShown and 'map.lands.shown' or 'map.lands.hidden'))
  end)
end

function MinimapView:Place(width, height)
  self.rect.AnchoredPosition = Vector2(-14, (height > width and -66 or -10) - 190)
end

function MinimapView:Write()
  local picture = minimap:RefrashTexture()
  picture.Filter = Platform.TextureFilter.Point
  self:Get('Map', Platform.RawImage).Texture = picture
  self:Find('Map/Home').AnchoredPosition = placeOf(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
  MapCities.Write()
end

-- The frame around the visible area stays inside the minimap.
function MinimapView:Step()
  local place, map, view = placeOf(GridSceneMgr.Middle()), self:Find('Map').Rect, self:Find 'Map/View'
  local x, y = (map.width - view.Rect.width) / 2, (map.height - view.Rect.height) / 2
  view.AnchoredPosition = Vector2(math.max(-x, math.min(place.x, x)), math.max(-y, math.min(place.y, y)))
end

return MinimapView
