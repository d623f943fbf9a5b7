-- The lords of the land, the greatest first. There are too many to keep: each is worked out from the rank.
local Lord = require 'Game/Lord'
local Texts = require 'Texts/Texts'

local Lords = { count = 10000, realms = 4 }

-- The portraits of ladies and of lords. Their first names take turns in the texts, lords first.
local LADIES, LORDS = { 'heiress', 'scholar', 'singer', 'abbess' }, { 'ranger', 'rider', 'warden', 'steward' }

-- The renown of a lord is MOST by his rank, which counts from FIRST here.
local MOST, FIRST = 4000000, 20

-- The ranks of the player's friends, as texts.
local friends

-- The words of a text that lists them, by the text.
local lists = {}

local function pick(key, number)
  local text = Texts(key)
  if not lists[text] then
    lists[text] = {}
    for word in text:gmatch '[^,]+' do
      table.insert(lists[text], word)
    end
  end
  return lists[text][number % #lists[text] + 1]
end

-- How many lords a realm has; realm 0 stands for the whole land.
function Lords.Count(realm)
  return realm == 0 and Lords.count or Lords.count / Lords.realms
end

-- The player's rank among them.
function Lords.OwnRank()
  return math.max(1, math.min(math.ceil(MOST / math.max(1, Lord.Fame()) - FIRST), Lords.count))
end

-- The lord at a place in a realm's list, from 0.
function Lords.At(realm, place)
  local rank = realm == 0 and place + 1 or place * Lords.realms + realm
  if rank == Lords.OwnRank() then
    return { rank = rank, isPlayer = true, name = Texts 'lord.name', land = Texts 'lord.title', picture = 'queen', renown = Lord.Fame() }
  end
  local seed = rank * 3571 % 10007
  local pictures = seed % 2 == 1 and LADIES or LORDS
  return {
    rank = rank,
    land = Texts('lords.realm' .. (rank - 1) % Lords.realms + 1),
    name = Texts('lords.name', { first = pick('lords.firstNames', seed), house = pick('lords.houses', math.floor(seed / 13)) }),
    picture = pictures[math.floor(seed / 2) % #pictures + 1],
    renown = math.floor(MOST / (rank + FIRST)),
    isFriend = friends[tostring(rank)],
  }
end

function Lords.Befriend(lord)
  friends[tostring(lord.rank)], lord.isFriend = true, true
end

function Lords.HasFriend()
  return next(friends) ~= nil
end

function Lords.Save()
  return friends
end

function Lords.Load(saved)
  friends = saved or {}
end

return Lords
