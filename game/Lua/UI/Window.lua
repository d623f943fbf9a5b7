-- Base class of views in a frame with a title. Besides the fields of a view, a window sets the text key of its title, and its maximum width
-- and height.
local Texts = require 'Texts/Texts'
local Sounds = require 'UI/Sounds'
local View = require 'UI/View'

local TOP_SPACE = 56                            -- keeps the resource bar visible
local MARGIN = 28

local Window = setmetatable({ isWindow = true, closesOnBack = true }, View)
Window.__index = Window

function Window.New(window)
  return setmetatable(View.New(window), Window)
end

function Window:OnLoad()
  -- Each frame has its own name, such as 'City', so that test drivers can find it.
  self.screen.SceneObject.Name = self.template:match '([^/]+)%.assetbundle$'
  self.frame = View.New { rect = self.screen, template = 'Window' }
  self.frame:OnClick('Panel/Close', function() UIManager.Close(self) end)
  self.frame:OnClick('Outside', function()
    -- A quick second click was meant for a button behind the window.
    if not self.isOpening then
      UIManager.Close(self)
    end
  end)
end

function Window:Refresh()
  self.frame:SetText('Panel/Ribbon/Text', Texts(self.title))
end

-- The maximum size of the frame if the screen has this width and height.
function Window:MaxSize(width, height)
  return Vector2(width - MARGIN, height - TOP_SPACE - MARGIN - 24)
end

function Window:Layout(width, height)
  assert(self.frame, self.template .. ': OnLoad must call Window.OnLoad(self)')
  assert(self.width and self.height, self.template .. ': the window has no width or height')
  local maxSize = self:MaxSize(width, height)
  self.frame:Find('Panel').SizeDelta = Vector2(math.min(self.width, maxSize.x), math.min(self.height, maxSize.y))
end

-- The mask blurs the game behind the window.
function Window:OnOpen()
  Sounds.Page()
  self.frame:Get('Outside', UIMask):SetMaskType(3)
  self.isOpening = true
  self.frame:Get('.', UIAnimationHelper):StartPlay('open', function() self.isOpening = false end)
end

function Window:OnClose(done)
  self.frame:Get('.', UIAnimationHelper):StartPlay('close', done)
end

return Window
