-- The adviser's quests, one at a time.
local Signal = require 'Game/Signal'
local City = require 'Game/City'
local FindById = require 'Game/FindById'
local Letters = require 'Game/Letters'
local Lord = require 'Game/Lord'
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'
local buildings = require 'Tables/BuildingTable'
local quests = require 'Tables/QuestTable'

local Quests = { changed = Signal.New() }

-- state.begun is the id of a quest, and state.from the value of its counter when the quest was opened.
local state

assert(quests[#quests].more, 'QuestTable.lua: the last quest needs more, since it repeats')
for _, quest in ipairs(quests) do
  local source = 'QuestTable.lua: ' .. quest.id
  assert(quest.count or quest.more, source .. ' has neither count nor more')
  assert(quest.reward, source .. ' has no reward')
  for id in pairs(quest.reward) do
    Stores.CheckId(id, source)
  end
  if quest.resource then
    Stores.CheckId(quest.resource, source)
  end
  if quest.building then
    assert(FindById(buildings, quest.building), ('%s: there is no building %s'):format(source, quest.building))
  end
end

-- After the last quest, those with more repeat. They come last in the table, which may change while the game runs.
function Quests.Current()
  if state.index <= #quests then
    return quests[state.index]
  end
  local first = 1
  while not quests[first].more do
    first = first + 1
  end
  return quests[first + (state.index - #quests - 1) % (#quests - first + 1)]
end

-- The value that the counter of the current quest must reach, or by which it must grow.
function Quests.TargetCount()
  return Quests.Current().count or Quests.Current().more
end

-- The value of the current quest's counter, such as the level of a building.
local function currentCount()
  local quest = Quests.Current()
  return quest.building and City.Level(quest.building)
    or quest.resource and Stores.Get(quest.resource)
    or quest.letters and Letters.CountRead()
    or quest.seasons and Seasons.Turns()
    or quest.lord and Lord.Level()
    or Quests.DeedCount(quest.deed)
end

-- Whether the current quest is a repetition.
function Quests.IsRepeated()
  return state.index > #quests
end

-- The value of the counter when the current quest was opened. It is stored at the first call.
function Quests.InitialCount()
  local id = Quests.Current().id
  if state.begun ~= id then
    state.begun, state.from = id, currentCount()
  end
  return state.from
end

-- Progress towards the target count.
function Quests.Progress()
  return math.min(math.floor(currentCount() - (Quests.Current().more and Quests.InitialCount() or 0)), Quests.TargetCount())
end

-- Counts an action of the player, such as 'buy', for quests that ask for it.
function Quests.RecordDeed(deed)
  state.deeds[deed] = Quests.DeedCount(deed) + 1
end

-- How often the player has performed an action.
function Quests.DeedCount(deed)
  return state.deeds[deed] or 0
end

function Quests.IsDone()
  return Quests.Progress() == Quests.TargetCount()
end

-- Pays out the reward of a completed quest and opens the next one.
function Quests.Claim()
  Stores.AddUncapped(Quests.Current().reward)
  Lord.Earn(15)
  state.index = state.index + 1
  state.begun = nil
  Quests.changed()
end

function Quests.Save()
  state.id = Quests.Current().id
  return state
end

function Quests.Load(saved)
  state = saved or { index = 1 }
  state.deeds = state.deeds or {}

  -- An update may have added or removed quests before the current one.
  if Quests.Current().id ~= state.id then
    for i, quest in ipairs(quests) do
      if quest.id == state.id then
        state.index = i
      end
    end
  end
end

return Quests
