-- The buildings of the city, each on a card with the effect and the cost of its next level.
local City = require 'Game/City'
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local Links = require 'UI/Links'
local Tween = require 'UI/Tween'
local Window = require 'UI/Window'
local buildings = require 'Tables/BuildingTable'
local resources = require 'Tables/ResourceTable'

local CityView = Window.New {
  template = 'UI/Module/City/City.assetbundle', title = 'city.title', width = 1010,
}

local ENOUGH_COLOR, TOO_LITTLE_COLOR = Color(0.23, 0.16, 0.1), Color(0.72, 0.16, 0.1)
local FREE_COLOR, BUSY_COLOR = Color(0.85, 0.75, 0.52), Color(0.94, 0.5, 0.34)

local MIN_WIDTH = 966                           -- for three cards in a row

local cards = {}                                -- by building id; the table may change while the game runs

-- Describes the effect of a building's next level.
local function describe(building)
  local level, effects = City.Level(building.id), {}
  if building.yields then
    effects[#effects + 1] = Texts('city.yields', {
      name = Texts('resource.' .. building.yields),
      now = Format.Amount(City.RateAt(building.id, level)), next = Format.Amount(City.RateAt(building.id, level + 1)),
    })
  end
  if building.capacity then
    effects[#effects + 1] = Texts('city.room', {
      now = Format.Amount(City.CapacityAt(building.id, level)), next = Format.Amount(City.CapacityAt(building.id, level + 1)),
    })
  end
  return table.concat(effects, ' · ')
end

-- Pulses a card if its order was accepted, or tells the player why not.
local function respond(card, isDone, reason)
  if isDone then
    Tween.Pulse(card.rect, 0.03)
  else
    UIManager.Hint(Texts('city.short.' .. reason))
  end
end

function CityView:AddCard(id)
  local card = self:Copy('List/Content/Item', id)

  -- These buttons have different positions. Otherwise, a hasty second click on "Upgrade" could spend coins.
  card:OnClick('Upgrade', function() respond(card, City.Upgrade(id)) end)
  card:OnClick('Rush', function() respond(card, City.Rush(id), 'coins') end)
  card:OnClick('Enter', function() Links.Open(card.link) end)
  card.costs = {}
  for _, resource in ipairs(resources) do
    local cost = card:Copy('Cost/Item', resource.id)
    cost:SetSprite('Icon', 'Global_Main', resource.id)
    card.costs[resource.id] = cost
  end
  cards[id] = card
  return card
end

function CityView:OnLoad()
  Window.OnLoad(self)
  for _, building in ipairs(buildings) do
    self:AddCard(building.id)
  end
  City.built:Add(function(id)
    self:Refresh()
    Tween.Pulse(cards[id].rect, 0.03)
  end)
  Seasons.changed:Add(function() self:Refresh() end)
end

-- Fits three cards in a row, or two on a narrow screen.
function CityView:Layout(width, height)
  self.height = self:MaxSize(width, height).x < MIN_WIDTH and 870 or 612
  Window.Layout(self, width, height)
end

function CityView:Refresh()
  Window.Refresh(self)
  for _, card in pairs(cards) do
    card:Show('.', false)
  end
  for i, building in ipairs(buildings) do
    local card = cards[building.id] or self:AddCard(building.id)
    card.rect.SiblingIndex = i
    self:RefreshCard(building, card)
  end
  self:Step()
end

function CityView:RefreshCard(building, card)
  local level, cost = City.Level(building.id), City.Cost(building.id)
  card:Show('.', true)
  card:SetSprite('Picture', 'Global_Main', building.picture)
  card:SetSprite('Picture/Icon', 'Global_Main', building.icon)
  card:SetText('Picture/Name', Texts('building.' .. building.id))
  card:SetText('Level', level > 0 and Texts('city.level', { level = level }) or Texts 'city.new')
  card:SetText('Effect', describe(building))
  for id, item in pairs(card.costs) do
    item:Show('.', cost[id] ~= nil)
    item:SetText('Text', Format.Amount(cost[id] or 0))
  end

  card.link = building.link
  card:Show('Enter', building.link ~= nil and level > 0)
  if building.link then
    card:SetText('Enter/Text', Texts(building.link .. '.enter'))
  end
end

function CityView:Step()
  local free = City.FreeBuilders()
  self:SetText('Builders', Texts('city.builders', { free = free, all = City.builders }))
  self:Get('Builders', Platform.Text).Color = free > 0 and FREE_COLOR or BUSY_COLOR
  for _, building in ipairs(buildings) do
    if cards[building.id] then
      self:StepCard(building, cards[building.id])
    end
  end
end

function CityView:StepCard(building, card)
  local left = City.SecondsLeft(building.id)
  local isBusy = left ~= nil
  card:Show('Cost', not isBusy)
  card:Show('Upgrade', not isBusy)
  card:Show('Progress', isBusy)
  card:Show('Rush', isBusy)
  if isBusy then
    local cost = City.RushCost(building.id)
    card:Get('Progress', Platform.Slider).NormalizedValue = City.Progress(building.id)
    card:SetText('Progress/Text', Format.Time(left))
    card:ShowEnabled('Rush', Stores.Has(cost))
    card:SetText('Rush/Text', Texts('city.rush', { coins = Format.Amount(cost.coin) }))
    return
  end

  local cost = City.Cost(building.id)
  card:ShowEnabled('Upgrade', Stores.Has(cost) and City.FreeBuilders() > 0)
  for id, item in pairs(card.costs) do
    local text, isShort = item:Get('Text', Platform.Text), Stores.Get(id) < (cost[id] or 0)
    text.Color = isShort and TOO_LITTLE_COLOR or ENOUGH_COLOR
    text.FontStyle = isShort and Platform.FontStyle.Bold or Platform.FontStyle.Normal  -- visible to color-blind players
  end
  local key = City.Level(building.id) > 0 and 'city.upgrade' or 'city.build'
  card:SetText('Upgrade/Text', Texts(key, { time = Format.Time(City.BuildTime(building.id)) }))
end

return CityView
