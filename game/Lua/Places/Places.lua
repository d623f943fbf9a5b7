-- 3D scenes that take the world map's place on the screen, one at a time. A place has its camera's eye and tilt, the sky's light,
-- and the functions Load(onReady), which ends with the scene's root, and Unload.
local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local Places = { LAYER = Platform.Layers.IndexOf 'SliceScene' }

local WIDTH = math.rad(40)                      -- the camera's field of view, across the shorter side of the screen

local SNOW, DEPTH = Platform.Shader.PropertyId '_Snow', 0.9  -- a part of what looks up, in winter

local present, mask

local function show(place, root)
  local lens = CameraUtils.GetCurCamera()
  local look = GameEngine.SceneNS.GridScene.instance.Look
  GameObjectExtensions.SetLayerRecursively(root, Places.LAYER)
  look.AmbientColor, look.AmbientIntensity = place.sky, 1
  mask = mask or lens.CullingMask
  lens.CullingMask = Platform.Layers.MaskOf 'SliceScene'
  local height = math.max(1, ScreenResizeHelper.height / ScreenResizeHelper.width)
  lens.FieldOfView = math.deg(2 * math.atan(math.tan(WIDTH / 2) * height))
  lens.NearClip, lens.Background = 1, place.mist
  lens.Transform.Position, lens.Transform.EulerAngles = place.eye, Vector3(place.tilt, 0, 0)
end

function Places.SetSeason(season)
  Platform.Shader.SetGlobalFloat(SNOW, season == 'winter' and DEPTH or 0)
end

function Places.Enter(place, onShown)
  present = place
  place.Load(function(root)
    show(place, root)
    onShown()
  end)
end

function Places.Leave()
  present.Unload()
  if mask then
    CameraUtils.GetCurCamera().CullingMask = mask
    mask = nil
  end
end

return Places
