-- The city's buildings, each on a card with what its next level brings and costs.
local City = require 'Game/City'
local Stores = require 'Game/Stores'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local Motion = require 'UI/Motion'
local Window = require 'UI/Window'
local buildings = require 'Tables/BuildingTable'
local resources = require 'Tables/ResourceTable'

local CityView = Window.New {
  template = 'UI/Module/City/City.assetbundle', title = 'city.title', width = 1010,
}

local ENOUGH, TOO_LITTLE = Color(0.23, 0.16, 0.1), Color(0.72, 0.16, 0.1)

local cards = {}

-- What the next level of a building brings.
local function describe(building)
  local level = City.Level(building.id)
  if building.yields then
    return Texts('city.yields', {
      name = Texts('resource.' .. building.yields),
      now = math.floor(City.RateAt(building.id, level)), next = math.floor(City.RateAt(building.id, level + 1)),
    })
  end
  return Texts('city.room', {
    now = Format.Amount(City.RoomAt(building.id, level)), next = Format.Amount(City.RoomAt(building.id, level + 1)),
  })
end

local function click(building, card)
  local isDone, reason
  if City.Left(building.id) then
    isDone, reason = City.Rush(building.id), 'coins'
  else
    isDone, reason = City.Upgrade(building.id)
  end

  if isDone then
    Motion.Pulse(card.rect, 0.03)
  else
    UIManager.Hint(Texts('city.short.' .. reason))
  end
end

function CityView:OnLoad()
  Window.OnLoad(self)
  for _, building in ipairs(buildings) do
    local card = self:Copy('List/Content/Item', building.id)
    card:Get('Picture', Platform.Image).Sprite = self:Get('Pictures/' .. building.id, Platform.Image).Sprite
    card:Get('Picture/Sign', Platform.Image).Sprite = self:Get('Signs/' .. building.id, Platform.Image).Sprite
    card:OnClick('Upgrade', function() click(building, card) end)
    card.costs = {}
    for _, resource in ipairs(resources) do
      if building.cost[resource.id] then
        local cost = card:Copy('Cost/Item', resource.id)
        cost:SetSprite('Icon', 'Global_Main', resource.id)
        card.costs[resource.id] = cost
      end
    end
    cards[building.id] = card
  end
  City.built:Add(function() self:Write() end)
end

-- Three cards in a row, or two on a tall screen.
function CityView:Place(width, height)
  self.height = height > width and 822 or 582
  Window.Place(self, width, height)
end

function CityView:Write()
  Window.Write(self)
  for _, building in ipairs(buildings) do
    local card = cards[building.id]
    local level = City.Level(building.id)
    card:Say('Picture/Name', Texts('building.' .. building.id))
    card:Say('Level', level > 0 and Texts('city.level', { level = level }) or Texts 'city.new')
    card:Say('Effect', describe(building))
    for id, amount in pairs(City.Cost(building.id)) do
      card.costs[id]:Say('Text', Format.Amount(amount))
    end
  end
  self:Step()
end

function CityView:Step()
  self:Say('Builders', Texts('city.builders', { free = City.FreeBuilders(), all = City.builders }))
  for _, building in ipairs(buildings) do
    self:StepCard(building, cards[building.id])
  end
end

function CityView:StepCard(building, card)
  local left = City.Left(building.id)
  local isPossible = left == nil and City.FreeBuilders() > 0 and Stores.Has(City.Cost(building.id))
  card:SetSprite('Upgrade', 'Global_Common', isPossible and 'button_green' or 'button')
  card:Show('Progress', left ~= nil)
  card:Show('Upgrade/Coin', left ~= nil)
  card:Show('Cost', left == nil)
  if left then
    card:Get('Progress', Platform.Slider).NormalizedValue = City.Progress(building.id)
    card:Say('Progress/Text', Format.Time(left))
    card:Say('Upgrade/Text', Texts('city.rush', { coins = City.RushCost(building.id).coin }))
    return
  end

  for id, amount in pairs(City.Cost(building.id)) do
    card.costs[id]:Get('Text', Platform.Text).Color = Stores.Get(id) < amount and TOO_LITTLE or ENOUGH
  end
  local key = City.Level(building.id) > 0 and 'city.upgrade' or 'city.build'
  card:Say('Upgrade/Text', Texts(key, { time = Format.Time(City.Seconds(building.id)) }))
end

return CityView
