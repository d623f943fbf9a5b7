-- The bar below the market square, and the way back.
local Market = require 'Places/Market'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local MarketView = View.New { template = 'UI/Module/Map/Visit.assetbundle', closesOnBack = false }

function MarketView:OnLoad()
  self:OnClick('Back', function()
    Market.Leave()
    UIManager.Close(self)
  end)
end

function MarketView:Write()
  self:Say('Name', Texts 'market.name')
  self:Say('Owner', Texts('market.crowd', { people = Market.people }))
  self:Say('Back/Text', Texts 'map.back')
end

return MarketView
