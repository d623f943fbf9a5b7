-- The bar below the overview map: the chosen city, the travel time, and buttons to go there or back.
local Try = require 'Game/Try'
local MapCities = require 'GridScene/MapCities'
local Territories = require 'GridScene/Territories'
local OverviewMap = require 'Places/OverviewMap'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

-- Only map 0 has an overview map.
local OverviewMapView = View.New { template = 'UI/Module/Map/Land.assetbundle', id = 'land', icon = MapCities.MAP == 0 and 'map' or nil }

local chosen                                    -- a city's id
local days
local isTapped                                  -- whether the player has tapped since the overview map opened

-- Views of the world map, which are closed while the overview map is open.
local function mapViews()
  return { require 'UI/MainView', require 'UI/MinimapView' }
end

local function leave()
  Try(OverviewMap.Leave)                        -- if it fails, the map still returns
  UIManager.Close(OverviewMapView)
  for _, view in ipairs(mapViews()) do
    UIManager.Open(view)
  end
end

local function go(id)
  local city = MapCities.all[id]
  GridSceneMgr.LookAt(city.row, city.col)
end

local function choose(id)
  if id == chosen then
    return go(id)
  end
  chosen, days = id, OverviewMap.ShowRoute(id)
  OverviewMapView:Refresh()
end

function OverviewMapView:OnLoad()
  self:OnClick('Panel/Back', GridSceneMgr.GoBack)
  self:OnClick('Panel/Go', function() go(chosen) end)
  OverviewMap.tapped:Add(function(city, event, row, column)
    -- A double click on a city goes there. But the second click of the double click that opened the overview map doesn't count.
    if Platform.Engine.Current.UI.Events.IsSecondClick and not isTapped then
      return
    end
    isTapped = true
    if city then
      choose(city)
    elseif event then
      UIManager.Hint(Texts('land.' .. event))
    elseif Territories.IsSea(row, column) then
      UIManager.Hint(Texts 'land.sea')
    else
      GridSceneMgr.LookAt(row, column)
    end
  end)
end

function OverviewMapView:OnOpen()
  chosen, days, isTapped = MapCities.HOME, nil, false
  for _, view in ipairs(mapViews()) do
    UIManager.Close(view)
  end
  self:Refresh()
  View.OnOpen(self)
  GridSceneMgr.OpenScene(OverviewMap.Enter, leave)
end

-- The owner of the chosen city, and the travel time.
local function describe()
  local city = MapCities.all[chosen]
  return Texts('land.road', { owner = Texts('land.owner.' .. Territories.OwnerAt(city.row, city.col)), days = days })
end

function OverviewMapView:Refresh()
  chosen = chosen or MapCities.HOME
  self:SetText('Panel/Name', Texts(MapCities.all[chosen].city_name))
  self:SetText('Panel/Road', chosen == MapCities.HOME and Texts 'land.home' or days and describe() or Texts 'land.island')
  self:SetText('Panel/Go/Text', Texts 'land.go')
  self:SetText('Panel/Back/Text', Texts 'map.back')
end

return OverviewMapView
