-- How the game is played: the pages are written in the template, one for each language.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local HelpPage = View.New { template = 'Help' }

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
    self:Show('List/Content/' .. language.name, language == Texts.current)
  end
end

return HelpPage
