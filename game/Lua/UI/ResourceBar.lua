-- What the stores hold, above all windows.
local City = require 'Game/City'
local Stores = require 'Game/Stores'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local resources = require 'Tables/ResourceTable'

local ResourceBar = View.New { template = 'UI/Module/Main/ResourceBar.assetbundle' }

local items = {}

local function showHint(id)
  UIManager.Hint(Texts('resource.hint', {
    name = Texts('resource.' .. id), amount = Format.Amount(Stores.Get(id)), room = Format.Amount(Stores.room),
  }))
end

function ResourceBar:OnLoad()
  for _, resource in ipairs(resources) do
    local item = self:Copy('Item', resource.id)
    item:SetSprite('Icon', 'Global_Main', resource.id)
    item:OnClick('.', function() showHint(resource.id) end)
    items[resource.id] = item
  end
end

-- Counts on softly, and quickly after a large change.
function ResourceBar:Step(seconds)
  for id, item in pairs(items) do
    local amount = Stores.Get(id)
    local shown = item.shown or amount
    shown = math.abs(amount - shown) < 1 and amount or shown + (amount - shown) * math.min(1, seconds * 8)
    item.shown = shown

    local text = Format.Amount(shown)
    if text ~= item.text then
      item.text = text
      item:Say('Amount', text)
    end

    local rate = math.floor(City.Rate(id))
    if rate ~= item.rate then
      item.rate = rate
      item:Say('Rate', rate > 0 and Texts('resource.rate', { rate = rate }) or '')
    end
  end
end

function ResourceBar:Write()
  for _, item in pairs(items) do
    item.rate = nil
  end
end

return ResourceBar
