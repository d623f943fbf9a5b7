-- How to play. The template has a page per language, named after it. Languages without a page use the first one.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local HelpPage = View.New { template = 'Help' }

local BANNER_WIDTH = 98                         -- of the scroll with Chinese wishes on the left

function HelpPage:OnLoad()
  self:Get('Code/Text', TextSelector):ChangeText()
end

-- Copies the code once a long press has selected it, and again at each further press.
function HelpPage:Step()
  local code = self:Get('Code/Text', Platform.InputField)
  if code.IsFocused and not self.isCopied then
    UGUITools.clipboard = code.Text
    UIManager.Hint(Texts 'talk.copied')
  end
  self.isCopied = code.IsFocused and not Platform.Engine.Current.Input:WasButtonPressed(0)
end

function HelpPage:Refresh()
  self:SetText('Code/Label', Texts 'talk.code')
  local pages = self:Find 'Paper/List/Content'
  local shown = pages:Find(Texts.current.name) or pages:GetChild(0)
  for i = 0, pages.ChildCount - 1 do
    local page = pages:GetChild(i)
    page.SceneObject:SetActive(page.Name == shown.Name)
  end

  local isChinese = Texts.current.type == LanguageDefine.LanguageType.CHN
  self:Show('Banner', isChinese)
  for _, path in ipairs { 'Paper', 'Code' } do
    local part = self:Find(path)
    part.SizeDelta = Vector2(isChinese and -BANNER_WIDTH or 0, part.SizeDelta.y)
  end
end

return HelpPage
