-- The world map: its camera, which hands move, its light and its cities. The client calls some of these functions by name.
local MapCities = require 'GridScene/MapCities'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local scene = GameEngine.SceneNS.GridScene.instance

GridSceneMgr = {}

local MAP, VERSION = 0, 0
local GROUND_LAYER = 'GRONDEL'
local MIST = Color(0.82, 0.89, 0.93)            -- beyond the map
local PINCH_PIXELS = 700                        -- a pinch by this much zooms by the number e
local SUNS = {                                  -- by season: colour, strength, height and direction in degrees
  [0] = { Color(1, 0.95, 0.85), 1.08, 52, 135 },
  { Color(1, 0.94, 0.8), 1.14, 58, 135 },
  { Color(1, 0.87, 0.7), 1.08, 48, 135 },
  { Color(0.92, 0.95, 1), 0.98, 45, 135 },
}

local camera, sun
local dragFrom
local middle                                    -- the place of the ground in the middle of the screen

-- The middle of the screen lies beside the look point, since the client keeps more of the map on that side.
local function middleOffset()
  local height = scene.view_height / scene.view_scale
  return Vector3(height * ScreenResizeHelper.width / ScreenResizeHelper.height / 4 + 20, 0, height / 8)
end

-- The place of the ground that a pixel shows.
local function groundAt(pixel)
  local eye = camera.Position
  local way = camera.SceneObject:GetComponent(Platform.Camera):ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)) - eye
  return eye - way * (eye.y / way.y)
end

local function moveTo(place)
  scene:SetPos(place, false)
  GridSceneMgr.ResetCamera()
end

local function zoomAt(pixel, factor)
  local scale = math.max(scene.min_scale, math.min(scene.view_scale * factor, scene.max_scale))
  if scale == scene.view_scale then
    return
  end

  -- What the pointer shows stays under it.
  local place = groundAt(pixel)
  scene.view_scale = scale
  GridSceneMgr.ResetCamera()
  moveTo(scene:GetPos() + place - groundAt(pixel))
end

local function listen()
  TouchSceneHelper.instance:EnableTouch(camera.SceneObject:GetComponent(Platform.Camera), true,
    function() dragFrom = scene:GetPos() end,
    function(way) moveTo(dragFrom + way) end,
    nil, nil, nil,
    function(spread) zoomAt(Platform.Engine.Current.Input.PointerPosition, math.exp(spread / PINCH_PIXELS)) end,
    GROUND_LAYER, false)
end

local function shine(season)
  local color, strength, height, direction = unpack(SUNS[season])
  sun.Color, sun.Intensity = color, strength
  sun.Transform.EulerAngles = Vector3(height, direction, 0)
end

-- Places the camera where the client's look point, distance and tilt want it.
function GridSceneMgr.ResetCamera()
  camera.SceneObject:GetComponent(Platform.Camera).FieldOfView = scene.view_fov
  camera.EulerAngles = Vector3(scene:CalcCameraAngle(), 0, 0)
  middle = scene:GetPos() + middleOffset()
  camera.Position = middle - camera.Forward * scene:CalcCameraDist()
end

-- Seasons count from 0, spring.
function GridSceneMgr.SetSeason(season)
  scene:SetSeason(season, true)
  MapCities.SetSeason(season)
  if sun then
    shine(season)
  end
end

-- Shows a cell in the middle of the screen.
function GridSceneMgr.LookAt(row, column)
  TouchSceneHelper.instance:ResetTouch()
  moveTo(GameEngine.SceneNS.HexCoordinates.RCToWorld(row, column) - middleOffset())
end

-- Shows the player's own city.
function GridSceneMgr.GoHome()
  GridSceneMgr.LookAt(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
end

-- Opens the map; onReady comes once it can be seen.
function GridSceneMgr.Open(onReady)
  camera = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform
  CameraUtils.Set3DCameraCullMaskState(false)
  camera.SceneObject:GetComponent(Platform.Camera).Background = MIST
  sun = Platform.SceneObject.New('Sun'):AddComponent(Platform.Sun)
  shine(scene:GetSeason())

  -- The sea lies all around, so the map ends at its four sides.
  scene.is_check_edge = false
  scene:BindChangeFunc_NPCCity(MapCities.Add, MapCities.Remove)
  scene:Open(MAP, VERSION, function()
    GridSceneMgr.GoHome()
    listen()
    ScreenResizeHelper.AddCallback(function() moveTo(middle - middleOffset()) end)
    if onReady then
      onReady()
    end
  end)
end

-- The import uid of the building on a cell, for the client's zoom into cities; negative for none.
function GridSceneMgr.GetRCItemUID()
  return -1
end
