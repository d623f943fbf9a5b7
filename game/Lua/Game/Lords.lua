-- The ranking of all lords. There are too many to store, so each one is generated from the rank.
local Lord = require 'Game/Lord'
local Texts = require 'Texts/Texts'

local Lords = { count = 10000, realms = 4 }

-- Portraits by gender. In the texts, male and female first names alternate, starting with a male one.
local LADIES, LORDS = { 'heiress', 'scholar', 'singer', 'abbess' }, { 'ranger', 'rider', 'warden', 'steward' }

-- Renown by rank: TOP_RENOWN / (rank + RANK_OFFSET).
local TOP_RENOWN, RANK_OFFSET = 4000000, 20

-- Set of friends, keyed by their rank as a string.
local friends

-- Cache of comma-separated texts that are split into words.
local lists = {}

local function pick(key, index)
  local text = Texts(key)
  if not lists[text] then
    lists[text] = {}
    for word in text:gmatch '[^,]+' do
      table.insert(lists[text], word)
    end
  end
  return lists[text][index % #lists[text] + 1]
end

-- The number of lords in a realm; realm 0 is the whole land.
function Lords.Count(realm)
  return realm == 0 and Lords.count or Lords.count / Lords.realms
end

-- The player's rank in the whole land.
function Lords.OwnRank()
  return math.max(1, math.min(math.ceil(TOP_RENOWN / math.max(1, Lord.TotalRenown()) - RANK_OFFSET), Lords.count))
end

-- The lord at an index in a realm's ranking, starting at 0.
function Lords.At(realm, index)
  local rank = realm == 0 and index + 1 or index * Lords.realms + realm
  if rank == Lords.OwnRank() then
    return {
      rank = rank, isPlayer = true, name = Texts 'lord.name', land = Texts 'lord.title', picture = 'queen', renown = Lord.TotalRenown(),
    }
  end
  local seed = rank * 3571 % 10007
  local portraits = seed % 2 == 1 and LADIES or LORDS
  return {
    rank = rank,
    land = Texts('lords.realm' .. (rank - 1) % Lords.realms + 1),
    name = Texts('lords.name', { first = pick('lords.firstNames', seed), house = pick('lords.houses', math.floor(seed / 13)) }),
    picture = portraits[math.floor(seed / 2) % #portraits + 1],
    renown = math.floor(TOP_RENOWN / (rank + RANK_OFFSET)),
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
