-- Connects the world map with the UI. Changes of the view are cross-faded.
require 'GridScene/GridSceneLegionMgr'
require 'GridScene/GridSceneMgr'
local City = require 'Game/City'
local Quests = require 'Game/Quests'
local Seasons = require 'Game/Seasons'
local Try = require 'Game/Try'
local CityVisit = require 'GridScene/CityVisit'
local MapArmies = require 'GridScene/MapArmies'
local MapCities = require 'GridScene/MapCities'
local MapEffects = require 'GridScene/MapEffects'
local MapEnemies = require 'GridScene/MapEnemies'
local MapFog = require 'GridScene/MapFog'
local Occupancy = require 'GridScene/Occupancy'
local ResourceSites = require 'GridScene/ResourceSites'
local Territories = require 'GridScene/Territories'
local Places = require 'Places/Places'
local Town = require 'Places/Town'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local ArmyView = require 'UI/ArmyView'
local CityView = require 'UI/CityView'
local MinimapView = require 'UI/MinimapView'
local PlaceView = require 'UI/PlaceView'
local Tween = require 'UI/Tween'

local CameraUtils = GameEngine.Utils.CameraUtils
local RenderTexture = require 'Platform.RenderTexture'
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local WorldMap = {}

-- A cell's index is row * ROW_LENGTH + column.
local ROW_LENGTH = 3000

-- Radius of resource sites in cells, and how they are outlined by owner: gray for nobody and enemies, the color of a level for the player
-- and allies.
local SITE_RADIUS = 2
local OUTLINES = {
  [0] = { relation = 0, level = 1 }, { relation = 1, level = 3 }, { relation = 1, level = 4 }, { relation = 0, level = 1 },
}

local clock = Platform.Engine.Current.Clock
local isOpen = false
local lastPause                                 -- the newest cover that pauses the game
local marked                                    -- index of the cell with the outlined resource site

-- Creates a rectangle that covers the screen, in front of the map and behind all views.
local function addCover(name)
  local rect = Platform.SceneObject.New(name):AddComponent(Platform.UIRect)
  rect:SetParent(Platform.SceneObject.Find('UIRoot/Canvas').Transform, false)
  rect:Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero)
  rect:SetAsFirstSibling()
  return rect.SceneObject:AddComponent(Platform.CanvasGroup)
end

local function findCamera()
  return CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D):GetComponent(Platform.Camera)
end

-- Stops drawing the map while something else fills the screen. Each call needs a call of Uncover.
function WorldMap.Cover()
  local camera = findCamera()
  camera.CoverCount = camera.CoverCount + 1
end

-- Draws the map again, and waits for its first frames, which take longer. The screen must stay covered meanwhile.
function WorldMap.Uncover()
  local camera = findCamera()
  camera.CoverCount = camera.CoverCount - 1
  Thread.WaitFrames(2)
end

-- Fades out a cover once the map behind it is loaded.
local function fadeOut(cover, done)
  WorldMap.Cover()
  GridSceneMgr.WhenLoaded(function()
    WorldMap.Uncover()
    Tween.Fade(cover, 0, 0.8, function()
      cover.SceneObject:Destroy()
      if done then
        done()
      end
    end)
  end)
end

-- Renders the map to a texture.
local function renderMap()
  local image = RenderTexture.New(ScreenResizeHelper.width, ScreenResizeHelper.height, 4)
  local camera = findCamera()
  camera.TargetTexture = image
  camera:Render()
  camera.TargetTexture = nil
  return image
end

-- Changes the map behind an image of its previous state, which fades out. The game can be paused meanwhile: otherwise armies would march
-- away from their own images.
local function crossFade(change, isPaused)
  if not isOpen then
    return change()
  end
  local cover, texture = addCover 'LastView', renderMap()
  if isPaused then
    clock.TimeScale, lastPause = 0, cover
  else
    -- Also cover the nameplates, since they move to their new positions at once.
    cover.Transform.SiblingIndex = cover.Transform.Parent:Find('MiddleLayer').SiblingIndex
  end
  local image = cover.SceneObject:AddComponent(Platform.RawImage)
  image.Texture, image.RaycastTarget = texture, false
  Try(change)                                   -- if it fails, the cover still disappears
  fadeOut(cover, function()
    texture:Destroy()
    if cover == lastPause then
      clock.TimeScale = 1
    end
  end)
end

-- The map's seasons start at 0.
local function setSeason()
  GridSceneMgr.SetSeason(Seasons.Index() - 1)
  Places.SetSeason(Seasons.Id())
end

-- The player's city and territory grow with his buildings.
local function grow(id, level)
  MapCities.UpdateHome()
  if id == 'keep' then
    GridSceneMgr.GrowTerritory(level)
  end
end

local function showBuilding(id)
  UIManager.Open(CityView)
  local card = CityView:Find('List/Content/' .. id)
  CityView:ScrollTo(card)
  Tween.Pulse(card, 0.06, 0.6)
end

local function openCity(id)
  if id == MapCities.HOME then
    PlaceView.Enter(Town)
    return
  end
  UIManager.Close(ArmyView)
  CityVisit.Enter(id, function()
    local city = MapCities.all[id]
    Quests.RecordDeed 'visit'
    UIManager.Open(PlaceView, city.city_name, 'map.owner.' .. Territories.OwnerAt(city.row, city.col))
  end)
end

-- Shows a hint about enemies or patrols on a cell. For enemies the player can choose an army. Returns false if nobody is there.
local function describeUnits(row, column)
  local enemy = MapArmies.EnemyAt(row, column)
  if enemy then
    UIManager.Hint(Texts('map.meet.' .. enemy.id))
    UIManager.Open(ArmyView, nil, enemy.id)
    return true
  end
  local isPatrol = MapArmies.IsPatrolAt(row, column)
  if isPatrol then
    UIManager.Hint(Texts 'map.meet.patrol')
  end
  return isPatrol
end

-- Called for taps on the map. A tap selects an army, or describes what is on the cell. Resource sites are also outlined.
local function onTapped(row, column, touched)
  local map = GameEngine.SceneNS.GridScene.instance
  if marked then
    map:RemoveHexBuff(marked)
    marked = nil
  end
  local army = MapArmies.Hovered() or not MapEnemies.Hovered() and MapArmies.ArmyAt(row, column)
  if army then
    map:ClearHexHighLight()
    UIManager.Open(ArmyView, army)
    return
  end
  if describeUnits(row, column) then
    map:ClearHexHighLight()
    return
  end
  local cell = touched and touched:match '@(%d+)_'
  local id = MapCities.At(row * ROW_LENGTH + column) or cell and MapCities.At(tonumber(cell))
  if id then
    map:ClearHexHighLight()
    openCity(id)
    return
  end

  map:ShowHexHighLight(row, column)
  if MapFog.Hides(row, column) then
    UIManager.Hint(Texts(Territories.IsWater(row, column) and 'land.unknown' or 'map.mist'))
    return
  end
  local owner, kind, level = Territories.OwnerAt(row, column), ResourceSites.At(row, column)
  if kind then
    marked = row * ROW_LENGTH + column
    map:AddHexBuff(row, column, SITE_RADIUS, OUTLINES[owner].level, OUTLINES[owner].relation)
    UIManager.Hint(Texts('map.works', {
      name = Texts('map.works.' .. kind), level = level, owner = Texts('map.owner.' .. owner),
    }))
  elseif Territories.IsWater(row, column) then
    UIManager.Hint(Texts(Territories.IsSea(row, column) and 'land.sea' or 'map.water'))
  else
    UIManager.Hint(Format.Sentence(Texts('map.owner.' .. owner)))
  end
end

-- Opens the map. Calls loaded() once everything in its first view is loaded.
function WorldMap.Open(loaded)
  setSeason()
  Seasons.changed:Add(function() crossFade(setSeason, true) end)
  GridSceneMgr.tapped:Add(onTapped)
  Town.tapped:Add(showBuilding)
  City.built:Add(grow)
  GridSceneMgr.Open(function()
    isOpen = true
    MapArmies.Open(function() GridSceneMgr.WhenLoaded(loaded) end)
    Try(MapEffects.Open)
    Thread.Start(function()
      while not MinimapView.screen do
        Thread.WaitFrames()
      end
      UIManager.Open(MinimapView)
    end)
  end)
end

-- Closes the map. The engine would keep it after the scripts have ended, but without the scene that contains it.
function WorldMap.Destroy()
  clock.TimeScale = 1
  local scene = GameEngine.SceneNS.GridScene.instance
  scene:Close()
  scene:Destroy()
  MarchPathLineHelper.instance:Destroy(true)
  Occupancy.Clear()
end

-- Returns to the player's own city.
function WorldMap.GoHome()
  if isOpen then
    crossFade(GridSceneMgr.GoHome)
  end
end

return WorldMap
