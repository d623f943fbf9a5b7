-- Base class of the views. A view sets template and overrides these functions:
-- OnLoad, called once; Refresh, which sets all texts each time the view opens or the language changes; Layout, for a new window size;
-- Step, called in each frame while the view is open.
local Links = require 'UI/Links'
local Sounds = require 'UI/Sounds'
local Tween = require 'UI/Tween'

local events = Platform.Engine.Current.UI.Events

local View = {}
View.__index = View

local DISABLED_ALPHA = 0.6                      -- of a button that can't be used now

-- Buttons get lighter under the pointer and darker while pressed.
local COLORS = Platform.StateColors.New()
COLORS.normal, COLORS.selected = Color(0.9, 0.9, 0.9), Color(0.9, 0.9, 0.9)
COLORS.highlighted, COLORS.pressed = Color.White, Color(0.68, 0.68, 0.68)

function View.New(view)
  view.parts = {}
  return setmetatable(view, View)
end

function View:OnLoad() end
function View:Refresh() end
function View:Layout(width, height) end
function View:Step(seconds) end

function View:OnOpen()
  self.group.Alpha = 0
  Tween.Fade(self.group, 1, 0.3)
end

function View:OnClose(done)
  Tween.Fade(self.group, 0, 0.15, done)
end

-- Called for the back key.
function View:GoBack()
  UIManager.Close(self)
end

-- Returns the UIRect of an object by its path in the view, such as 'Panel/Close'. The path '.' is the view itself.
function View:Find(path)
  return self:Get(path, Platform.UIRect)
end

-- Returns a component of an object by the object's path in the view. It is cached, since views access their parts in every frame.
function View:Get(path, kind)
  local part = self.parts[path]
  if not part then
    local rect = path == '.' and self.rect or self.rect:Find(path) or error(('%s has no %s'):format(self.template, path), 2)
    part = { [Platform.UIRect] = rect }
    self.parts[path] = part
  end
  part[kind] = part[kind] or part[Platform.UIRect].SceneObject:GetComponent(kind)
  return part[kind] or error(('%s: %s has no such component'):format(self.template, path), 2)
end

function View:SetText(path, text)
  self:Get(path, Platform.Text).Content = text
end

local function follow(link)
  if not events.IsSecondClick then
    Links.Open(link)
  end
end

-- Shows a text with '#' codes, in which links can be clicked.
function View:SetRichText(path, text)
  local rich = self:Get(path, RichText)
  rich:SetLinkCallback(follow)
  rich.text = text
end

function View:Show(path, isShown)
  self:Find(path).SceneObject:SetActive(isShown)
end

-- Calls func() on each click. The button loses the focus, or Return would press it again when it may have another function.
function View:OnClick(path, func)
  assert(func, 'the function for the clicks is nil')
  local button = self:Get(path, Platform.Button)
  button.Colors = COLORS
  button.OnClick:AddListener(function()
    events:Select(nil)
    func()
  end)
end

-- Calls func() on each click, but only once on a double click. For buttons whose function changes with a click, such as switches.
function View:OnFirstClick(path, func)
  self:OnClick(path, function()
    if not events.IsSecondClick then
      func()
    end
  end)
end

-- Calls func(button) repeatedly while a button is held. Stops when the pointer leaves the button.
function View:OnHold(path, func)
  local button, input = self:Get(path, UAccelerateButton), Platform.Engine.Current.Input
  local function isOverButton()
    -- Test drivers press the button without a pointer.
    local isPointer = input:IsButtonHeld(0) or input:WasButtonReleased(0)
    return not isPointer or UGUITools.ContainMousePoint(button.SceneObject, UIManager.FindCamera())
  end
  button.onClick:AddListener(function()
    if isOverButton() then
      Sounds.Click()
      func(button)
    end
  end)
  button.onPress:AddListener(function()
    if isOverButton() then
      func(button)
    end
  end)
end

-- Shows whether a button can be used now. It still reacts to clicks, to explain why not.
function View:ShowEnabled(path, isPossible)
  self:Get(path, Platform.CanvasGroup).Alpha = isPossible and 1 or DISABLED_ALPHA
end

function View:SetSprite(path, atlas, name)
  self:Get(path, Platform.Image).Sprite = USpriteMgr.Instance:GetSprite(atlas, name)
end

-- Highlights the chosen one of several cards or tabs, given by their keys.
function View.ShowChosen(cards, chosen)
  for key, card in pairs(cards) do
    card:SetSprite('.', 'Global_Common', key == chosen and 'button_green' or 'button')
  end
end

-- Scrolls the view's list until an item is fully visible, or its top if it is too long.
function View:ScrollTo(item)
  Platform.Engine.Current.UI:UpdateCanvases()
  local list, content = self:Find 'List', self:Find 'List/Content'
  local bounds, view = item:GetBoundsIn(list), list.Rect
  local below, above = view.y - bounds.y, bounds.y + bounds.height - view.y - view.height
  content.AnchoredPosition = content.AnchoredPosition + Vector2(0, math.min(-above, math.max(below, 0)))
end

-- Creates another instance of a repeated part, with a small view of its own.
function View:Copy(path, name)
  local model = self:Find(path)
  local copy = model.SceneObject:Instantiate(name, model.Parent)
  copy:SetActive(true)
  return View.New { rect = copy.Transform, template = self.template .. '/' .. path }
end

return View
