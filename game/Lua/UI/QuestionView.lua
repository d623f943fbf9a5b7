-- Asks for confirmation before something that can't be undone.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local QuestionView = View.New { template = 'UI/Module/Window/Question.assetbundle', closesOnBack = true }

function QuestionView:OnLoad()
  self:OnClick('Panel/No', function() UIManager.Close(self) end)
  self:OnClick('Panel/Yes', function()
    UIManager.Close(self)
    self.action()
  end)
end

-- action() runs if the player confirms. Without arguments, the current question stays, for example after a change of language.
function QuestionView:Refresh(question, answer, action)
  if question then
    self.action = action
    self:SetText('Panel/Text', question)
    self:SetText('Panel/Yes/Text', answer)
  end
  self:SetText('Panel/No/Text', Texts 'question.no')
end

return QuestionView
