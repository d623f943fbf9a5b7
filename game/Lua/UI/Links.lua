-- Opens the target of a link in a text, or of a quest. Views are only required when needed, since they require this script themselves.
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'

local Links = {}

local FARM_ROW, FARM_COLUMN = 657, 748          -- one of the farms outside the city

-- Closes the window with the link, and the army panel: the next tap on the map would send the chosen army there. When the player returns
-- from the market, the panel opens again.
local function closeWindows(name)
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

-- Shows a cell of the map, and the army panel. The army that is suggested for the cell is selected if it is at home.
local function showTarget(armyIndex, row, column)
  GridSceneMgr.LookAt(row, column)
  local army = require('Game/Armies')[armyIndex]
  UIManager.Open(require 'UI/ArmyView', army.state == 'home' and army or nil)
end

-- Leads to an enemy. One that was just defeated is invisible, so tell the player when it comes back.
local function showEnemy(armyIndex, id)
  showTarget(armyIndex, require('GridScene/MapEnemies').CellOf(id))
  local respawnTime = require('Game/Armies').respawnTimes[id]
  if respawnTime then
    UIManager.Hint(Texts('army.gone', { time = Format.Time(respawnTime) }))
  end
end

local targets = {
  city = open 'UI/CityView',
  letters = open 'UI/LetterView',
  land = function()
    -- Only map 0 has an overview map. On other maps the player looks for his neighbors on the map itself.
    if require('GridScene/MapCities').MAP == 0 then
      UIManager.Open(require 'UI/OverviewMapView')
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
    require('UI/LordsView'):SelectPage(1)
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
  wheel = function() require('UI/Tween').Pulse(require('UI/SeasonWheel').rect, 0.25, 0.7) end,
  robbers = function() showEnemy(1, 'robbers') end,
  guards = function() showEnemy(1, 'guards') end,
  king = function() showEnemy(3, 'king') end,
  farms = function()
    showTarget(4, FARM_ROW, FARM_COLUMN)

    -- Highlight the cell, since the fields of the city look like farms, too.
    GameEngine.SceneNS.GridScene.instance:ShowHexHighLight(FARM_ROW, FARM_COLUMN)
  end,
}

function Links.Open(name)
  local open = targets[name] or error(('Links.lua has no link %s'):format(name), 0)
  closeWindows(name)
  open()
end

return Links
