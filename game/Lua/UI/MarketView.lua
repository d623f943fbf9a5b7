-- The goods of the market, shown below the market square. A click selects one, holding shows details, a double click buys at once. Holding
-- the Buy button repeats the purchase, up to MAX_PURCHASES times.
local Pedlar = require 'Game/Pedlar'
local Quests = require 'Game/Quests'
local Stores = require 'Game/Stores'
local Market = require 'Places/Market'
local Texts = require 'Texts/Texts'
local PedlarView = require 'UI/PedlarView'
local ResourceBar = require 'UI/ResourceBar'
local Sounds = require 'UI/Sounds'
local Tween = require 'UI/Tween'
local View = require 'UI/View'
local goods = require 'Tables/MarketTable'

local MarketView = View.New { template = 'UI/Module/Market/Market.assetbundle', closesOnBack = false }

local MAX_PURCHASES = 10
local MARGIN, CARD_WIDTH = 13, 96               -- the width includes the gap to the next card

local cards = {}
local chosen = goods[1]

local function hasSpace(good)
  return Stores.Get(good.id) + good.amount <= Stores.capacity
end

local function canBuy(good)
  return hasSpace(good) and Stores.Has { coin = good.coins }
end

local function buy()
  if not hasSpace(chosen) then
    UIManager.Hint(Texts('market.full', { name = Texts('resource.' .. chosen.id) }))
  elseif Stores.Pay { coin = chosen.coins } then
    Stores.Add { [chosen.id] = chosen.amount }
    Quests.RecordDeed 'buy'
    Tween.Pulse(cards[chosen].rect, 0.06)
    Sounds.Coins()
  else
    UIManager.Hint(Texts 'city.short.coins')
  end
end

local function choose(good)
  chosen = good
  View.ShowChosen(cards, good)
  MarketView:SetText('Buy/Text', Texts('market.buy', { coins = good.coins }))
end

function MarketView:OnLoad()
  for i, good in ipairs(goods) do
    local card = self:Copy('Item', good.id)
    card.rect.AnchoredPosition = Vector2(MARGIN + (i - 1) * CARD_WIDTH, 62)
    card:SetSprite('Icon', 'Global_Main', good.id)
    local button = card:Get('.', UGoodsButton)
    button.onClick:AddListener(Sounds.Click)
    button.onDown:AddListener(function() choose(good) end)  -- onClick is delayed, since the click may become a double click
    button.onDoubleClick:AddListener(function()
      choose(good)
      buy()
    end)
    button.onLongPress:AddListener(function() ResourceBar.ShowHint(good.id) end)
    cards[good] = card
  end
  self:OnHold('Buy', function(button)
    if button.pressCount < MAX_PURCHASES then
      buy()
    end
  end)
  self:OnClick('Pedlar', function() UIManager.Open(PedlarView) end)
  Market.tapped:Add(function(what)
    if what == 'pedlar' then
      UIManager.Open(PedlarView)
    end
  end)
  Market.view = self
end

-- Places the goods above the buttons, or on a tall screen above the bar of the place.
function MarketView:Layout(width, height)
  self.rect.AnchoredPosition = height > width and Vector2(0, 330) or Vector2(width / 2 - 206, 128)
end

function MarketView:Refresh()
  self:SetText('Pedlar/Text', Texts 'market.pedlar')
  for good, card in pairs(cards) do
    card:SetText('Amount', tostring(good.amount))
    card:SetText('Price', tostring(good.coins))
  end
  choose(chosen)
end

function MarketView:Step()
  for good, card in pairs(cards) do
    card:ShowEnabled('.', canBuy(good))
  end
  self:ShowEnabled('Buy', canBuy(chosen))
  self:ShowEnabled('Pedlar', Pedlar.HasCard())
end

return MarketView
