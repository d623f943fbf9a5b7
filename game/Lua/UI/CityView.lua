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

-- Seconds in which a button ignores clicks after its function has changed. Otherwise, a hasty second click could spend coins.
local CLICK_DELAY = 1.5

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

local function click(id, card)
  if card.cooldown > 0 then
    return
  end

  local isDone, reason
  if City.SecondsLeft(id) then
    isDone, reason = City.Rush(id), 'coins'
  else
    isDone, reason = City.Upgrade(id)
  end

  if isDone then
    Tween.Pulse(card.rect, 0.03)
  else
    UIManager.Hint(Texts('city.short.' .. reason))
  end
end

function CityView:AddCard(id)
  local card = self:Copy('List/Content/Item', id)
  card:OnClick('Upgrade', function() click(id, card) end)
  card:OnClick('Enter', function() Links.Open(card.link) end)
  card.costs, card.cooldown, card.isBusy = {}, 0, false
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
  self:Step(0)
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

function CityView:Step(seconds)
  local free = City.FreeBuilders()
  self:SetText('Builders', Texts('city.builders', { free = free, all = City.builders }))
  self:Get('Builders', Platform.Text).Color = free > 0 and FREE_COLOR or BUSY_COLOR
  for _, building in ipairs(buildings) do
    if cards[building.id] then
      self:StepCard(building, cards[building.id], seconds)
    end
  end
end

function CityView:StepCard(building, card, seconds)
  local left = City.SecondsLeft(building.id)
  local isBusy = left ~= nil
  -- When the window opens, its buttons accept clicks at once.
  if not self.isOpen then
    card.cooldown = 0
  elseif isBusy ~= card.isBusy then
    card.cooldown = CLICK_DELAY
  else
    card.cooldown = math.max(0, card.cooldown - seconds)
  end
  card.isBusy = isBusy

  local cost = isBusy and City.RushCost(building.id) or City.Cost(building.id)
  card:ShowEnabled('Upgrade', Stores.Has(cost) and (isBusy or City.FreeBuilders() > 0))
  card:SetSprite('Upgrade', 'Global_Common', isBusy and 'button_blue' or 'button_green')
  card:Show('Progress', isBusy)
  card:Show('Upgrade/Coin', isBusy)
  card:Show('Cost', not isBusy)
  if isBusy then
    card:Get('Progress', Platform.Slider).NormalizedValue = City.Progress(building.id)
    card:SetText('Progress/Text', Format.Time(left))
    card:SetText('Upgrade/Text', Texts('city.rush', { coins = Format.Amount(cost.coin) }))
    return
  end

  for id, item in pairs(card.costs) do
    item:Get('Text', Platform.Text).Color = Stores.Get(id) < (cost[id] or 0) and TOO_LITTLE_COLOR or ENOUGH_COLOR
  end
  local key = City.Level(building.id) > 0 and 'city.upgrade' or 'city.build'
  card:SetText('Upgrade/Text', Texts(key, { time = Format.Time(City.BuildTime(building.id)) }))
end

return CityView
