-- The card of the first screen on which the adviser asks for something.
local Quests = require 'Game/Quests'
local Texts = require 'Texts/Texts'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local Motion = require 'UI/Motion'
local View = require 'UI/View'
local resources = require 'Tables/ResourceTable'

local QuestCard = View.New { template = 'Quest' }

local function describeReward(reward)
  local parts = {}
  for _, resource in ipairs(resources) do
    local amount = reward[resource.id]
    if amount then
      parts[#parts + 1] = ('%d %s'):format(amount, Texts('resource.' .. resource.id))
    end
  end
  return table.concat(parts, ', ')
end

function QuestCard:OnLoad()
  self:OnClick('Claim', Quests.Claim)

  -- Leads to where the quest can be done.
  self:OnClick('.', function()
    local quest = Quests.Current()
    if quest and not quest.seasons then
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
  self:Say('Reward', quest and Texts('quest.reward', { reward = describeReward(quest.reward) }) or '')
end

function QuestCard:Step()
  local quest = Quests.Current()
  local isDone = quest ~= nil and Quests.IsDone()
  self:Show('Claim', isDone)
  self:Say('Progress', quest and not isDone and ('%d / %d'):format(Quests.Reached(), quest.count) or '')
end

return QuestCard
