-- The bar below a place that has taken the map's place, and the way back.
local Market = require 'Places/Market'
local Places = require 'Places/Places'
local Town = require 'Places/Town'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local PlaceView = View.New { template = 'UI/Module/Map/Visit.assetbundle', closesOnBack = false }

local shown

function PlaceView:OnLoad()
  self:OnClick('Back', GridSceneMgr.TakeBack)
  Market.tapped:Add(function(what)
    if what == 'city' then
      PlaceView.Enter(Town)
    end
  end)
end

-- Under the stores, where it hides only what is far away; on a tall screen they fill the top.
function PlaceView:Place(width, height)
  local isWide = width > height
  local edge = isWide and Vector2(0.5, 1) or Vector2(0.5, 0)
  self.rect.AnchorMin, self.rect.AnchorMax, self.rect.Pivot = edge, edge, edge
  self.rect.AnchoredPosition = Vector2(0, isWide and -62 or 246)
end

function PlaceView:Write(place)
  shown = place or shown
  self:Say('Name', Texts('place.' .. shown.name))
  self:Say('Owner', Texts('place.' .. shown.name .. '.about'))
  self:Say('Back/Text', Texts 'map.back')
end

-- Goes to a place; its bar comes with it, and the view that it may have.
function PlaceView.Enter(place)
  GridSceneMgr.GiveWay(function()
    Places.Enter(place, function()
      UIManager.Open(PlaceView, place)
      if place.view then
        UIManager.Open(place.view)
      end
    end)
  end, function()
    Places.Leave()
    UIManager.Close(PlaceView)
    if place.view then
      UIManager.Close(place.view)
    end
  end)
end

return PlaceView
