-- The main screen: the player's portrait, the season wheel, the quest card, and buttons for all other screens.
local Letters = require 'Game/Letters'
local Lord = require 'Game/Lord'
local NetMgr = require 'Net/NetMgr'
local Texts = require 'Texts/Texts'
local Tween = require 'UI/Tween'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local QuestCard = require 'UI/QuestCard'
local Screens = require 'UI/Screens'
local SeasonWheel = require 'UI/SeasonWheel'
local SettingsView = require 'UI/SettingsView'
local View = require 'UI/View'
local WorldMap = require 'UI/WorldMap'

local MainView = View.New { template = 'UI/Module/Main/Main.assetbundle' }

-- Buttons in display order.
local buttons = {
  { id = 'home', icon = 'flag', click = WorldMap.GoHome },
  { id = 'city', icon = 'tower', click = function() UIManager.Open(CityView) end },
  { id = 'letters', icon = 'mail', click = function() UIManager.Open(LetterView) end },
  { id = 'settings', icon = 'gear', click = function() UIManager.Open(SettingsView) end },
}
local items = {}

local LINK_COLORS = {
  connecting = Color(0.95, 0.72, 0.3), connected = Color(0.5, 0.82, 0.45), lost = Color(0.9, 0.32, 0.22),
}

function MainView:AddButton(path, id, icon, click)
  local item = self:Copy(path, id)
  item:SetSprite('Icon', 'Global_Main', icon)
  item:OnClick('.', function()
    Tween.Pulse(item:Find 'Icon', 0.08)
    click()
  end)
  items[id] = item
end

function MainView:OnLoad()
  for _, button in ipairs(buttons) do
    self:AddButton('Buttons/Item', button.id, button.icon, button.click)
  end
  for _, view in ipairs(Screens) do
    if view.icon then
      self:AddButton('Menu/Item', view.id, view.icon, function() UIManager.Open(view) end)
    end
  end
  for _, part in ipairs { SeasonWheel, QuestCard } do
    part.rect = self:Find(part.template)
    part:OnLoad()
  end

  self:OnClick('Lord', function()
    UIManager.Hint(Texts('lord.hint', { level = Lord.Level(), percent = math.floor(Lord.Progress() * 100) }))
  end)
  self:OnClick('Link', function() UIManager.Hint(Texts('net.' .. NetMgr.state)) end)
  Letters.changed:Add(function() self:RefreshLetters() end)
  Letters.arrived:Add(function() Tween.Pulse(items.letters:Find 'Count', 0.5, 0.5) end)
  Lord.leveledUp:Add(function() Tween.Pulse(self:Find 'Lord/Portrait/Level', 0.6, 0.6) end)
end

function MainView:Layout(width, height)
  local isPortrait = height > width
  local top = isPortrait and -66 or -10
  self:Find('Lord').AnchoredPosition = Vector2(14, top)
  self:Find('Menu').AnchoredPosition = Vector2(14, top - 98)
  self:Find('Link').AnchoredPosition = Vector2(278, top - 68)
  SeasonWheel.rect.AnchoredPosition = Vector2(-8, top)
  QuestCard.rect.AnchoredPosition = Vector2(12, isPortrait and 122 or 12)
  QuestCard.rect.SizeDelta = Vector2(isPortrait and width - 24 or 470, 116)

  local row = self:Find('Buttons')
  row.AnchoredPosition = Vector2(isPortrait and -16 or -12, 10)
  row.SizeDelta = Vector2(isPortrait and width - 32 or 380, 100)
end

function MainView:Refresh()
  self:SetText('Lord/Name', Texts 'lord.name')
  self:SetText('Lord/Title', Texts 'lord.title')
  for id, item in pairs(items) do
    item:SetText('Text', Texts('main.' .. id))
  end
  self:RefreshLetters()
  SeasonWheel:Refresh()
  QuestCard:Refresh()
end

function MainView:RefreshLetters()
  local count = Letters.CountUnread()
  items.letters:Show('Count', count > 0)
  items.letters:SetText('Count/Text', tostring(count))
end

function MainView:Step()
  self:Get('Lord/Renown', Platform.Slider).NormalizedValue = Lord.Progress()
  self:SetText('Lord/Portrait/Level/Text', tostring(Lord.Level()))
  self:Show('Link', NetMgr.state ~= 'offline')
  self:Get('Link/Dot', Platform.Image).Color = LINK_COLORS[NetMgr.state] or Color.White
  QuestCard:Step()
end

return MainView
