-- The player's settings, and the ways out of the game.
local Texts = require 'Texts/Texts'
local QuestionView = require 'UI/QuestionView'
local Window = require 'UI/Window'

local SOUND = 'vorhal_sound'
local CHOSEN, OTHER = Color.White, Color(0.6, 0.6, 0.6)

local SettingsView = Window.New {
  template = 'UI/Module/Settings/Settings.assetbundle', title = 'settings.title', width = 560, height = 340,
}

local languages = {}

local function ask(key, action)
  UIManager.Open(QuestionView, Texts(key), action)
end

function SettingsView:OnLoad()
  Window.OnLoad(self)
  for _, language in ipairs(Texts.languages) do
    local item = self:Copy('Language/Item', language.name)
    item:Say('Text', language.name)
    item:OnClick('.', function()
      Texts.Choose(language)
      UIManager.Rewrite()
    end)
    languages[language] = item
  end

  local settings = Platform.Engine.Current.Settings
  local sound = self:Get('Sound', Platform.Toggle)
  sound.IsOn = settings:GetInt(SOUND, 1) == 1
  sound.OnValueChanged:AddListener(function(isOn) settings:Set(SOUND, isOn and 1 or 0) end)

  self:OnClick('Restart', function() ask('settings.restart.question', GameExtensions.ResetToDriver) end)
  self:OnClick('Leave', function() ask('settings.leave.question', GameExtensions.CloseGame) end)
end

function SettingsView:Write()
  Window.Write(self)
  self:Say('Language/Text', Texts 'settings.language')
  self:Say('Sound/Text', Texts 'settings.sound')
  self:Say('Restart/Text', Texts 'settings.restart')
  self:Say('Leave/Text', Texts 'settings.leave')
  for language, item in pairs(languages) do
    item:Get('.', Platform.Image).Color = language == Texts.current and CHOSEN or OTHER
  end
end

return SettingsView
