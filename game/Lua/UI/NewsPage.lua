-- The realm's news: a click on one shows all of it. Above them the number of the player's people.
local City = require 'Game/City'
local Quests = require 'Game/Quests'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local buildings = require 'Tables/BuildingTable'

local NewsPage = View.New { template = 'News' }

-- The player's deeds that make the news, the greatest first. What the land talks about otherwise stands below them.
local DEEDS, COUNT = { 'king', 'robbers', 'buy' }, 4
local FIRST_PEOPLE, PEOPLE = 180, 45            -- at the start, and for each level of a building
local LARGEST = 34                              -- the number's letters when it changes

local rows = {}

local function countPeople()
  local people = FIRST_PEOPLE
  for _, building in ipairs(buildings) do
    people = people + PEOPLE * City.Level(building.id)
  end
  return people
end

local function gather()
  local news = {}
  for _, deed in ipairs(DEEDS) do
    if Quests.Deeds(deed) > 0 then
      table.insert(news, deed)
    end
  end
  for i = 1, COUNT do
    table.insert(news, i)
  end
  return news
end

-- Without a fixed height a text is as high as it likes.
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

-- The running number has plain digits.
function NewsPage:Step()
  local digits = tonumber(self:Get('People/Number', Platform.Text).Content)
  if digits then
    self:Say('People/Number', Format.Amount(digits))
  end
end

function NewsPage:Write()
  self:Say('People/Text', Texts 'talk.people')

  -- Only a page that has its size can cut long news to their lines.
  Platform.Engine.Current.Ui:UpdateCanvases()
  local news = gather()
  for i, row in ipairs(rows) do
    row:Say('Title', Texts('news.' .. news[i]))
    row:SayRich('Text', Texts(('news.%s.text'):format(news[i])))
  end

  -- Counts up each time that the page opens.
  self.people:SetTimeAndBigFont(0.9, LARGEST)
  self.people:SetNum(0, false)
  self.people:SetNum(countPeople(), true)
end

return NewsPage
