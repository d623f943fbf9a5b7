-- Scenes that replace the world map, one at a time, and use its lighting. A place defines target, distance and tilt of the camera; edge,
-- the minimum tilt at the upper edge of the screen, above which the end of the land would be visible; ground, the layer that receives
-- touches; and the functions Load(onReady), Tap(name of the touched object), Unload() and optionally SetSeason().
local Try = require 'Game/Try'
local CameraFlight = require 'GridScene/CameraFlight'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local Places = {}

local FIELD_OF_VIEW = math.rad(40)              -- across the shorter side of the screen
local OBJECT_MASK = Platform.Layers.MaskOf 'MapObject'

local SNOW_PROPERTY, SNOW_DEPTH = Platform.Shader.PropertyId '_Snow', 0.9  -- how much snow covers surfaces that face up, from 0 to 1

-- The land's texture shows summer. These color matrices convert it to the other seasons: for each new red, green and blue value the factors
-- of the old red, green and blue, and a constant.
local COLOR_PROPERTIES = { Platform.Shader.PropertyId '_Red', Platform.Shader.PropertyId '_Green', Platform.Shader.PropertyId '_Blue' }
local COLOR_MATRICES = {
  spring = { { 0.97, 0.06, -0.03, 0 }, { -0.04, 1.1, -0.06, 0 }, { 0.07, -0.15, 1.07, 0.01 } },
  summer = { { 1, 0, 0, 0 }, { 0, 1, 0, 0 }, { 0, 0, 1, 0 } },
  autumn = { { 0.56, 1.33, -0.95, 0.01 }, { -0.06, 1.24, -0.16, -0.03 }, { -0.06, 0.17, 0.91, -0.03 } },
  winter = { { 0.35, 2, -1.32, -0.07 }, { 0.05, 1.97, -1.02, 0.03 }, { -0.1, 1.96, -0.93, 0.13 } },
}

local current

local function aim()
  local camera = CameraUtils.GetCurCamera()
  local transform = camera.Transform
  local height = math.max(1, ScreenResizeHelper.height / ScreenResizeHelper.width)
  local half = math.deg(math.atan(math.tan(FIELD_OF_VIEW / 2) * height))
  camera.FieldOfView, camera.NearClip = 2 * half, 1
  transform.EulerAngles = Vector3(math.max(current.tilt, current.edge + half), 0, 0)
  transform.Position = current.target - transform.Forward * current.distance
end

local function tap(gesture)
  local ray = CameraUtils.GetCurCamera():ScreenPointToRay(gesture.Position)
  local isHit, hit = Platform.Engine.Current.Collisions:Raycast(ray, math.huge, OBJECT_MASK)
  if isHit and not Platform.Engine.Current.UI.Events.IsSecondClick then
    current.Tap(hit.SceneObject.Name)
  end
end

-- Zooming out leads back to the map, as in a visited city.
local function zoom(spread)
  if spread < 0 then
    GridSceneMgr.GoBack()
  end
end

function Places.SetSeason(season)
  Platform.Shader.SetGlobalFloat(SNOW_PROPERTY, season == 'winter' and SNOW_DEPTH or 0)
  for i, color in ipairs(COLOR_PROPERTIES) do
    Platform.Shader.SetGlobalVector(color, Vector4(unpack(COLOR_MATRICES[season][i])))
  end
  if current and current.SetSeason then
    current.SetSeason()
  end
end

function Places.Enter(place, onShown)
  current = place
  place.Load(function()
    GridSceneMgr.ApplyLight()
    CameraFlight.Start(aim)
    GameEngine.Utils.TouchSceneHelper.instance:EnableTouch(
      CameraUtils.GetCurCamera(), true, nil, nil, tap, nil, nil, zoom, place.ground, false)
    onShown()
  end)
end

-- Leaves the current place, even if it is still loading.
function Places.Leave()
  CameraFlight.Stop()
  Try(current.Unload)                           -- if it fails, the map still returns
  current = nil
  UIResLoadMgr.Instance:ClearUnusedAssets()
end

ScreenResizeHelper.AddCallback(function()
  if current then
    aim()
  end
end)

return Places
