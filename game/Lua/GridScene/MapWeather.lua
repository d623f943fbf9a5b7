-- The weather of each region, which depends on the season and changes from time to time.
local MapCities = require 'GridScene/MapCities'

local MapWeather = {}

local CLEAR, RAIN, SNOW, MIST = 0, 1, 2, 3      -- as in the weather shader
local REGIONS = 10
local CHANGE_INTERVAL, FADE_TIME = 80, 1.2      -- seconds
local LEVELS = 64                               -- number of strength levels
local PATH = 'Data/GridScene/GridSceneParamData_%s.assetbundle'

-- Probability of each kind by season.
local CHANCES = { [0] = { [RAIN] = 0.2, [MIST] = 0.1 }, { [RAIN] = 0.15 }, { [RAIN] = 0.25, [MIST] = 0.1 }, { [SNOW] = 0.5, [MIST] = 0.1 } }

local scene = GameEngine.SceneNS.GridScene.instance
local skies = {}                                -- by region: the kind, its strength from 0 to 1, and the next kind
local isSteady = true
local heardSky                                  -- of the region in the center of the view

local function chooseKind(season)
  local chance = math.random()
  for kind, probability in pairs(CHANCES[season]) do
    if chance < probability then
      return kind
    end
    chance = chance - probability
  end
  return CLEAR
end

-- Fades out the old weather, then fades in the next one. The engine expects one byte per region with kind and strength.
local function step(_, seconds)
  if isSteady then
    return
  end
  isSteady = true
  local bytes = { CLEAR }                       -- region 0 lies outside the map
  for region, sky in ipairs(skies) do
    if sky.strength == 0 then
      sky.kind = sky.next
    end
    local isComing = sky.kind == sky.next and sky.kind ~= CLEAR
    sky.strength = math.max(0, math.min(sky.strength + (isComing and seconds or -seconds) / FADE_TIME, 1))
    isSteady = isSteady and sky.kind == sky.next and (sky.strength == 1 or sky.kind == CLEAR)
    bytes[region + 1] = sky.kind * LEVELS + math.floor(sky.strength * (LEVELS - 1))
  end
  scene:SetWeatherMapData(bytes)
end

-- How hard it rains on the cell in the center of the view, from 0 to 1. 0 on permanent snow, where it snows instead. Water and mountains
-- don't belong to a region, so the last region's weather counts there.
function MapWeather.Rain(row, column)
  local sky = skies[scene:GetRCState(row, column)]
  if not sky and GridSceneMgr.IsHidden() then
    return 0                                    -- the market and the overview map have no weather
  end
  heardSky = sky or heardSky
  return heardSky and heardSky.kind == RAIN and not MapCities.IsOnSnow(row, column) and heardSky.strength or 0
end

-- Chooses new weather for each region; clearRegion gets a clear sky.
function MapWeather.Change(clearRegion)
  for region = 1, REGIONS do
    skies[region] = skies[region] or { kind = CLEAR, strength = 0 }
    skies[region].next = region == clearRegion and CLEAR or chooseKind(scene:GetSeason())
  end
  isSteady = false
end

-- Starts with a clear sky over the player's region.
function MapWeather.Open(homeRegion)
  MapWeather.Change(homeRegion)
  Frame.Update:Add(step)
  scene:OpenWeather(PATH:format 'Regions', PATH:format 'RegionBorders', 1, function() scene:SetWeatherObjectActive(true) end)
  Thread.Start(function()
    while true do
      Thread.Wait(CHANGE_INTERVAL)
      MapWeather.Change()
    end
  end)
end

return MapWeather
