-- Plays stories: the map between two dark bars, with subtitles. Meanwhile all other screens are closed, and the map has no labels.
local Try = require 'Game/Try'
local MapCities = require 'GridScene/MapCities'
local Nameplate = require 'GridScene/Nameplate'
local Texts = require 'Texts/Texts'
local MainView = require 'UI/MainView'
local MinimapView = require 'UI/MinimapView'
local ResourceBar = require 'UI/ResourceBar'
local View = require 'UI/View'

local StoryView = View.New { template = 'UI/Module/Story/Story.assetbundle', closesOnBack = true, isOptional = true }

local PORTRAITS = { orik = 'adviser' }          -- speakers without a portrait are narrators
local TEXT_OFFSET, TEXT_WIDTH = 60, 660         -- the offset is from the center of the portrait
local portraitX                                 -- from the center of the screen

local others = { MainView, MinimapView, ResourceBar }

local playing                                   -- the current story: Step(seconds) returns false at the end, Stop() cleans up
local onEnd                                     -- called once the story is over or skipped, or nil

function StoryView:OnLoad()
  self:OnClick('Skip', function() self:End() end)
end

-- Places the text right of the portrait. Narrators have no portrait, so their text is centered.
local function placeText(view)
  local text, isNarration = view:Find 'Text', not view:Find('Speaker').SceneObject.ActiveSelf
  text.AnchoredPosition = Vector2(isNarration and -text.SizeDelta.x / 2 or portraitX + TEXT_OFFSET, 84)
  view:Get('Text', Platform.Text).Alignment = isNarration and Platform.TextAlignment.UpperCenter or Platform.TextAlignment.UpperLeft
end

function StoryView:Layout(width)
  portraitX = math.max(-TEXT_WIDTH / 2 - TEXT_OFFSET, TEXT_OFFSET - width / 2)
  self:Find('Speaker').AnchoredPosition = Vector2(portraitX, 66)
  self:Find('Name').AnchoredPosition = Vector2(portraitX + TEXT_OFFSET, 112)
  self:Find('Text').SizeDelta = Vector2(math.min(TEXT_WIDTH, width - 2.5 * TEXT_OFFSET), 64)
  placeText(self)
end

local function showLabels(areShown)
  Nameplate.ShowAll(areShown)
  MapCities.ShowNames(areShown)
end

-- Plays a story between the bars, and skips the rest of the previous one. Calls done() at its end, also if it is skipped.
function StoryView:Play(story, done)
  self:End()
  playing, onEnd = story, done
  Try(showLabels, false)                        -- if it fails, the story still starts
  for _, view in ipairs(others) do
    UIManager.Close(view)
  end
  UIManager.Open(self)
  if not self.isOpen then
    self:End()                                  -- otherwise the other screens would stay closed
  end
end

function StoryView:End()
  if playing then
    Try(playing.Stop)                           -- if it fails, the story still ends
    playing = nil
    Try(showLabels, true)
    UIManager.Close(self)
    for _, view in ipairs(others) do
      UIManager.Open(view)
    end
    if onEnd then
      onEnd()
    end
  end
end

-- The back key skips the rest of the story.
StoryView.GoBack = StoryView.End

function StoryView:Refresh()
  self:SetText('Skip/Text', Texts 'story.skip')
  self:ShowLine('teller', nil)
end

-- Shows a text and who says it.
function StoryView:ShowLine(speaker, key)
  local portrait = PORTRAITS[speaker]
  self:Show('Speaker', portrait ~= nil)
  if portrait then
    self:SetSprite('Speaker', 'Global_Hero', portrait)
  end
  self:SetText('Name', portrait and Texts('story.' .. speaker) or '')
  self:SetText('Text', key and Texts(key) or '')
  placeText(self)
end

-- Stories pause while the window is minimized.
function StoryView:Step(seconds)
  if playing and not playing.Step(Platform.Engine.Current.IsPaused and 0 or seconds) then
    self:End()
  end
end

return StoryView
