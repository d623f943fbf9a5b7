-- The card on the main screen with the current quest.
local Quests = require 'Game/Quests'
local Format = require 'Texts/Format'
local Texts = require 'Texts/Texts'
local Links = require 'UI/Links'
local Rewards = require 'UI/Rewards'
local Sounds = require 'UI/Sounds'
local Tween = require 'UI/Tween'
local View = require 'UI/View'
local resources = require 'Tables/ResourceTable'

local QuestCard = View.New { template = 'Quest' }

local rewards = {}

-- Claims the reward of a completed quest, or leads to where the player can complete it.
local function onClick()
  if not Quests.IsDone() then
    return Links.Open(Quests.Current().link)
  end
  Rewards.Fly(Quests.Current().reward)
  Quests.Claim()
  Sounds.Coins()
end

function QuestCard:OnLoad()
  for _, resource in ipairs(resources) do
    local reward = self:Copy('Reward/Item', resource.id)
    reward:SetSprite('Icon', 'Global_Main', resource.id)
    rewards[resource.id] = reward
  end
  self:OnFirstClick('Claim', onClick)
  self:OnFirstClick('.', onClick)
  Quests.changed:Add(function()
    self:Refresh()
    Tween.Pulse(self.rect, 0.04)
  end)
end

function QuestCard:Refresh()
  local quest = Quests.Current()
  self:SetText('Adviser', Texts 'quest.adviser')
  self:SetText('Claim/Text', Texts 'quest.claim')
  self:SetText('Text', Texts('quest.' .. quest.id .. (Quests.IsRepeated() and '.again' or ''), {
    count = Quests.TargetCount(), done = Quests.InitialCount(),
  }))
  self:SetText('Reward/Text', Texts 'quest.reward')
  for id, reward in pairs(rewards) do
    local amount = quest.reward[id]
    reward:Show('.', amount ~= nil)
    reward:SetText('Text', amount and Format.Amount(amount) or '')
  end
end

function QuestCard:Step()
  Rewards.Step()
  local isDone = Quests.IsDone()
  self:Show('Claim', isDone)
  local quest = Quests.Current()
  local key = quest.building and quest.count and 'quest.level' or 'quest.progress'
  self:SetText('Progress', isDone and '' or Texts(key, { reached = Quests.Progress(), count = Quests.TargetCount() }))
end

return QuestCard
