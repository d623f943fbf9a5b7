-- The bar below a city that is seen from near: whose it is, and the way back.
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local VisitView = View.New { template = 'UI/Module/Map/Visit.assetbundle', closesOnBack = false }

local shown

function VisitView:OnLoad()
  self:OnClick('Back', GridSceneMgr.Leave)
  GridSceneMgr.left:Add(function() UIManager.Close(self) end)
end

function VisitView:Write(city)
  shown = city or shown
  self:Say('Name', Texts(shown.name))
  self:Say('Owner', (Texts('map.owner.' .. shown.owner):gsub('^%l', string.upper)))
  self:Say('Back/Text', Texts 'map.back')
end

return VisitView
