-- Scenes that take the world map's place on the screen, one at a time, under its light. A place has the target of its camera, the
-- distance and tilt from which it is seen, and the least tilt of the picture's upper edge, beyond which the land ends; the layer of
-- its ground, which fingers feel; and the functions Load(onReady), Tap(name of what was touched) and Unload.
local Flight = require 'GridScene/Flight'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local Places = {}

local WIDTH = math.rad(40)                      -- the camera's field of view, across the shorter side of the screen
local OBJECTS = Platform.Layers.MaskOf 'MapObject'

local SNOW, DEPTH = Platform.Shader.PropertyId '_Snow', 0.9  -- a part of what looks up, in winter

-- The picture of the whole land is one of summer. By season, what becomes its red, green and blue: how much of its own red, green and
-- blue, and of white.
local COLORS = { Platform.Shader.PropertyId '_Red', Platform.Shader.PropertyId '_Green', Platform.Shader.PropertyId '_Blue' }
local MIXES = {
  spring = { { 0.97, 0.06, -0.03, 0 }, { -0.04, 1.1, -0.06, 0 }, { 0.07, -0.15, 1.07, 0.01 } },
  summer = { { 1, 0, 0, 0 }, { 0, 1, 0, 0 }, { 0, 0, 1, 0 } },
  autumn = { { 0.56, 1.33, -0.95, 0.01 }, { -0.06, 1.24, -0.16, -0.03 }, { -0.06, 0.17, 0.91, -0.03 } },
  winter = { { 0.35, 2, -1.32, -0.07 }, { 0.05, 1.97, -1.02, 0.03 }, { -0.1, 1.96, -0.93, 0.13 } },
}

local present

local function aim()
  local lens = CameraUtils.GetCurCamera()
  local eye = lens.Transform
  local height = math.max(1, ScreenResizeHelper.height / ScreenResizeHelper.width)
  local half = math.deg(math.atan(math.tan(WIDTH / 2) * height))
  lens.FieldOfView, lens.NearClip = 2 * half, 1
  eye.EulerAngles = Vector3(math.max(present.tilt, present.edge + half), 0, 0)
  eye.Position = present.target - eye.Forward * present.distance
end

local function tap(gesture)
  local ray = CameraUtils.GetCurCamera():ScreenPointToRay(gesture.Position)
  local isHit, hit = Platform.Engine.Current.Collisions:CastRay(ray, math.huge, OBJECTS)
  if isHit and not Platform.Engine.Current.Ui.Events.IsSecondClick then
    present.Tap(hit.SceneObject.Name)
  end
end

-- Zooming out leads back to the map, as in a visited city.
local function zoom(spread)
  if spread < 0 then
    GridSceneMgr.GoBack()
  end
end

function Places.SetSeason(season)
  Platform.Shader.SetGlobalFloat(SNOW, season == 'winter' and DEPTH or 0)
  for i, color in ipairs(COLORS) do
    Platform.Shader.SetGlobalVector(color, Vector4(unpack(MIXES[season][i])))
  end
end

function Places.Enter(place, onShown)
  present = place
  place.Load(function()
    GridSceneMgr.Shine()
    Flight.Start(aim)
    GameEngine.Utils.TouchSceneHelper.instance:EnableTouch(
      CameraUtils.GetCurCamera(), true, nil, nil, tap, nil, nil, zoom, place.ground, false)
    onShown()
  end)
end

-- Also while a place is on its way.
function Places.Leave()
  Flight.Stop()
  present.Unload()
  present = nil
  UIResLoadMgr.Instance:ClearUnusedAssets()
end

ScreenResizeHelper.AddCallback(function()
  if present then
    aim()
  end
end)

return Places
