-- The weather of the regions: it follows the season, and changes now and then.
local MapWeather = {}

local CLEAR, RAIN, SNOW, MIST = 0, 1, 2, 3      -- as the weather's shader knows them
local REGIONS = 10
local LENGTH = 80                               -- seconds
local PATH = 'Data/GridScene/GridSceneParamData_%s.assetbundle'

-- By season, how likely each kind is.
local CHANCES = { [0] = { [RAIN] = 0.2, [MIST] = 0.1 }, { [RAIN] = 0.15 }, { [RAIN] = 0.25, [MIST] = 0.1 }, { [SNOW] = 0.5, [MIST] = 0.1 } }

local scene = GameEngine.SceneNS.GridScene.instance

local function draw(season)
  local chance = math.random()
  for kind, part in pairs(CHANCES[season]) do
    if chance < part then
      return kind
    end
    chance = chance - part
  end
  return CLEAR
end

-- Gives each region new weather; one may keep a clear sky.
function MapWeather.Change(clearRegion)
  local kinds = { CLEAR }                       -- region 0 lies outside the map
  for region = 1, REGIONS do
    kinds[region + 1] = region == clearRegion and CLEAR or draw(scene:GetSeason())
  end
  scene:SetWeatherMapData(kinds)
end

-- Begins with a clear sky over the player's region.
function MapWeather.Open(homeRegion)
  MapWeather.Change(homeRegion)
  scene:OpenWeather(PATH:format 'Regions', PATH:format 'RegionBorders', 1, function() scene:SetWeatherObjectActive(true) end)
  Thread.Start(function()
    while true do
      Thread.Wait(LENGTH)
      MapWeather.Change()
    end
  end)
end

return MapWeather
