-- How the game is played: the pages are written in the template, one for each language.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local HelpPage = View.New { template = 'Help' }

local SCROLL = 98                               -- what the scroll with the Chinese wishes takes at the left

function HelpPage:OnLoad()
  self:Get('Code/Text', TextSelector):ChangeText()
end

-- Copies the code once a long press has let the player into it.
function HelpPage:Step()
  local code = self:Get('Code/Text', Platform.InputField)
  if code.IsFocused and not self.isCopied then
    UGUITools.clipboard = code.Text
    UIManager.Hint(Texts 'talk.copied')
  end
  self.isCopied = code.IsFocused
end

function HelpPage:Write()
  self:Say('Code/Label', Texts 'talk.code')
  for _, language in ipairs(Texts.languages) do
    self:Show('Paper/List/Content/' .. language.name, language == Texts.current)
  end

  local isChinese = Texts.current.type == LanguageDefine.LanguageType.CHN
  self:Show('Banner', isChinese)
  for _, path in ipairs { 'Paper', 'Code' } do
    local part = self:Find(path)
    part.SizeDelta = Vector2(isChinese and -SCROLL or 0, part.SizeDelta.y)
  end
end

return HelpPage
