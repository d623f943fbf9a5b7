-- The bar of a visited city or of a place that replaces the map: its name, a description and the way back.
local CityVisit = require 'GridScene/CityVisit'
local Market = require 'Places/Market'
local Places = require 'Places/Places'
local Town = require 'Places/Town'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local PlaceView = View.New { template = 'UI/Module/Map/Visit.assetbundle', closesOnBack = false }

local WIDTH = 420
local LEFT, RIGHT = 480, 384                    -- covered by the quest card and the buttons at the lower edge of a wide screen

local name, about                               -- text keys

function PlaceView:OnLoad()
  self:OnClick('Back', GridSceneMgr.GoBack)
  CityVisit.left:Add(function() UIManager.Close(self) end)
  Market.tapped:Add(function(what)
    if what == 'city' then
      PlaceView.Enter(Town)
    end
  end)
end

-- Places the bar beside the quest card, or above it if there is no space.
function PlaceView:Layout(width, height)
  local space = width - LEFT - RIGHT
  local fits = space > WIDTH - 20
  self.rect.SizeDelta = Vector2(fits and math.min(space, WIDTH) or WIDTH, self.rect.SizeDelta.y)
  self.rect.AnchoredPosition = fits and Vector2((LEFT - RIGHT) / 2, 16) or Vector2(0, height > width and 246 or 128)
end

function PlaceView:Refresh(newName, newAbout)
  name, about = newName or name, newAbout or about
  self:SetText('Name', Texts(name))
  self:SetText('Owner', Format.Sentence(Texts(about)))
  self:SetText('Back/Text', Texts 'map.back')
end

-- Opens a place with this bar, and with the place's own view if it has one.
function PlaceView.Enter(place)
  GridSceneMgr.OpenScene(function()
    -- Open the bar first, as the player needs its way back if the place can't be loaded.
    UIManager.Open(PlaceView, 'place.' .. place.name, 'place.' .. place.name .. '.about')
    Places.Enter(place, function()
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
