-- The player's settings, and buttons to restart or leave the game.
local Texts = require 'Texts/Texts'
local QuestionView = require 'UI/QuestionView'
local Sounds = require 'UI/Sounds'
local Window = require 'UI/Window'

local SettingsView = Window.New {
  template = 'UI/Module/Settings/Settings.assetbundle', title = 'settings.title', width = 560, height = 396,
}

local languages = {}

local function ask(key, action)
  UIManager.Open(QuestionView, Texts(key .. '.question'), Texts(key), action)
end

function SettingsView:OnLoad()
  Window.OnLoad(self)
  for _, language in ipairs(Texts.languages) do
    local item = self:Copy('Language/Item', language.name)
    item:SetText('Text', language.name)
    item:OnClick('.', function()
      Texts.Choose(language)
      UIManager.RefreshAll()
    end)
    languages[language] = item
  end

  local box = self:Get('Sound/Box', Platform.Toggle)
  box.OnValueChanged:AddListener(function(isOn)
    if Platform.Engine.Current.UI.Events.IsSecondClick then
      box.IsOn = Sounds.IsEnabled()
    else
      Sounds.SetEnabled(isOn)
    end
  end)
  for _, group in ipairs(Sounds.volumeGroups) do
    self:Get(group.id .. '/Bar', Platform.Slider).OnValueChanged:AddListener(function(volume)
      Sounds.SetVolume(group, volume)
    end)
  end
  self:Get('effects/Bar', SliderDrag).onUp:AddListener(Sounds.Click)  -- a sample at the new volume

  self:OnClick('Restart', function() ask('settings.restart', GameExtensions.ResetToDriver) end)
  self:OnClick('Leave', function() ask('settings.leave', GameExtensions.CloseGame) end)
end

function SettingsView:Refresh()
  Window.Refresh(self)
  self:SetText('Language/Text', Texts 'settings.language')
  self:SetText('Sound/Text', Texts 'settings.sound')
  self:Get('Sound/Box', Platform.Toggle).IsOn = Sounds.IsEnabled()
  for _, group in ipairs(Sounds.volumeGroups) do
    self:SetText(group.id .. '/Text', Texts('settings.' .. group.id))
    self:Get(group.id .. '/Bar', Platform.Slider).Value = Sounds.Volume(group)
  end
  self:SetText('Restart/Text', Texts 'settings.restart')
  self:SetText('Leave/Text', Texts 'settings.leave')
  Window.ShowChosen(languages, Texts.current)
end

return SettingsView
