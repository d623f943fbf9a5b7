-- The minimap. A click shows that part of the map. The flag shows or hides the owners of the land.
local MapCities = require 'GridScene/MapCities'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local minimap = GameEngine.SceneNS.GridMinimapHelper.instance
local scene = GameEngine.SceneNS.GridScene.instance

local MinimapView = View.New { template = 'UI/Module/Map/Minimap.assetbundle' }

local REGIONS = 1                               -- the engine's minimap type that shows regions
local SHOWN_COLOR, HIDDEN_COLOR = Color.White, Color(0.55, 0.55, 0.6)

local areLandsShown = true

-- The position of a cell on the minimap, relative to its center.
local function positionOf(row, column)
  local size = MinimapView:Find('Map').Rect.width
  return Vector2(column / scene.scene_grid_w - 0.5, row / scene.scene_grid_h - 0.5) * size
end

function MinimapView:OnLoad()
  minimap.data_show_type = REGIONS
  self.uiCamera = UIManager.FindCamera()
  self:OnClick('Map', function()
    local pointer, map = Platform.Engine.Current.Input.PointerPosition, self:Find 'Map'
    local position = map:InverseTransformPoint(self.uiCamera:ScreenToWorldPoint(Vector3(pointer.x, pointer.y, 1)))
    GridSceneMgr.LookAt((position.y / map.Rect.height + 0.5) * scene.scene_grid_h, (position.x / map.Rect.width + 0.5) * scene.scene_grid_w)
  end)
  self:OnFirstClick('Lands', function()
    areLandsShown = not areLandsShown
    scene:SetHexGridVisible(areLandsShown)
    scene:SetSightVisible(areLandsShown)
    self:Get('Lands', Platform.Image).Color = areLandsShown and SHOWN_COLOR or HIDDEN_COLOR
    UIManager.Hint(Texts(areLandsShown and 'map.lands.shown' or 'map.lands.hidden'))
  end)
end

function MinimapView:Layout(width, height)
  self.rect.AnchoredPosition = Vector2(-14, (height > width and -66 or -10) - 190)
end

function MinimapView:Refresh()
  local texture = minimap:RefrashTexture()
  texture.Filter = Platform.TextureFilter.Point
  self:Get('Map', Platform.RawImage).Texture = texture
  self:Find('Map/Home').AnchoredPosition = positionOf(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
  MapCities.RefreshNames()
end

-- The frame around the visible area stays inside the minimap.
function MinimapView:Step()
  local position, map, view = positionOf(GridSceneMgr.CenterCell()), self:Find('Map').Rect, self:Find 'Map/View'
  local x, y = (map.width - view.Rect.width) / 2, (map.height - view.Rect.height) / 2
  view.AnchoredPosition = Vector2(math.max(-x, math.min(position.x, x)), math.max(-y, math.min(position.y, y)))
end

return MinimapView
