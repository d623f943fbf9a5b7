-- The world map behind the screens. A painted valley stands before it until it has opened.
require 'GridScene/GridSceneLegionMgr'
require 'GridScene/GridSceneMgr'
local Seasons = require 'Game/Seasons'
local Motion = require 'UI/Motion'

local WorldMap = {}

local isOpen = false

local function paintValley()
  local valley = Platform.SceneObject.New('Valley')
  local rect = valley:AddComponent(Platform.UIRect)
  rect:SetParent(Platform.SceneObject.Find('UIRoot/Canvas').Transform, false)
  rect:Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero)
  rect:SetAsFirstSibling()
  Plugins.UI.CommonBG.Instance:AddBG(rect)
  return valley
end

-- The map counts seasons from 0.
local function setSeason(index)
  GridSceneMgr.SetSeason(index - 1)
end

function WorldMap.Open()
  local valley = paintValley()
  setSeason(Seasons.Index())
  Seasons.changed:Add(setSeason)
  GridSceneMgr.Open(function()
    isOpen = true
    Motion.Fade(valley:AddComponent(Platform.CanvasGroup), 0, 0.8, function() valley:Destroy() end)
  end)
end

-- Shows the player's own city again.
function WorldMap.GoHome()
  if isOpen then
    GridSceneMgr.GoHome()
  end
end

return WorldMap
