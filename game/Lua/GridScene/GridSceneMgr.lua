-- The world map: its camera, which hands move, its light and its cities. The client calls some of these functions by name.
local City = require 'Game/City'
local Seasons = require 'Game/Seasons'
local Signal = require 'Game/Signal'
local Banner = require 'GridScene/Banner'
local CityVisit = require 'GridScene/CityVisit'
local Flight = require 'GridScene/Flight'
local MapCities = require 'GridScene/MapCities'
local MapFoes = require 'GridScene/MapFoes'
local MapLands = require 'GridScene/MapLands'
local MapMists = require 'GridScene/MapMists'
local MapWeather = require 'GridScene/MapWeather'
local MapWorks = require 'GridScene/MapWorks'
local BarnTable = require 'Tables/BarnTable'
local Motion = require 'UI/Motion'

local CameraUtils = GameEngine.Utils.CameraUtils
local GridObjLoadItem = GameEngine.SceneNS.GridObjLoadItem
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local scene = GameEngine.SceneNS.GridScene.instance

-- tapped hears each tap on the map with the row and column of its cell, and the name of what was touched there, as templates
-- name their parts: 'floor@cell_template' or 'build@cell_building'.
-- A screen that waits for a place may set first: it hears taps before all others and returns true for those that it takes.
GridSceneMgr = { tapped = Signal.New() }

local VERSION = 1                               -- of the map's resource points; the game's own map has only one
local KINDS = { 2, 6, 90, 91, 92, 94, 96 }      -- the client's numbers of what stands on the map, last a city from near
local BLOCK = 10                                -- cells a side
local GROUND_LAYER = 'GRONDEL'
local NAME_PIXELS = 640                         -- windows lower than this show larger names
local MAP_MASK = Platform.Layers.MaskOf 'MapObject'
local PINCH_PIXELS = 700                        -- a pinch by this much zooms by the number e
local SUN_DIRECTION = 69                        -- degrees from north: the map's painted shadows fall that way

-- By season: the sun's colour, strength and height in degrees, the sky's light, and the mist that hides what is far away.
local DAYLIGHT = {
  [0] = { Color(1, 0.96, 0.84), 1.12, 50, Color(0.46, 0.52, 0.57), Color(0.89, 0.93, 0.89) },
  { Color(1, 0.92, 0.74), 1.3, 56, Color(0.43, 0.48, 0.55), Color(0.95, 0.93, 0.84) },
  { Color(1, 0.86, 0.66), 1.46, 42, Color(0.46, 0.47, 0.55), Color(0.95, 0.88, 0.79) },
  { Color(1, 0.94, 0.83), 1.45, 38, Color(0.48, 0.56, 0.72), Color(0.88, 0.92, 0.97) },
}

-- A part of the camera's distance. What is nearer is not drawn: depth would be too coarse for roads and shadows.
local NEAR = 0.25
local FIRST_SCALE = 0.75                        -- shows all armies at home

local camera, lens, sun
local dragFrom
local middle                                    -- the place of the ground in the middle of the screen
local endGuest                                  -- leads back from the scene that has the map's place on the screen

-- The middle of the screen lies beside the look point, since the client keeps more of the map on that side.
local function middleOffset()
  local height = scene.view_height / scene.view_scale
  local offset = Vector3(height * ScreenResizeHelper.width / ScreenResizeHelper.height / 4 + 20, 0, height / 8)
  return offset * CityVisit.Aside(height)
end

-- The place of the ground that a pixel shows.
local function groundAt(pixel)
  local eye = camera.Position
  local way = lens:ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)) - eye
  return eye - way * (eye.y / way.y)
end

-- The row and column of the cell under the pointer. Names mean their cities, and signs their foes.
local function cellAt(pixel)
  local foe = MapFoes.Signed()
  if foe then
    return MapFoes.At(foe)
  end
  local city = MapCities.NamedAt(pixel, lens)
  local place = city and HexCoordinates.RCIndexToWorld(city) or groundAt(pixel)
  local cell = HexCoordinates.WorldToRC(place.x, place.z)
  return cell.x, cell.y
end

local function moveTo(place)
  scene:SetPos(place, false)
  GridSceneMgr.ResetCamera()
end

local function zoomAt(pixel, factor)
  if endGuest then
    return
  end
  if CityVisit.IsGoingOn() then
    if factor < 1 then
      CityVisit.Leave()
    end
    return
  end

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

-- Lets fingers move the map. Other scenes that did so before give them back with it.
function GridSceneMgr.Listen()
  -- A flick in the scene before must not slide the map.
  TouchSceneHelper.instance:ResetTouch()
  TouchSceneHelper.instance:EnableTouch(lens, true,
    function() dragFrom = scene:GetPos() end,
    function(way)
      if not CityVisit.IsMoving() then
        moveTo(dragFrom + way)
      end
    end,
    function(tap)
      if CityVisit.IsGoingOn() or Platform.Engine.Current.Ui.Events.IsSecondClick then
        return
      end
      local row, column = cellAt(tap.Position)
      if GridSceneMgr.first and GridSceneMgr.first(row, column) then
        return
      end
      local isHit, hit = Platform.Engine.Current.Collisions:CastRay(lens:ScreenPointToRay(tap.Position), math.huge, MAP_MASK)
      GridSceneMgr.tapped(row, column, isHit and hit.SceneObject.Name or nil)
    end,
    nil, nil,
    function(spread) zoomAt(Platform.Engine.Current.Input.PointerPosition, math.exp(spread / PINCH_PIXELS)) end,
    GROUND_LAYER, false)
end

-- Lights the map, or the scene that has its place, as the season does.
function GridSceneMgr.Shine()
  local color, strength, height, sky, mist = unpack(DAYLIGHT[scene:GetSeason()])
  sun.Color, sun.Intensity = color, strength
  sun.Transform.EulerAngles = Vector3(height, SUN_DIRECTION, 0)
  scene.Look.AmbientColor, scene.Look.AmbientIntensity, scene.Look.FogColor = sky, 1, mist
  lens.Background = mist

  -- It counts distances of the map's own camera.
  scene.Look.HasFog = not endGuest
end

-- Lets another scene have the screen, and with it the camera and the light, until somebody wants to see the map: enter begins it,
-- and leave ends it.
function GridSceneMgr.GiveWay(enter, leave)
  CityVisit.LeaveFor(function()
    GridSceneMgr.TakeBack()
    Flight.Stop()
    TouchSceneHelper.instance:SetTouchState(false)

    -- The player's city stands on the map's land, where a tap has outlined a cell, or what works reach.
    scene:ClearHexHighLight()
    scene:ClearBuff()
    endGuest = leave
    Banner.ShowAll(false)
    enter()
  end)
end

-- Whether another scene has the map's place.
function GridSceneMgr.IsAway()
  return endGuest ~= nil
end

function GridSceneMgr.TakeBack()
  local leave = endGuest
  endGuest = nil
  if leave then
    leave()
    GridSceneMgr.SetSeason(Seasons.Index() - 1)
    Flight.Start(GridSceneMgr.ResetCamera)
    GridSceneMgr.Listen()
    Banner.ShowAll(true)
  end
end

-- Shows the map again, also instead of what the player has called while a visit ends.
function GridSceneMgr.GoBack()
  CityVisit.LeaveFor(GridSceneMgr.TakeBack)
end

-- Places the camera where the client's look point, distance and tilt want it.
function GridSceneMgr.ResetCamera()
  local offset, city = middleOffset(), CityVisit.Middle()
  if city and offset.x > 0 then
    scene:SetPos(city - offset, false)
  end
  middle = scene:GetPos() + offset
  if endGuest then
    return
  end
  local distance = scene:CalcCameraDist()
  lens.FieldOfView, lens.NearClip = scene.view_fov, distance * NEAR
  camera.EulerAngles = Vector3(math.max(scene:CalcCameraAngle(), scene.min_angle), 0, 0)
  camera.Position = middle - camera.Forward * distance

  -- Names keep their size, but grow in small windows. Tall ones show the land larger, not them.
  local width, height = ScreenResizeHelper.width, ScreenResizeHelper.height
  MapCities.Face(scene:CalcCameraAngle(), math.max(NAME_PIXELS, math.min(width, height)) / height / scene.view_scale)
end

-- Calls back once trees, hills, roads, fields, works and cities of the view are there. Their bundles answer in the order in which
-- they are asked, so one more object of each kind comes last.
function GridSceneMgr.WhenShown(done)
  local items, left = {}, #KINDS
  local function ended()
    left = left - 1
  end
  for i, kind in ipairs(KINDS) do
    items[i] = GridObjLoadItem.New(kind, 1, 1, scene:GetSeason(), false, ended, ended)
    items[i]:StartLoad()
  end
  Thread.Start(function()
    while left > 0 do
      Thread.WaitFrames()
    end
    for _, item in ipairs(items) do
      item:Dispose()
    end
    Thread.WaitFrames(2)
    done()
  end)
end

-- Seasons count from 0, spring.
function GridSceneMgr.SetSeason(season)
  local isNew = season ~= scene:GetSeason()
  scene:SetSeason(season, true)
  MapWorks.Refresh()
  MapCities.Grow()
  if sun then
    if isNew then
      MapWeather.Change()
    end
    GridSceneMgr.Shine()
  end
end

-- Moves the map below another scene, or where a visit ends.
function GridSceneMgr.MoveTo(row, column)
  moveTo(HexCoordinates.RCToWorld(row, column) - middleOffset())
end

-- Shows a cell in the middle of the screen. A visit, or another scene, ends before.
function GridSceneMgr.LookAt(row, column)
  CityVisit.LeaveFor(function()
    GridSceneMgr.TakeBack()
    Flight.Stop()
    TouchSceneHelper.instance:ResetTouch()
    GridSceneMgr.MoveTo(row, column)
  end)
end

-- Moves the view softly to a cell.
function GridSceneMgr.Glide(row, column, seconds)
  local from, to = middle, HexCoordinates.RCToWorld(row, column)
  Motion.Start('glide', seconds, function(t) moveTo(from + (to - from) * t - middleOffset()) end)
end

-- Lets the player's land grow with his keep.
function GridSceneMgr.GrowLand(level)
  MapLands.Found(MapCities.HOME, level)
  local firstRow, firstColumn, endRow, endColumn = scene:GetViewPort()
  for row = firstRow / BLOCK, endRow / BLOCK - 1 do
    for column = firstColumn / BLOCK, endColumn / BLOCK - 1 do
      MapLands.Add(row, column)
    end
  end
  scene:RefrashHexShow()
end

-- The row and column in the middle of the screen.
function GridSceneMgr.Middle()
  local cell = HexCoordinates.WorldToRC(middle.x, middle.z)
  return cell.x, cell.y
end

-- The row and column under the pointer.
function GridSceneMgr.Pointed()
  return cellAt(Platform.Engine.Current.Input.PointerPosition)
end

-- Shows the player's own city.
function GridSceneMgr.GoHome()
  GridSceneMgr.LookAt(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
end

-- Opens the map; onReady comes once it can be seen.
function GridSceneMgr.Open(onReady)
  camera = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform
  lens = camera.SceneObject:GetComponent(Platform.Camera)
  CameraUtils.Set3DCameraCullMaskState(false)
  sun = Platform.SceneObject.New('Sun'):AddComponent(Platform.Sun)

  -- The sea lies all around, so the map ends at its four sides.
  scene.is_check_edge = false
  scene:BindChangeFunc_NPCCity(MapCities.Add, MapCities.Remove)
  scene:BindChangeFunc_Obj(function(row, column)
    MapWorks.Add(row, column)
    MapLands.Add(row, column)
    MapMists.Add(row, column)
  end, MapWorks.Remove)
  scene:BindChangeFunc_ResData(MapWorks.Learn)
  MapCities.Open()
  MapLands.Found(MapCities.HOME, City.Level 'keep')
  MapMists.Open()
  scene:SetHexGridVisible(true)
  scene:Open(MapCities.MAP, VERSION, function()
    MapWeather.Open(scene:GetRCState(MapCities.HOME_ROW, MapCities.HOME_COLUMN))
    GridSceneMgr.Shine()
    scene.view_scale = FIRST_SCALE
    GridSceneMgr.GoHome()
    GridSceneMgr.Listen()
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

-- Edits of the map tell of cities that come, move and go, and of fields and mines that are taken away. Nobody edits it while it is
-- played, so nothing has to change here.
function GridSceneMgr.NpcCityAddFunc() end
function GridSceneMgr.NpcCityDelFunc() end
function GridSceneMgr.EditorDeleteClientResInfo() end

-- The granaries of a map, for the tools of its makers. Only the game's own map has some.
function GridSceneMgr.GetNpcBarnConfig(map)
  return map == 0 and BarnTable or nil
end
