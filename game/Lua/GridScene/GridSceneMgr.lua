-- The world map: camera, touch input, lighting and cities. The engine calls some of these functions by name.
local City = require 'Game/City'
local Seasons = require 'Game/Seasons'
local Signal = require 'Game/Signal'
local Try = require 'Game/Try'
local CameraFlight = require 'GridScene/CameraFlight'
local CityVisit = require 'GridScene/CityVisit'
local MapCities = require 'GridScene/MapCities'
local MapEnemies = require 'GridScene/MapEnemies'
local MapFog = require 'GridScene/MapFog'
local MapWeather = require 'GridScene/MapWeather'
local Nameplate = require 'GridScene/Nameplate'
local ResourceSites = require 'GridScene/ResourceSites'
local Territories = require 'GridScene/Territories'
local BarnTable = require 'Tables/BarnTable'
local Tween = require 'UI/Tween'

local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local scene = GameEngine.SceneNS.GridScene.instance

-- tapped(row, column, part) is raised for each tap on the map. part is the name of the touched object, such as
-- 'floor@<cell>_<template>' or 'build@<cell>_<building>', or nil.
-- A screen that asks for a cell may set interceptTap(row, column), which is called first and returns true to consume the tap.
GridSceneMgr = { tapped = Signal.New() }

local VERSION = 1                               -- of the map's resource sites; the game's map has only one
local BLOCK_SIZE = 10                           -- cells per side
local GROUND_LAYER = 'GRONDEL'
local NAME_PIXELS = 640                         -- names grow in smaller windows
local MAP_MASK = Platform.Layers.MaskOf 'MapObject'
local PINCH_PIXELS = 700                        -- pinch distance that zooms by a factor of e
local SUN_DIRECTION = 69                        -- degrees from north, to match the shadows painted into the map

-- By season: color, intensity and elevation (degrees) of the sun, ambient color, fog color.
local DAYLIGHT = {
  [0] = { Color(1, 0.96, 0.84), 1.12, 50, Color(0.46, 0.52, 0.57), Color(0.89, 0.93, 0.89) },
  { Color(1, 0.92, 0.74), 1.3, 56, Color(0.43, 0.48, 0.55), Color(0.95, 0.93, 0.84) },
  { Color(1, 0.86, 0.66), 1.46, 42, Color(0.46, 0.47, 0.55), Color(0.95, 0.88, 0.79) },
  { Color(1, 0.94, 0.83), 1.45, 38, Color(0.48, 0.56, 0.72), Color(0.88, 0.92, 0.97) },
}

-- Near clip plane as a fraction of the camera distance. If it were closer, depth precision would be too low for roads and shadows.
local NEAR = 0.25
local FIRST_SCALE = 0.75                        -- initial zoom, which shows all armies at home

local cameraTransform, camera, sun
local dragFrom
local center                                    -- the ground position in the screen center
local closeScene                                -- closes the scene that replaces the map, or nil

-- The screen center relative to the camera target. They differ, since the engine loads more of the map on that side of the target.
local function centerOffset()
  local height = scene.view_height / scene.view_scale
  local offset = Vector3(height * ScreenResizeHelper.width / ScreenResizeHelper.height / 4 + 20, 0, height / 8)
  return offset * CityVisit.OffsetFactor(height)
end

-- The ground position under a pixel.
local function groundAt(pixel)
  local origin = cameraTransform.Position
  local direction = camera:ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)) - origin
  return origin - direction * (origin.y / direction.y)
end

-- The row and column of the cell under a pixel. On a city's name this is the city's cell, and on an enemy's nameplate the enemy's cell.
local function cellAt(pixel)
  local enemy = MapEnemies.Hovered()
  if enemy then
    return MapEnemies.CellOf(enemy)
  end
  local city = MapCities.CellOfNameAt(pixel, camera)
  local position = city and HexCoordinates.RCIndexToWorld(city) or groundAt(pixel)
  local cell = HexCoordinates.WorldToRC(position.x, position.z)
  return cell.x, cell.y
end

local function moveTo(position)
  scene:SetPos(position, false)
  GridSceneMgr.ResetCamera()
end

local function clampScale(scale)
  return math.max(scene.min_scale, math.min(scale, scene.max_scale))
end

local function zoomAt(pixel, factor)
  if closeScene then
    return
  end
  if CityVisit.IsActive() then
    if factor < 1 then
      CityVisit.Leave()
    end
    return
  end

  local scale = clampScale(scene.view_scale * factor)
  if scale == scene.view_scale then
    return
  end

  -- Keep the position under this pixel fixed.
  local position = groundAt(pixel)
  scene.view_scale = scale
  GridSceneMgr.ResetCamera()
  moveTo(scene:GetPos() + position - groundAt(pixel))
end

-- Enables touch input for the map, also after another scene has used it.
function GridSceneMgr.EnableTouch()
  -- Otherwise a flick in the previous scene would scroll the map.
  TouchSceneHelper.instance:ResetTouch()
  TouchSceneHelper.instance:EnableTouch(camera, true,
    function() dragFrom = scene:GetPos() end,
    function(offset)
      if not CityVisit.IsMoving() then
        moveTo(dragFrom + offset)
      end
    end,
    function(tap)
      if CityVisit.IsActive() or Platform.Engine.Current.UI.Events.IsSecondClick then
        return
      end
      local row, column = cellAt(tap.Position)
      if GridSceneMgr.interceptTap and GridSceneMgr.interceptTap(row, column) then
        return
      end
      local isHit, hit = Platform.Engine.Current.Collisions:Raycast(camera:ScreenPointToRay(tap.Position), math.huge, MAP_MASK)
      GridSceneMgr.tapped(row, column, isHit and hit.SceneObject.Name or nil)
    end,
    nil, nil,
    function(spread, pinch) zoomAt(pinch.Position, math.exp(spread / PINCH_PIXELS)) end,
    GROUND_LAYER, false)
end

-- Applies the season's light to the map, or to the scene that replaces it.
function GridSceneMgr.ApplyLight()
  local color, intensity, height, ambient, fog = unpack(DAYLIGHT[scene:GetSeason()])
  sun.Color, sun.Intensity = color, intensity
  sun.Transform.EulerAngles = Vector3(height, SUN_DIRECTION, 0)
  scene.Environment.AmbientColor, scene.Environment.AmbientIntensity, scene.Environment.FogColor = ambient, 1, fog
  camera.BackgroundColor = fog

  -- Fog distances are relative to the map's own camera.
  scene.Environment.HasFog = not closeScene
end

-- Replaces the map by another scene until the map is needed again. enter() opens the scene, which may use the camera and the light; leave()
-- closes it.
function GridSceneMgr.OpenScene(enter, leave)
  CityVisit.RunOnMap(function()
    GridSceneMgr.CloseScene()
    CameraFlight.Stop()
    TouchSceneHelper.instance:SetTouchState(false)

    -- The player's city stands on the map's terrain, so hide selected cells and the ranges of resource sites.
    scene:ClearHexHighLight()
    scene:ClearBuff()
    closeScene = leave
    Nameplate.ShowAll(false)
    enter()
  end)
end

-- Whether another scene replaces the map.
function GridSceneMgr.IsHidden()
  return closeScene ~= nil
end

function GridSceneMgr.CloseScene()
  local leave = closeScene
  closeScene = nil
  if leave then
    leave()
    GridSceneMgr.SetSeason(Seasons.Index() - 1)
    CameraFlight.Start(GridSceneMgr.ResetCamera)
    GridSceneMgr.EnableTouch()
    Nameplate.ShowAll(true)
  end
end

-- Returns to the map from a city or another scene. This also closes a scene that the player has opened while leaving a city.
function GridSceneMgr.GoBack()
  CityVisit.RunOnMap(GridSceneMgr.CloseScene)
end

-- Positions the camera according to the engine's target, distance and tilt.
function GridSceneMgr.ResetCamera()
  local offset, city = centerOffset(), CityVisit.Center()
  if city and offset.x > 0 then
    scene:SetPos(city - offset, false)
  end
  center = scene:GetPos() + offset
  if closeScene then
    return
  end
  local distance = scene:CalcCameraDist()
  camera.FieldOfView, camera.NearClip = scene.view_fov, distance * NEAR
  cameraTransform.EulerAngles = Vector3(math.max(scene:CalcCameraAngle(), scene.min_angle), 0, 0)
  cameraTransform.Position = center - cameraTransform.Forward * distance

  -- Names have a constant size on the screen, and a larger one in small windows. Portrait windows enlarge the land, but not the names.
  local width, height = ScreenResizeHelper.width, ScreenResizeHelper.height
  MapCities.FaceCamera(scene:CalcCameraAngle(), math.max(NAME_PIXELS, math.min(width, height)) / height / scene.view_scale)
end

-- Calls done() in a thread once everything in view is loaded.
function GridSceneMgr.WhenLoaded(done)
  Thread.Start(function()
    repeat
      Thread.WaitFrames(2)                      -- new cities request their models in the next frame
    until not scene.IsLoading
    done()
  end)
end

-- season is 0 (spring) to 3.
function GridSceneMgr.SetSeason(season)
  local isNew = season ~= scene:GetSeason()
  scene:SetSeason(season, true)
  ResourceSites.Refresh()
  MapCities.UpdateHome()
  if sun then
    if isNew then
      MapWeather.Change()
    end
    GridSceneMgr.ApplyLight()
  end
end

-- Centers the map on a cell. Doesn't close a scene or visit that covers the map.
function GridSceneMgr.MoveTo(row, column)
  moveTo(HexCoordinates.RCToWorld(row, column) - centerOffset())
end

-- Centers the map on a cell, after closing any visit or other scene.
function GridSceneMgr.LookAt(row, column)
  CityVisit.RunOnMap(function()
    GridSceneMgr.CloseScene()
    CameraFlight.Stop()
    TouchSceneHelper.instance:ResetTouch()
    GridSceneMgr.MoveTo(row, column)
  end)
end

-- Scrolls the map smoothly to a cell.
function GridSceneMgr.ScrollTo(row, column, seconds)
  local from, to = center, HexCoordinates.RCToWorld(row, column)
  Tween.Start('glide', seconds, function(t) moveTo(from + (to - from) * t - centerOffset()) end)
end

-- Extends the player's territory to match the level of his keep.
function GridSceneMgr.GrowTerritory(level)
  Territories.Calculate(MapCities.HOME, level)
  local firstRow, firstColumn, endRow, endColumn = scene:GetViewPort()
  for row = firstRow / BLOCK_SIZE, endRow / BLOCK_SIZE - 1 do
    for column = firstColumn / BLOCK_SIZE, endColumn / BLOCK_SIZE - 1 do
      Territories.ShowBlock(row, column)
    end
  end
  scene:RefrashHexShow()
end

-- The row and column of the cell in the screen center.
function GridSceneMgr.CenterCell()
  local cell = HexCoordinates.WorldToRC(center.x, center.z)
  return cell.x, cell.y
end

-- The row and column of the cell under the pointer.
function GridSceneMgr.HoveredCell()
  return cellAt(Platform.Engine.Current.Input.PointerPosition)
end

function GridSceneMgr.GoHome()
  GridSceneMgr.LookAt(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
end

-- Opens the map and calls onReady() once it is visible.
function GridSceneMgr.Open(onReady)
  cameraTransform = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform
  camera = cameraTransform.SceneObject:GetComponent(Platform.Camera)
  CameraUtils.Set3DCameraCullMaskState(false)
  sun = Platform.SceneObject.New('Sun'):AddComponent(Platform.Sun)

  -- The map is surrounded by sea, so only its four sides limit the view.
  scene.is_check_edge = false
  scene:BindChangeFunc_NPCCity(MapCities.Add, MapCities.Remove)
  scene:BindChangeFunc_Obj(function(row, column)
    ResourceSites.ShowBlock(row, column)
    Territories.ShowBlock(row, column)
    MapFog.ShowBlock(row, column)
  end, ResourceSites.HideBlock)
  scene:BindChangeFunc_ResData(ResourceSites.AddSites)

  -- If a part of the map fails, the others still open.
  Try(MapCities.Open)
  Try(Territories.Calculate, MapCities.HOME, City.Level 'keep')
  Try(MapFog.Open)
  scene:SetHexGridVisible(true)
  scene:Open(MapCities.MAP, VERSION, function()
    Try(MapWeather.Open, scene:GetRCState(MapCities.HOME_ROW, MapCities.HOME_COLUMN))
    Try(GridSceneMgr.ApplyLight)
    scene.view_scale = clampScale(FIRST_SCALE)
    Try(GridSceneMgr.GoHome)
    Try(GridSceneMgr.EnableTouch)
    ScreenResizeHelper.AddCallback(function() moveTo(center - centerOffset()) end)
    if onReady then
      onReady()
    end
  end)
end

-- The id of the map editor's building on a cell, for the engine's zoom into cities. Negative, since the game has no such buildings.
function GridSceneMgr.GetRCItemUID()
  return -1
end

-- Called by the engine when the cities or resource sites of a map are edited, which doesn't happen during the game.
function GridSceneMgr.NpcCityAddFunc() end
function GridSceneMgr.NpcCityDelFunc() end
function GridSceneMgr.EditorDeleteClientResInfo() end

-- Granaries of a map, for the map designers' tools. Only map 0 has some.
function GridSceneMgr.GetNpcBarnConfig(map)
  return map == 0 and BarnTable or nil
end
