-- Opens what a text's link or a quest names. The screens are looked up late: they show texts with links themselves.
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'

local Links = {}

local FARM_ROW, FARM_COLUMN = 657, 748          -- of those outside the city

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

-- Leads to a foe. Nobody sees one who has just been beaten, so the player learns when he comes again.
local function seek(number, id)
  send(number, require('GridScene/MapFoes').At(id))
  local rest = require('Game/Armies').rests[id]
  if rest then
    UIManager.Hint(Texts('army.gone', { time = Format.Time(rest) }))
  end
end

local places = {
  city = open 'UI/CityView',
  letters = open 'UI/LetterView',
  land = function()
    -- Only the game's own map is drawn from afar; on others the player looks for his neighbours on the map itself.
    if require('GridScene/MapCities').MAP == 0 then
      UIManager.Open(require 'UI/LandView')
    else
      GridSceneMgr.GoBack()
    end
  end,
  talk = function()
    require('UI/TalkView').page = require 'UI/ChatPage'
    UIManager.Open(require 'UI/TalkView')
  end,
  lords = function()
    UIManager.Open(require 'UI/LordsView')
    require('UI/LordsView'):Turn(1)
  end,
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
  robbers = function() seek(1, 'robbers') end,
  guards = function() seek(1, 'guards') end,
  king = function() seek(3, 'king') end,
  farms = function()
    send(4, FARM_ROW, FARM_COLUMN)

    -- The fields of the city look like farms, too.
    GameEngine.SceneNS.GridScene.instance:ShowHexHighLight(FARM_ROW, FARM_COLUMN)
  end,
}

function Links.Open(name)
  if places[name] then
    makeRoom(name)
    places[name]()
  end
end

return Links
