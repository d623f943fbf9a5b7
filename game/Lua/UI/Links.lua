-- Opens what a text's link or a quest names. The screens are looked up late: they show texts with links themselves.
local Links = {}

-- The window with the link makes room, and so does the armies' panel: a tap on what is shown next would send the chosen army there.
-- Who comes back from the market goes on with it.
local function makeRoom(name)
  for _, view in ipairs(require 'UI/Screens') do
    if view.isWindow then
      UIManager.Close(view)
    end
  end
  if name ~= 'market' then
    require('UI/ArmyView'):Dismiss()
  end
end

local function open(name)
  return function() UIManager.Open(require(name)) end
end

-- Shows a place on the map, and one of the armies that may go there, if it is at home.
local function send(number, row, column)
  GridSceneMgr.LookAt(row, column)
  local army = require('Game/Armies')[number]
  UIManager.Open(require 'UI/ArmyView', army.state == 'home' and army or nil)
end

local places = {
  city = open 'UI/CityView',
  letters = open 'UI/LetterView',
  land = open 'UI/LandView',
  talk = open 'UI/TalkView',
  lords = open 'UI/LordsView',
  general = open 'UI/GeneralView',
  market = function()
    if require('Game/City').Level 'market' == 0 then
      UIManager.Open(require 'UI/CityView')
    elseif not require('UI/MarketView').isOpen then
      require('UI/PlaceView').Enter(require 'Places/Market')
    end
  end,
  home = function() require('UI/WorldMap').GoHome() end,
  wheel = function() require('UI/Motion').Pulse(require('UI/SeasonWheel').rect, 0.1) end,
  robbers = function() send(1, require('GridScene/MapFoes').At 'robbers') end,
  guards = function() send(1, require('GridScene/MapFoes').At 'guards') end,
  king = function() send(3, require('GridScene/MapFoes').At 'king') end,
  farms = function() send(4, 657, 748) end,
}

function Links.Open(name)
  if places[name] then
    makeRoom(name)
    places[name]()
  end
end

return Links
