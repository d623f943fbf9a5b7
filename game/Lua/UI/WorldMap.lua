-- The world map behind the screens. A painted valley stands before it until it has opened; later one view melts into the next.
require 'GridScene/GridSceneLegionMgr'
require 'GridScene/GridSceneMgr'
local MapCities = require 'GridScene/MapCities'
local Seasons = require 'Game/Seasons'
local CityView = require 'UI/CityView'
local Motion = require 'UI/Motion'

local CameraUtils = GameEngine.Utils.CameraUtils
local RenderTexture = require 'Platform.RenderTexture'
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local WorldMap = {}

-- Seconds until trees and cities stand where they belong.
local LOADING, MOVING = 0.35, 0.1

local isOpen = false

-- A rectangle as large as the screen, before the map and behind all screens.
local function addCover(name)
  local rect = Platform.SceneObject.New(name):AddComponent(Platform.UIRect)
  rect:SetParent(Platform.SceneObject.Find('UIRoot/Canvas').Transform, false)
  rect:Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero)
  rect:SetAsFirstSibling()
  return rect.SceneObject:AddComponent(Platform.CanvasGroup)
end

-- Fades a cover after a moment.
local function lift(cover, wait, done)
  Motion.Start(cover.InstanceId, wait, function() end, function()
    Motion.Fade(cover, 0, 0.8, function()
      cover.SceneObject:Destroy()
      if done then
        done()
      end
    end)
  end)
end

-- A picture of the map as it is now.
local function takePicture()
  local picture = RenderTexture.New(ScreenResizeHelper.width, ScreenResizeHelper.height, 4)
  local camera = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D):GetComponent(Platform.Camera)
  camera.Target = picture
  camera:Render()
  camera.Target = nil
  return picture
end

-- Changes the map behind a picture of what it was.
local function melt(change, wait)
  if isOpen then
    local cover, picture = addCover 'LastView', takePicture()
    local image = cover.SceneObject:AddComponent(Platform.RawImage)
    image.Texture, image.RaycastTarget = picture, false
    lift(cover, wait, function() picture:Destroy() end)
  end
  change()
end

-- The map counts seasons from 0.
local function setSeason()
  GridSceneMgr.SetSeason(Seasons.Index() - 1)
end

function WorldMap.Open()
  local valley = addCover 'Valley'
  Plugins.UI.CommonBG.Instance:AddBG(valley.SceneObject.Transform)
  setSeason()
  Seasons.changed:Add(function() melt(setSeason, LOADING) end)
  GridSceneMgr.tapped:Add(function(row, column)
    if MapCities.IsHome(row, column) then
      UIManager.Open(CityView)
    end
  end)
  GridSceneMgr.Open(function()
    isOpen = true
    lift(valley, LOADING)
  end)
end

-- Gives the map back: the client keeps it when the scripts end, but not the scene in which it stands.
function WorldMap.Destroy()
  local scene = GameEngine.SceneNS.GridScene.instance
  scene:Close()
  scene:Destroy()
end

-- Shows the player's own city again.
function WorldMap.GoHome()
  if isOpen then
    melt(GridSceneMgr.GoHome, MOVING)
  end
end

return WorldMap
