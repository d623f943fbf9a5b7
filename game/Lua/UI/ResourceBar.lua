-- The player's resources, shown above all windows.
local City = require 'Game/City'
local Stores = require 'Game/Stores'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local resources = require 'Tables/ResourceTable'

local ResourceBar = View.New { template = 'UI/Module/Main/ResourceBar.assetbundle' }

local GAIN_COLOR, FULL_COLOR = Color(0.58, 0.69, 0.55), Color(0.94, 0.68, 0.34)

local items = {}

-- Draws all icons in one batch. The first build only loads their atlas, so request further ones until the batch has replaced the icons.
local function batchIcons(bar)
  local node = Platform.SceneObject.New 'Icons'
  node:AddComponent(Platform.UIRect):SetParent(bar, false)
  node:AddComponent(Platform.LayoutElement).IgnoreLayout = true
  local batch = node:AddComponent(ITBatch)
  local last
  for _, item in pairs(items) do
    last = item:Find('Icon').SceneObject
    batch:AddImage(last:GetComponent(Platform.Image))
  end
  Thread.Start(function()
    while last.ActiveSelf do
      Thread.WaitFrames()
      batch.isDirty = true
    end
  end)
end

-- Tells how much of a resource the player has, and how much there is room for.
function ResourceBar.ShowHint(id)
  UIManager.Hint(Texts('resource.hint', {
    name = Texts('resource.' .. id), amount = Format.Amount(Stores.Get(id)), room = Format.Amount(Stores.capacity),
  }))
end

function ResourceBar:OnLoad()
  for _, resource in ipairs(resources) do
    local item = self:Copy('Item', resource.id)
    item:SetSprite('Icon', 'Global_Main', resource.id)
    item:OnClick('.', function() ResourceBar.ShowHint(resource.id) end)
    items[resource.id] = item
  end
  batchIcons(self.rect)
end

-- The world position of a resource's icon.
function ResourceBar:PositionOf(id)
  return items[id]:Find('Icon').Position
end

-- The displayed amounts follow the real ones smoothly, and faster after a large change.
function ResourceBar:Step(seconds)
  for id, item in pairs(items) do
    local amount = Stores.Get(id)
    local shown = item.shown or amount
    shown = math.abs(amount - shown) < 1 and amount or shown + (amount - shown) * math.min(1, seconds * 8)
    item.shown = shown

    local text = Format.Amount(shown)
    if text ~= item.text then
      item.text = text
      item:SetText('Amount', text)
    end

    -- Full stores have no income.
    local rate = math.floor(City.Rate(id))
    local isFull = rate > 0 and amount >= Stores.capacity
    if rate ~= item.rate or isFull ~= item.isFull then
      item.rate, item.isFull = rate, isFull
      item:SetText('Rate', isFull and Texts 'resource.full' or rate > 0 and Texts('resource.rate', { rate = Format.Amount(rate) }) or '')
      item:Get('Rate', Platform.Text).Color = isFull and FULL_COLOR or GAIN_COLOR
      item:Find('Amount').AnchoredPosition = Vector2(42, rate > 0 and 6 or 0)
    end
  end
end

function ResourceBar:Refresh()
  for _, item in pairs(items) do
    item.rate = nil
  end
end

return ResourceBar
