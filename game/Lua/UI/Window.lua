-- Base of the screens that stand in a frame with a title. Besides those of a view they name the key of their title and
-- their largest width and height.
local Texts = require 'Texts/Texts'
local Sounds = require 'UI/Sounds'
local View = require 'UI/View'

local BAR = 56                                  -- the stores stay visible above
local MARGIN = 28

local Window = setmetatable({ isWindow = true, closesOnBack = true }, View)
Window.__index = Window

function Window.New(window)
  return setmetatable(View.New(window), Window)
end

function Window:OnLoad()
  self.frame = View.New { rect = self.screen, template = 'Window' }
  for _, path in ipairs { 'Panel/Close', 'Outside' } do
    self.frame:OnClick(path, function() UIManager.Close(self) end)
  end
end

function Window:Write()
  self.frame:Say('Panel/Ribbon/Text', Texts(self.title))
end

-- The largest that a frame can be.
function Window:Room(width, height)
  return Vector2(width - MARGIN, height - BAR - MARGIN - 24)
end

function Window:Place(width, height)
  local room = self:Room(width, height)
  self.frame:Find('Panel').SizeDelta = Vector2(math.min(self.width, room.x), math.min(self.height, room.y))
end

-- Blurs the game behind it.
function Window:Appear()
  Sounds.Page()
  self.frame:Get('Outside', UIMask):SetMaskType(3)
  self.frame:Get('.', UIAnimationHelper):StartPlay('open', nil)
end

function Window:Vanish(done)
  self.frame:Get('.', UIAnimationHelper):StartPlay('close', done)
end

return Window
