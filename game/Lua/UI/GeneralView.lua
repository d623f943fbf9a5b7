-- The player's general, his skills, and the banner that the player paints for his armies.
local Cloth = require 'Game/Cloth'
local Quests = require 'Game/Quests'
local MapArmies = require 'GridScene/MapArmies'
local Texts = require 'Texts/Texts'
local QuestionView = require 'UI/QuestionView'
local Window = require 'UI/Window'

local GeneralView = Window.New {
  id = 'general', icon = 'horse',
  template = 'UI/Module/General/General.assetbundle', title = 'general.title',
}

local FIGURE = 'UI/Module/General/Hero.assetbundle'
local PICTURE_WIDTH, PICTURE_HEIGHT = 632, 296
local HEIGHT = 2.5                              -- of the general, in meters
local SKILLS = { 0.92, 0.8, 0.66, 0.74, 0.85, 0.97 }

-- Positions of the parts in wide and in tall windows, and their total size.
local WIDE = { width = 856, height = 440, Skills = { 314, 0 }, March = { 314, -278 }, Banner = { 658, 0 } }
local TALL = { width = 512, height = 894, Skills = { 91, -454 }, March = { 91, -732 }, Banner = { 314, 0 } }
local FRAME_SIZE = Vector2(44, 110)

local CLOTH_COLOR, PAINT_COLOR = Color(0.122, 0.247, 0.494), Color(0.949, 0.835, 0.541)

local LAST_PAINTING = Platform.Shader.PropertyId '_LastPainting'  -- the texture that cleared sheets start with

local cameras = UITextureCameraMgr.instance

-- Stores a small copy of the painting.
local function save(canvas)
  local width, height = canvas.Width, canvas.Height
  local copy = Platform.Texture2D.New(width, height)
  Platform.RenderTexture.Active = canvas
  copy:ReadPixels(Rect(0, 0, width, height))
  Platform.RenderTexture.Active = nil
  Cloth.Store(function(x, y)
    return (copy:GetPixelBilinear(x, y).g - CLOTH_COLOR.g) / (PAINT_COLOR.g - CLOTH_COLOR.g)
  end)
  copy:Destroy()
end

-- Shows the banner that was painted in an earlier run. The player can continue the painting.
local function restoreBanner()
  local width = Cloth.Width()
  local texture = Platform.Texture2D.New(width, 2 * width)
  for x = 0, width - 1 do
    for y = 0, 2 * width - 1 do
      texture:SetPixel(x, y, Color.Lerp(CLOTH_COLOR, PAINT_COLOR, Cloth.At(x, y)))
    end
  end
  texture:Apply()
  Platform.Shader.SetGlobalTexture(LAST_PAINTING, texture)
  MapArmies.SetFlag(function(flag)
    flag.Transform:GetChild(0):Find('Cloth').SceneObject:GetComponent(Platform.MeshRenderer).Material.MainTexture = texture
  end)
end

function GeneralView:OnLoad()
  Window.OnLoad(self)
  cameras:Init()
  self:Get('Skills/Chart', UIImage6EdgeHelper):SetEdges(unpack(SKILLS))
  local sheet = self:Get('Banner/Cloth/Sheet', UIDrawerTexture)
  local function updateFlags()
    MapArmies.SetFlag(function(flag) sheet:SetTextureToEffect(flag) end)
    save(self:Get('Banner/Cloth/Sheet', Platform.RawImage).Texture)
  end
  sheet.onEndDrag:AddListener(function()
    updateFlags()
    Quests.RecordDeed 'banner'
  end)
  self:OnClick('Banner/Clean', function()
    if Cloth.IsBare() then
      return
    end
    UIManager.Open(QuestionView, Texts 'general.clean.question', Texts 'general.clean', function()
      Platform.Shader.SetGlobalTexture(LAST_PAINTING, nil)
      sheet:CleanCanvas()
      updateFlags()
    end)
  end)
  if Cloth.IsPainted() then
    restoreBanner()
    sheet:CleanCanvas()
  end
end

function GeneralView:Layout(width, height)
  local plan = height > width and TALL or WIDE
  for _, part in ipairs { 'Skills', 'March', 'Banner' } do
    self:Find(part).AnchoredPosition = Vector2(unpack(plan[part]))
  end
  local space = self:MaxSize(width, height) - FRAME_SIZE
  local size = math.min(1, space.x / plan.width, space.y / plan.height)
  self.rect.LocalScale = Vector3(size, size, 1)
  self.frame:Find('Panel').SizeDelta = Vector2(plan.width, plan.height) * size + FRAME_SIZE
end

function GeneralView:Refresh()
  Window.Refresh(self)
  self:SetText('Model/Name', Texts 'general.name')
  self:SetText('March/Text', Texts 'general.oath')
  self:SetText('Banner/Title', Texts 'general.banner')
  self:SetText('Banner/Clean/Text', Texts 'general.clean')
  for i = 1, #SKILLS do
    self:SetText('Skills/Skill' .. i, ('%s\n%d'):format(Texts('general.skill' .. i), SKILLS[i] * 100))
  end
end

function GeneralView:OnOpen()
  Window.OnOpen(self)
  if not self.camera then
    self:ShowGeneral()
  end
end

-- Renders the general with the painted banner, using a separate camera. Dragging rotates him.
function GeneralView:ShowGeneral()
  self.camera = cameras:getUITextureCamera('general', PICTURE_WIDTH, PICTURE_HEIGHT)
  self.camera:setTexture(self:Get('March/Picture', Platform.RawImage), false)
  local spin = self:Get('March/Picture', USpinModel)
  spin.Enabled = false  -- without the general, it would rotate the picture
  self.figure = GameEngine.ResNS.LoadGoItem.New(FIGURE, function(copy)
    UGUITools.SetLayer(copy, Platform.Layers.IndexOf 'Model')
    self:Get('Banner/Cloth/Sheet', UIDrawerTexture):SetTextureToEffect(copy.Transform:Find('Banner').SceneObject)
    self.camera:AttachObject(copy, HEIGHT)
    self.camera:SetCameraPosition(0, HEIGHT * 0.6, -HEIGHT * 3.4)
    copy.Transform.LocalEulerAngles = Vector3(0, 105, 0)
    spin.target, spin.Enabled = copy.Transform, true
  end, nil)
  self.figure:StartLoad(false)
end

-- Once the window is hidden, the camera and the general are released.
function GeneralView:OnClose(done)
  Window.OnClose(self, function()
    self.figure:Dispose()
    cameras:destroyCamera(self.camera)
    self.camera = nil
    done()
  end)
end

return GeneralView
