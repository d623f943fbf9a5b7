-- Stories: the land between two dark bars, and who says what. All other screens make room meanwhile.
local Texts = require 'Texts/Texts'
local MainView = require 'UI/MainView'
local MinimapView = require 'UI/MinimapView'
local ResourceBar = require 'UI/ResourceBar'
local View = require 'UI/View'

local StoryView = View.New { template = 'UI/Module/Story/Story.assetbundle', closesOnBack = true }

local PORTRAITS = { orik = 'adviser' }          -- who has none tells the story
local SPEAKER, WORDS = 60, 660                  -- from a portrait's middle to the words, and their width

local others = { MainView, MinimapView, ResourceBar }

local playing                                   -- what plays: its Step answers false at the end, Stop ends it
local ended

function StoryView:OnLoad()
  self:OnClick('Skip', function() self:End() end)
end

-- Who speaks stands left of the words, in the middle of a wide screen.
function StoryView:Place(width)
  local left = math.max(-WORDS / 2 - SPEAKER, SPEAKER - width / 2)
  self:Find('Speaker').AnchoredPosition = Vector2(left, 66)
  self:Find('Name').AnchoredPosition = Vector2(left + SPEAKER, 112)
  self:Find('Text').AnchoredPosition = Vector2(left + SPEAKER, 84)
  self:Find('Text').SizeDelta = Vector2(math.min(WORDS, width - 2.5 * SPEAKER), 64)
end

-- Plays something between the bars; done comes after its end, skipped or not.
function StoryView:Play(story, done)
  playing, ended = story, done
  for _, view in ipairs(others) do
    UIManager.Close(view)
  end
  UIManager.Open(self)
end

function StoryView:End()
  if playing then
    playing.Stop()
    playing = nil
    UIManager.Close(self)
    for _, view in ipairs(others) do
      UIManager.Open(view)
    end
    if ended then
      ended()
    end
  end
end

-- The key that leads back skips the rest.
StoryView.GoBack = StoryView.End

function StoryView:Write()
  self:Say('Skip/Text', Texts 'story.skip')
  self:Tell('teller', nil)
end

-- Shows who speaks, and the words.
function StoryView:Tell(speaker, key)
  local portrait = PORTRAITS[speaker]
  self:Show('Speaker', portrait ~= nil)
  if portrait then
    self:SetSprite('Speaker', 'Global_Hero', portrait)
  end
  self:Say('Name', portrait and Texts('story.' .. speaker) or '')
  self:Say('Text', key and Texts(key) or '')
end

-- A story waits for who has minimised the window.
function StoryView:Step(seconds)
  if playing and not playing.Step(Platform.Engine.Current.IsPaused and 0 or seconds) then
    self:End()
  end
end

return StoryView
