-- Base of the screens that stand in a frame with a title. Besides those of a view they name the key of their title and
-- their largest width and height.
local Texts = require 'Texts/Texts'
local Motion = require 'UI/Motion'
local View = require 'UI/View'

local BAR = 56                                  -- the stores stay visible above
local MARGIN = 28

local Window = setmetatable({ isWindow = true }, View)
Window.__index = Window

function Window.New(window)
  return setmetatable(window, Window)
end

local function frame(window, path, kind)
  return window.screen:Find(path).SceneObject:GetComponent(kind)
end

function Window:OnLoad()
  for _, path in ipairs { 'Panel/Close', 'Outside' } do
    frame(self, path, Platform.Button).OnClick:AddListener(function() UIManager.Close(self) end)
  end
end

function Window:Write()
  frame(self, 'Panel/Ribbon/Text', Platform.Text).Content = Texts(self.title)
end

function Window:Place(width, height)
  self.screen:Find('Panel').SizeDelta = Vector2(
    math.min(self.width, width - MARGIN), math.min(self.height, height - BAR - MARGIN - 24))
end

function Window:Appear()
  local panel = self.screen:Find('Panel')
  self.group.Alpha = 0
  Motion.Fade(self.group, 1, 0.18)
  Motion.Start(panel.InstanceId, 0.25, function(t)
    local scale = 0.94 + 0.06 * t
    panel.LocalScale = Vector3(scale, scale, 1)
  end)
end

return Window
