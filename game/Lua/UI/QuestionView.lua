-- Asks before something that can't be taken back.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local QuestionView = View.New { template = 'UI/Module/Window/Question.assetbundle' }

function QuestionView:OnLoad()
  self:OnClick('Panel/No', function() UIManager.Close(self) end)
  self:OnClick('Panel/Yes', function()
    UIManager.Close(self)
    self.action()
  end)
end

-- action runs when the player agrees.
function QuestionView:Write(question, action)
  self.action = action
  self:Say('Panel/Text', question)
  self:Say('Panel/Yes/Text', Texts 'settings.yes')
  self:Say('Panel/No/Text', Texts 'settings.no')
end

return QuestionView
