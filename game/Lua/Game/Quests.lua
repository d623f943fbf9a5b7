-- The adviser's line of quests; one is open at a time.
local Signal = require 'Game/Signal'
local City = require 'Game/City'
local Letters = require 'Game/Letters'
local Lord = require 'Game/Lord'
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'
local quests = require 'Tables/QuestTable'

local Quests = { changed = Signal.New() }

-- from is what there was when the quest with the id in begun was opened.
local state

-- The quests that come again stand last.
local first = 1
while not quests[first].more do
  first = first + 1
end

function Quests.Current()
  local later = state.index - #quests - 1
  return quests[later < 0 and state.index or first + later % (#quests - first + 1)]
end

-- How much the open quest asks for.
function Quests.Count()
  return Quests.Current().count or Quests.Current().more
end

-- How much there is of what the open quest counts.
local function counted()
  local quest = Quests.Current()
  return quest.building and City.Level(quest.building)
    or quest.resource and Stores.Get(quest.resource)
    or quest.letters and Letters.CountRead()
    or quest.seasons and Seasons.Turns()
    or quest.lord and Lord.Level()
    or Quests.Deeds(quest.deed)
end

-- Whether the open quest has been asked for before.
function Quests.ComesAgain()
  return state.index > #quests
end

-- What there was of it when the open quest began. After an update of the game the open quest may be another one.
function Quests.AtBeginning()
  local id = Quests.Current().id
  if state.begun ~= id then
    state.begun, state.from = id, counted()
  end
  return state.from
end

-- How much of the open quest's count is reached.
function Quests.Reached()
  return math.min(math.floor(counted() - (Quests.Current().more and Quests.AtBeginning() or 0)), Quests.Count())
end

-- Counts what the player has done, such as 'march': a quest may ask for it.
function Quests.Note(deed)
  state.deeds[deed] = Quests.Deeds(deed) + 1
end

-- How often the player has done something.
function Quests.Deeds(deed)
  return state.deeds[deed] or 0
end

function Quests.IsDone()
  return Quests.Reached() == Quests.Count()
end

-- Takes the reward of a quest that is done and opens the next one.
function Quests.Claim()
  Stores.AddWhole(Quests.Current().reward)
  Lord.Earn(15)
  state.index = state.index + 1
  state.begun = nil
  Quests.changed()
end

function Quests.Save()
  return state
end

function Quests.Load(saved)
  state = saved or { index = 1 }
  state.deeds = state.deeds or {}
end

return Quests
