-- A window with tabs for the lords' chat, the news of the realm and help.
local Texts = require 'Texts/Texts'
local ChatPage = require 'UI/ChatPage'
local HelpPage = require 'UI/HelpPage'
local NewsPage = require 'UI/NewsPage'
local Window = require 'UI/Window'

local TalkView = Window.New {
  template = 'UI/Module/Talk/Talk.assetbundle', title = 'main.talk', width = 880, height = 740, id = 'talk', icon = 'talk',
}

local pages = { ChatPage, NewsPage, HelpPage }
local tabs = {}

function TalkView:OnLoad()
  Window.OnLoad(self)
  for _, page in ipairs(pages) do
    page.rect = self:Find(page.template)
    page:OnLoad()
    tabs[page] = self:Copy('Tabs/Item', page.template)
    tabs[page]:OnClick('.', function() self:SelectPage(page) end)
  end
  self.page = ChatPage
end

function TalkView:SelectPage(page)
  self.page = page
  self:Refresh()
end

function TalkView:Refresh()
  Window.Refresh(self)
  for page, tab in pairs(tabs) do
    tab:SetText('Text', Texts('talk.' .. page.template))
    self:Show(page.template, page == self.page)
  end
  Window.ShowChosen(tabs, self.page)
  self.page:Refresh()
end

-- The chat needs its final size to scroll to the newest line, and only has it now.
function TalkView:OnOpen()
  Window.OnOpen(self)
  self.page:Refresh()
end

function TalkView:Step(seconds)
  self.page:Step(seconds)
end

return TalkView
