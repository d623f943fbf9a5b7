-- The stories: the opening is a timeline, whose clips call TimelineStoryMgr; the epilogue comes from story data.
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local SoundManager = GameEngine.SoundNS.SoundManager
local map = GameEngine.SceneNS.GridScene.instance
local MapCities = require 'GridScene/MapCities'
local StoryView = require 'UI/StoryView'
local Tween = require 'UI/Tween'

local Stories = {}

local OPENING = 'Data/Story/Opening.assetbundle'
local CROW = 'UI/Module/Story/Crow'
local FIRST_ROW, FIRST_COLUMN = 26, -22         -- where the opening starts, relative to the player's city: a river in the woods
local SAY = 1                                   -- id of the actions that show text

local crow

-- Functions for the timeline's clips. Each function receives the duration of the clip in seconds, and then the clip's strings.
TimelineStoryMgr = {}

function TimelineStoryMgr.ShowLine(_, speaker, key)
  StoryView:ShowLine(speaker, key)
end

function TimelineStoryMgr.PlaySound(_, event)
  SoundManager.PlayOneShot(event, HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN))
end

-- Moves the view to a cell, given relative to the player's city.
function TimelineStoryMgr.ScrollTo(seconds, row, column)
  GridSceneMgr.ScrollTo(MapCities.HOME_ROW + tonumber(row), MapCities.HOME_COLUMN + tonumber(column), seconds)
end

-- A crow flies across the sky.
function TimelineStoryMgr.FlyCrow(seconds)
  local sky = StoryView:Find 'Sky'
  crow = SkeletonMgr.instance:CreateUISkeleton(CROW, sky, function(figure)
    figure:PlayAni('fly', true)
    sky.SceneObject:GetComponent(MoveToWithSpd):MoveTo(StoryView.rect.Rect.width + 60, 0, seconds)
  end)
end

-- Plays the opening. Calls done() at the end, or at once if it can't be loaded.
function Stories.Open(done)
  if not StoryView.screen then
    return done()
  end
  local player = Platform.SceneObject.New('Opening'):AddComponent(Platform.TimelinePlayer)
  local timeline
  timeline = GameEngine.ResNS.LoadTimelineItem.New(OPENING, function(loaded)
    GridSceneMgr.LookAt(MapCities.HOME_ROW + FIRST_ROW, MapCities.HOME_COLUMN + FIRST_COLUMN)
    map:SetHexGridVisible(false)
    map:SetSightVisible(false)
    player.Timeline = loaded
    player:Play()
    StoryView:Play({
      Step = function(seconds)
        if seconds == 0 then
          player.Time = player.Time             -- setting the time in each frame pauses the timeline
        end
        return player.IsPlaying
      end,
      Stop = function()
        player:Stop()                           -- the object exists until the end of the frame
        player.SceneObject:Destroy()
        timeline:Dispose()
        if crow then
          crow:Dispose()
          crow = nil
        end

        -- After skipping, the view is the same as after the whole story.
        Tween.Stop 'glide'
        map:SetHexGridVisible(true)
        map:SetSightVisible(true)
        GridSceneMgr.GoHome()
      end,
    }, done)
  end, done)
  timeline:StartLoad(false)
end

-- Plays a story from the data. It hides the other screens before the data is loaded so that the player can't go elsewhere.
function Stories.Play(id)
  if not StoryView.screen then
    return
  end
  local stories = GameEngine.StoryNS.StoryDataMgr.instance
  local story, nodes
  stories:LoadFullData(function()
    story = stories:GetData(id)
    nodes = story:GetTimeLineList()[0]:GetNodeList()
  end, false, nil)

  local time, next = 0, 0
  StoryView:Play {
    Step = function(seconds)
      if not nodes then
        return not stories.loadcomplete         -- ends if the data can't be read
      end
      time = time + seconds * 1000
      if next < nodes.Length and time >= nodes[next].start_time then
        local action = nodes[next]:GetActionData()
        next = next + 1                         -- before it acts, so that a line that fails doesn't repeat
        if action.param_type == SAY then
          StoryView:ShowLine(action.param_string_array[0], action.param_string_array[1])
        end
      end
      return time < story:GetStoryRealTime()
    end,
    Stop = function() end,
  }
end

return Stories
