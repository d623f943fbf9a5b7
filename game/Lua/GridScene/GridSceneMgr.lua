-- The world map: its camera, which hands move, its light and its cities. The client calls some of these functions by name.
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local MapLands = require 'GridScene/MapLands'
local MapWorks = require 'GridScene/MapWorks'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local scene = GameEngine.SceneNS.GridScene.instance

-- tapped hears each tap on the map with the row and column of its cell.
GridSceneMgr = { tapped = Signal.New() }

local MAP, VERSION = 0, 0
local GROUND_LAYER = 'GRONDEL'
local NAME_PIXELS = 640                         -- windows lower than this show larger names
local PINCH_PIXELS = 700                        -- a pinch by this much zooms by the number e
local SUN_DIRECTION = 69                        -- degrees from north: the map's painted shadows fall that way

-- By season: the sun's colour, strength and height in degrees, the sky's light, and the mist that hides what is far away.
local DAYLIGHT = {
  [0] = { Color(1, 0.96, 0.84), 1.12, 50, Color(0.46, 0.52, 0.57), Color(0.89, 0.93, 0.89) },
  { Color(1, 0.92, 0.74), 1.3, 56, Color(0.43, 0.48, 0.55), Color(0.95, 0.93, 0.84) },
  { Color(1, 0.82, 0.58), 1.36, 40, Color(0.46, 0.45, 0.54), Color(0.95, 0.88, 0.79) },
  { Color(1, 0.9, 0.76), 1.36, 38, Color(0.5, 0.58, 0.73), Color(0.94, 0.95, 0.96) },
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
    function(tap)
      local place = groundAt(tap.Position)
      local cell = GameEngine.SceneNS.HexCoordinates.WorldToRC(place.x, place.z)
      GridSceneMgr.tapped(cell.x, cell.y)
    end,
    nil, nil,
    function(spread) zoomAt(Platform.Engine.Current.Input.PointerPosition, math.exp(spread / PINCH_PIXELS)) end,
    GROUND_LAYER, false)
end

local function shine(season)
  local color, strength, height, sky, mist = unpack(DAYLIGHT[season])
  sun.Color, sun.Intensity = color, strength
  sun.Transform.EulerAngles = Vector3(height, SUN_DIRECTION, 0)
  scene.Look.AmbientColor, scene.Look.FogColor = sky, mist
  camera.SceneObject:GetComponent(Platform.Camera).Background = mist
end

-- Places the camera where the client's look point, distance and tilt want it.
function GridSceneMgr.ResetCamera()
  camera.SceneObject:GetComponent(Platform.Camera).FieldOfView = scene.view_fov
  camera.EulerAngles = Vector3(scene:CalcCameraAngle(), 0, 0)
  middle = scene:GetPos() + middleOffset()
  camera.Position = middle - camera.Forward * scene:CalcCameraDist()

  -- Names keep their size, but grow in small windows.
  MapCities.Face(scene:CalcCameraAngle(), math.max(1, NAME_PIXELS / ScreenResizeHelper.height) / scene.view_scale)
end

-- Seasons count from 0, spring.
function GridSceneMgr.SetSeason(season)
  scene:SetSeason(season, true)
  MapCities.Refresh()
  MapWorks.Refresh()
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
  sun = Platform.SceneObject.New('Sun'):AddComponent(Platform.Sun)

  -- The sea lies all around, so the map ends at its four sides.
  scene.is_check_edge = false
  scene:BindChangeFunc_NPCCity(MapCities.Add, MapCities.Remove)
  scene:BindChangeFunc_Obj(function(row, column)
    MapWorks.Add(row, column)
    MapLands.Add(row, column)
  end, MapWorks.Remove)
  scene:BindChangeFunc_ResData(MapWorks.Learn)
  MapLands.Found(MapCities.HOME_ROW, MapCities.HOME_COLUMN, 1)
  MapLands.Show(true)
  scene:Open(MAP, VERSION, function()
    shine(scene:GetSeason())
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
