-- The player's letters, newest first.
local FindById = require 'Game/FindById'
local Lords = require 'Game/Lords'
local Signal = require 'Game/Signal'
local Stores = require 'Game/Stores'
local news = require 'Tables/NewsTable'

local MAX_LETTERS = 30
local NEWS_INTERVAL = 120                       -- seconds

local Letters = { changed = Signal.New(), arrived = Signal.New() }

-- state.letters is the list. Fields of a letter: id and values of its text, icon, time of arrival (state.time), and whether this news
-- came before. state.read counts all letters ever read; state.news is the index of the last news item.
local state

function Letters.All()
  return state.letters
end

function Letters.CountUnread()
  local count = 0
  for _, letter in ipairs(state.letters) do
    count = count + (letter.isRead and 0 or 1)
  end
  return count
end

function Letters.CountRead()
  return state.read
end

-- Age of a letter in seconds.
function Letters.Age(letter)
  return state.time - letter.time
end

-- Whether this letter came before. MAX_LETTERS exceeds the number of news items, so repeated news is still in the list.
local function hasCome(id)
  return FindById(state.letters, id) ~= nil
end

local function hasLost(gain, added)
  for id, amount in pairs(gain) do
    if added[id] < amount then
      return true
    end
  end
  return false
end

-- wasFull means that some of the delivered resources did not fit into the stores.
function Letters.Write(id, icon, values, wasFull)
  local letter = { id = id, icon = icon, values = values, wasFull = wasFull, time = state.time, comesAgain = hasCome(id) }
  table.insert(state.letters, 1, letter)
  state.letters[MAX_LETTERS + 1] = nil
  Letters.changed()
  Letters.arrived(letter)
end

function Letters.Read(letter)
  if not letter.isRead then
    letter.isRead = true
    state.read = state.read + 1
    Letters.changed()
  end
end

function Letters.ReadAll()
  for _, letter in ipairs(state.letters) do
    Letters.Read(letter)
  end
end

function Letters.Step(seconds)
  state.time = state.time + seconds
  state.untilNews = state.untilNews - seconds
  if state.untilNews <= 0 then
    state.untilNews = NEWS_INTERVAL
    local item
    repeat
      state.news = state.news % #news + 1
      item = news[state.news]
    until not item.isFriend or Lords.HasFriend()
    local gain = item.gain or {}
    Letters.Write(item.id, item.icon, gain, hasLost(gain, Stores.Add(gain)))
  end
end

function Letters.Save()
  return state
end

function Letters.Load(saved)
  state = saved or { letters = {}, read = 0, time = 0, untilNews = NEWS_INTERVAL, news = #news }
  if not saved then
    Letters.Write('welcome', 'shield')
  end
  hasCome()                                     -- detects damaged letters now instead of when the next one arrives
end

return Letters
