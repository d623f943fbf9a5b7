-- The news of the realm, with texts that expand on a click, and the size of the player's population.
local City = require 'Game/City'
local Quests = require 'Game/Quests'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local buildings = require 'Tables/BuildingTable'

local NewsPage = View.New { template = 'News' }

-- The player's deeds that appear in the news, greatest first. General news follows after them.
local DEEDS, COUNT = { 'king', 'robbers', 'buy' }, 4
local BASE_POPULATION, POPULATION_PER_LEVEL = 180, 45  -- at the start, and per building level
local MAX_FONT_SIZE = 34                        -- of the number while it changes

local rows = {}

local function countPeople()
  local people = BASE_POPULATION
  for _, building in ipairs(buildings) do
    people = people + POPULATION_PER_LEVEL * City.Level(building.id)
  end
  return people
end

local function gather()
  local news = {}
  for _, deed in ipairs(DEEDS) do
    if Quests.DeedCount(deed) > 0 then
      table.insert(news, deed)
    end
  end
  for i = 1, COUNT do
    table.insert(news, i)
  end
  return news
end

-- Expands or collapses a text. Without a fixed height, it takes as much space as it needs.
local function toggle(row)
  local height, text = row:Get('Text', Platform.LayoutElement), row:Get('Text', RichText)
  height.Enabled = not height.Enabled
  text.autoEllipsis = height.Enabled
  text:Repaint()
end

function NewsPage:OnLoad()
  self.people = self:Get('People/Number', NumberChangeAnimation)
  for i = 1, COUNT do
    local row = self:Copy('List/Content/Item', 'News')
    row:OnFirstClick('.', function() toggle(row) end)
    rows[i] = row
  end
end

-- Formats the animated number. A formatted one isn't read again, since 12.400 means 12,400 in some languages.
function NewsPage:Step()
  local digits = self:Get('People/Number', Platform.Text).Content:match '^%d+$'
  if digits then
    self:SetText('People/Number', Format.Amount(tonumber(digits)))
  end
end

function NewsPage:Refresh()
  self:SetText('People/Text', Texts 'talk.people')

  -- Long texts can only be truncated once the page has its final size.
  Platform.Engine.Current.UI:UpdateCanvases()
  local news = gather()
  for i, row in ipairs(rows) do
    row:SetText('Title', Texts('news.' .. news[i]))
    row:SetRichText('Text', Texts(('news.%s.text'):format(news[i])))
  end

  -- The number counts up each time the page opens.
  self.people:SetTimeAndBigFont(0.9, MAX_FONT_SIZE)
  self.people:SetNum(0, false)
  self.people:SetNum(countPeople(), true)
end

return NewsPage
