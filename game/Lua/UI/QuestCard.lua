-- The card of the first screen on which the adviser asks for something.
local Quests = require 'Game/Quests'
local Texts = require 'Texts/Texts'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local Motion = require 'UI/Motion'
local Rewards = require 'UI/Rewards'
local SeasonWheel = require 'UI/SeasonWheel'
local Sounds = require 'UI/Sounds'
local View = require 'UI/View'
local resources = require 'Tables/ResourceTable'

local QuestCard = View.New { template = 'Quest' }

local rewards = {}

function QuestCard:OnLoad()
  for _, resource in ipairs(resources) do
    local reward = self:Copy('Reward/Item', resource.id)
    reward:SetSprite('Icon', 'Global_Main', resource.id)
    rewards[resource.id] = reward
  end
  self:OnClick('Claim', function()
    Rewards.Fly(Quests.Current().reward)
    Quests.Claim()
    Sounds.Coins()
  end)

  -- Leads to where the quest can be done.
  self:OnClick('.', function()
    local quest = Quests.Current()
    if quest and quest.seasons then
      Motion.Pulse(SeasonWheel.rect, 0.1)
    elseif quest then
      UIManager.Open(quest.letters and LetterView or CityView)
    end
  end)
  Quests.changed:Add(function()
    self:Write()
    Motion.Pulse(self.rect, 0.04)
  end)
end

function QuestCard:Write()
  local quest = Quests.Current()
  self:Say('Adviser', Texts 'quest.adviser')
  self:Say('Claim/Text', Texts 'quest.claim')
  self:Say('Text', Texts('quest.' .. (quest and quest.id or 'none')))

  self:Show('Reward', quest ~= nil)
  self:Say('Reward/Text', Texts 'quest.reward')
  for id, reward in pairs(rewards) do
    local amount = quest and quest.reward[id]
    reward:Show('.', amount ~= nil)
    reward:Say('Text', tostring(amount))
  end
end

function QuestCard:Step()
  Rewards.Step()
  local quest = Quests.Current()
  local isDone = quest ~= nil and Quests.IsDone()
  self:Show('Claim', isDone)
  self:Say('Progress', quest and not isDone and ('%d / %d'):format(Quests.Reached(), quest.count) or '')
end

return QuestCard
