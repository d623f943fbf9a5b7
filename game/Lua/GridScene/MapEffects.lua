-- Effects on the map: smoke over the player's city, a flash when he has built something, a ring where he taps, and daylight.
local City = require 'Game/City'
local MapCities = require 'GridScene/MapCities'

local EFF_MGR_TYPE, EffectResType = GameEngine.EffectNS.EFF_MGR_TYPE, GameEngine.EffectNS.EffectResType
local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local effects = GameEngine.EffectNS.EffectMgr.instance

local MapEffects = {}

-- The engine's light types, and the duration of each in seconds.
local DAY, DUSK = 1, 0
local DAY_SECONDS, DUSK_SECONDS = 75, 25
local DUSK_COLOR, DUSK_DEPTH = Color(0.66, 0.72, 0.86), 60

local RING_RADIUS = 5

local light, remaining = DAY, DAY_SECONDS

local function play(name, position, seconds)
  effects:AddEffect(EFF_MGR_TYPE.Common, EffectResType.Main, name, seconds):setPos(position)
end

-- Moves a ring towards the camera so that the ground doesn't hide its lower half.
local function towardsCamera(position)
  local offset = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform.Position - position
  return position + offset * (RING_RADIUS / offset:Length())
end

function MapEffects.Open()
  local home = HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN)

  -- A child of the terrain, so the smoke is visible whenever the map is.
  local chimney = Platform.SceneObject.New 'Chimney'
  chimney.Transform:SetParent(GameEngine.SceneNS.GridScene.instance:GetTerrainRoot().Transform, false)
  chimney.Transform.Position = home + Vector3(0.9, 2, 1)
  effects:AddEffect(EFF_MGR_TYPE.Common, EffectResType.Main, 'smoke'):mountEffectTran(chimney.Transform, true, false, Vector3.Zero)

  City.built:Add(function() play('shine', home, 3) end)
  GridSceneMgr.tapped:Add(function(row, column) play('ring', towardsCamera(HexCoordinates.RCToWorld(row, column)), 1) end)
  DNLightMgr.SetDNLightParam(DUSK, DUSK_COLOR, DUSK_DEPTH)
  DNLightMgr.SetDNLightType(DAY, 0)
end

-- Alternates between day and dusk, and updates the construction progress over the city.
function MapEffects.Step(seconds)
  MapCities.ShowProgress(City.NextProgress())
  remaining = remaining - seconds
  if remaining <= 0 then
    light = light == DAY and DUSK or DAY
    remaining = light == DAY and DAY_SECONDS or DUSK_SECONDS
    DNLightMgr.SetDNLightType(light)
  end
end

return MapEffects
