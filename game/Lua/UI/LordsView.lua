-- All lords of the land: a ranking, news about the greatest ones, and what the player can do for the selected lord.
local Lord = require 'Game/Lord'
local Lords = require 'Game/Lords'
local Quests = require 'Game/Quests'
local Stores = require 'Game/Stores'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local Window = require 'UI/Window'

local LordsView = Window.New {
  id = 'lords', icon = 'crown',
  template = 'UI/Module/Lords/Lords.assetbundle', title = 'lords.title', width = 1010,
}

local SIDE_WIDTH = 410
local GAP = 14
local NEWS_TIME = 300                           -- in 1/60 seconds
local SCROLL_ROWS, SCROLL_SPEED = 6, 900        -- long distances only scroll over the last rows; units per second
local MAX_COINS = 5000
local BEGINNINGS, DEEDS, SHOWN_DEEDS = 3, 15, 7  -- number of different texts, and of deeds per lord
local TROOPS = { 25, 40, 60, 30, 200, 5000, 900 }  -- renown per soldier or tower of each kind
local PAGES = { 'Envoy', 'Deeds', 'Troops' }
local ENVOY = 'Side/Pages/Content/Envoy/'
local PLAYER_COLOR, OTHER_COLOR = Color(1, 0.82, 0.45), Color.White

-- Rows of the list by the id of their object.
local rows, deeds, tabs = {}, {}, {}
local realm, selectedRank, coins = 0, 1, 50
local chosen, shownPage
local ownRank, shownRenown                      -- the player's values when they were last shown

-- The longer a button is held, the larger the step.
local function step(button)
  return button.pressCount < 12 and 1 or button.pressCount < 40 and 10 or 100
end

function LordsView:OnCount(path, func)
  for name, sign in pairs { Less = -1, More = 1 } do
    self:OnHold(path .. name, function(button) func(sign * step(button)) end)
  end
end

function LordsView:OnLoad()
  Window.OnLoad(self)
  local list = self:Get('Left/List', LoopVerticalScrollRect)
  list.OnUnitInit:AddListener(function(object) self:AddRow(object) end)
  list.OnUnitShow:AddListener(function(object, index) self:RefreshRow(rows[object.InstanceId], index) end)
  self.list = list

  local choice = self:Get('Left/Realm', DropdownEx)
  choice.rootCanvas = Platform.SceneObject.Find('UIRoot/Canvas'):GetComponent(Platform.Canvas)
  choice.onValueChanged:AddListener(function(value)
    realm, selectedRank = value, 1
    list:SetDataCount(Lords.Count(realm), 1)
    self:RefreshCount()
  end)

  self:OnCount('Left/', function(change)
    selectedRank = math.max(1, math.min(selectedRank + change, Lords.Count(realm)))
    self:RefreshCount()
  end)
  self:Get('Left/Go', UButton).onClick:AddListener(function() self:GoTo(selectedRank - 1) end)
  self:LoadNews()
  self:LoadEnvoy()
  self:LoadPages()
end

-- Switches between the greatest lords automatically.
function LordsView:LoadNews()
  local news = self:Get('Side/News', UHorizontalPageScroll)
  news.SetNextPage = function(page, slot)
    self:RefreshNews('Side/News/Content/' .. slot.Name .. '/', page)
  end
  news:InitProperties(true, NEWS_TIME)
  self.news = news
end

function LordsView:LoadEnvoy()
  local function answer(key)
    UIManager.Hint(Texts(key, chosen))
  end

  -- A double click greets only once, but further clicks greet again.
  local isSecond
  self:OnClick(ENVOY .. 'Greet', function()
    isSecond = Platform.Engine.Current.UI.Events.IsSecondClick and not isSecond
    if not isSecond then
      Quests.RecordDeed 'greet'
      answer 'lords.greeted'
    end
  end)
  self:OnClick(ENVOY .. 'Befriend', function()
    Lords.Befriend(chosen)
    self:RefreshChosen()
    self.list:RefreshAll()
    answer 'lords.sworn'
  end)
  self:OnFirstClick(ENVOY .. 'Give', function() answer(Stores.Pay { coin = coins } and 'lords.given' or 'lords.poor') end)
  self:OnCount(ENVOY, function(change)
    coins = math.max(1, math.min(coins + change, MAX_COINS))
    self:RefreshCoins()
  end)
end

-- The pages about a lord can be changed by swiping or with tabs.
function LordsView:LoadPages()
  self:Get('Side/Pages/Content/Troops/Show', UPhotoShow):SetCamera(UIManager.FindCamera())
  for i, name in ipairs(PAGES) do
    tabs[i] = self:Copy('Side/Tabs/Item', name)
    tabs[i]:OnClick('.', function() self:SelectPage(i) end)
  end
end

function LordsView:SelectPage(i)
  local content = self:Find 'Side/Pages/Content'
  content.AnchoredPosition = Vector2(SIDE_WIDTH * (1 - i), 0)
  self:Get('Side/Pages', ScrollViewDrag):setInitialPosition(content.LocalPosition.x)
end

-- Called when the player has gained renown. If his own rank was selected, it stays selected.
function LordsView:OnRenownChanged()
  if realm == 0 and selectedRank == ownRank then
    selectedRank = Lords.OwnRank()
  end
  self:RefreshCount()
  self.list:RefreshAll()
end

function LordsView:Step()
  if Lord.TotalRenown() ~= shownRenown then
    self:OnRenownChanged()
  end
  self:ShowEnabled(ENVOY .. 'Give', Stores.Has { coin = coins })
  local page = math.floor(1.5 - self:Find('Side/Pages/Content').AnchoredPosition.x / SIDE_WIDTH)
  if page ~= shownPage then
    shownPage = page
    View.ShowChosen(tabs, page)
  end
end

-- The side panel is beside the list, or below it on a tall screen.
function LordsView:Layout(width, height)
  local isTall = height > width
  self.height = isTall and 1180 or 612
  Window.Layout(self, width, height)
  local left, side = self:Find 'Left', self:Find 'Side'
  if isTall then
    left:Stretch(Vector2.Zero, Vector2.One, Vector2(0, 524 + GAP), Vector2.Zero)
    side:Stretch(Vector2(0.5, 0), Vector2(0.5, 0), Vector2(-SIDE_WIDTH / 2, 0), Vector2(SIDE_WIDTH / 2, 524))
  else
    left:Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2(-SIDE_WIDTH - GAP, 0))
    side:Stretch(Vector2(1, 0), Vector2.One, Vector2(-SIDE_WIDTH, 0), Vector2.Zero)
  end
end

function LordsView:Refresh()
  Window.Refresh(self)
  chosen = Lords.At(0, chosen and chosen.rank - 1 or 0)
  if chosen.isPlayer then                       -- the player has taken that lord's rank, so the lord is one rank lower now
    chosen = Lords.At(0, chosen.rank)
  end
  local choice = self:Get('Left/Realm', DropdownEx)
  choice:ClearOptions()
  for i = 0, Lords.realms do
    choice:AddOption(Texts('lords.realm' .. i))
  end

  self:SetText('Left/Go/Text', Texts 'lords.go')
  for i, name in ipairs(PAGES) do
    tabs[i]:SetText('Text', Texts('lords.' .. name))
  end
  self:SetText(ENVOY .. 'Greet/Text', Texts 'lords.greet')
  self:SetText(ENVOY .. 'Give/Text', Texts 'lords.give')
  self:RefreshCoins()
  self:RefreshCount()
  self:RefreshChosen()
end

-- Selects the player's own rank.
function LordsView:OnOpen()
  Window.OnOpen(self)
  if realm == 0 then
    selectedRank = Lords.OwnRank()
    self:RefreshCount()
  end
  self.list:SetDataCount(Lords.Count(realm), 3)
  self.news:ResetPage(1, 4)
end

-- Closes an open list of realms first.
function LordsView:GoBack()
  if self:Find('Left/Realm'):Find 'Dropdown List' then
    self:Get('Left/Realm', DropdownEx):Hide()
  else
    Window.GoBack(self)
  end
end

function LordsView:RefreshCoins()
  self:SetText(ENVOY .. 'Coins/Text', Format.Amount(coins))
end

-- The player's rank counts among all lords, so the list of a single realm doesn't show it.
function LordsView:RefreshCount()
  ownRank, shownRenown = Lords.OwnRank(), Lord.TotalRenown()
  local count, rank = Format.Amount(Lords.Count(realm)), Format.Amount(ownRank)
  self:SetText('Left/Count', Texts(realm == 0 and 'lords.rank' or 'lords.count', { count = count, rank = rank }))
  self:SetText('Left/Rank/Text', Format.Amount(selectedRank))
end

function LordsView:AddRow(object)
  local row = View.New { rect = object.Transform, template = 'Lords row' }
  row:Get('.', UButton).onClick:AddListener(function()
    if not row.lord.isPlayer then
      chosen = row.lord
      self:RefreshChosen()
    end
  end)
  rows[object.InstanceId] = row
end

function LordsView:RefreshRow(row, index)
  local lord = Lords.At(realm, index)
  row.lord = lord
  row:SetText('Rank', Format.Amount(index + 1))
  row:Get('.', Platform.Image).Color = lord.isPlayer and PLAYER_COLOR or OTHER_COLOR
  row:SetSprite('Picture', 'Global_Hero', lord.picture)
  row:SetText('Name', lord.name)
  row:SetText('Realm', lord.isFriend and Texts('lords.friend', lord) or lord.land)
  row:SetText('Renown', Format.Amount(lord.renown))
end

function LordsView:RefreshNews(path, page)
  local lord = Lords.At(0, page - 1)
  self:SetSprite(path .. 'Picture', 'Global_Hero', lord.picture)
  self:SetText(path .. 'Title', lord.name)
  self:SetText(path .. 'Text', Texts('lords.news' .. page))
end

function LordsView:RefreshChosen()
  self:SetText('Side/Name', chosen.name)
  self:SetText(ENVOY .. 'Befriend/Text', Texts(chosen.isFriend and 'lords.befriended' or 'lords.befriend'))
  self:ShowEnabled(ENVOY .. 'Befriend', not chosen.isFriend)
  for i = 1, SHOWN_DEEDS do
    deeds[i] = deeds[i] or self:Copy('Side/Pages/Content/Deeds/List/Content/Item', 'Deed')
    local deed = i == 1 and 'begin' .. chosen.rank % BEGINNINGS + 1 or 'deed' .. (chosen.rank * 7 + i * 4) % DEEDS + 1
    local year = 375 + i * 10 + chosen.rank * i % 6
    deeds[i]:SetText('.', Texts('lords.' .. deed, { name = chosen.name, year = year }))
  end
  for i, renown in ipairs(TROOPS) do
    local count = Format.Amount(math.ceil(chosen.renown / renown))
    local path = ('Side/Pages/Content/Troops/Show/ViewPoint/Content/Strip/%d/Text'):format(i)
    self:SetText(path, Texts('lords.troops' .. i, { count = count }))
  end
end

-- Jumps close to a lord, then scrolls the rest of the distance.
function LordsView:GoTo(index)
  local start = self.list:GetShowStart()
  if math.abs(index - start) > SCROLL_ROWS then
    local jumpIndex = index > start and index - SCROLL_ROWS or index + SCROLL_ROWS
    self.list:RefillCells(math.max(0, math.min(jumpIndex, Lords.Count(realm) - SCROLL_ROWS - 1)))
  end
  self.list:ShowIndex(index, SCROLL_SPEED)
end

return LordsView
