-- The lords of the land, the greatest first. There are too many to keep: each is worked out from the rank.
local Texts = require 'Texts/Texts'

local Lords = { count = 10000, realms = 4 }

-- The portraits of ladies and of lords. Their first names take turns in the texts, lords first.
local LADIES, LORDS = { 'heiress', 'scholar', 'singer', 'abbess' }, { 'ranger', 'rider', 'warden', 'steward' }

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

-- The lord at a place in a realm's list, from 0.
function Lords.At(realm, place)
  local rank = realm == 0 and place + 1 or place * Lords.realms + realm
  local seed = rank * 3571 % 10007
  local pictures = seed % 2 == 1 and LADIES or LORDS
  return {
    rank = rank,
    realm = (rank - 1) % Lords.realms + 1,
    name = Texts('lords.name', { first = pick('lords.firstNames', seed), house = pick('lords.houses', math.floor(seed / 13)) }),
    picture = pictures[math.floor(seed / 2) % #pictures + 1],
    renown = math.floor(4000000 / (rank + 20)),
  }
end

return Lords
