-- The player's realm as a whole: lets it live on and keeps it between two runs.
local json = require 'cjson'
local Armies = require 'Game/Armies'
local Beginning = require 'Game/Beginning'
local City = require 'Game/City'
local Cloth = require 'Game/Cloth'
local Letters = require 'Game/Letters'
local Lord = require 'Game/Lord'
local Lords = require 'Game/Lords'
local Pedlar = require 'Game/Pedlar'
local Quests = require 'Game/Quests'
local Seasons = require 'Game/Seasons'
local Signal = require 'Game/Signal'
local Stores = require 'Game/Stores'
local Talk = require 'Game/Talk'

local SETTING = 'vorhal_realm'
local SAVE_EVERY = 3                            -- seconds
local LONGEST_ABSENCE = 8 * 3600

local Realm = { saved = Signal.New() }

local parts = {
  Beginning = Beginning, Stores = Stores, Seasons = Seasons, Lord = Lord, City = City, Letters = Letters, Quests = Quests,
  Armies = Armies, Pedlar = Pedlar, Lords = Lords, Cloth = Cloth, Talk = Talk,
}
local untilSave = SAVE_EVERY

local function step(seconds)
  Seasons.Step(seconds)
  City.Step(seconds)
  Armies.Step(seconds)
  Letters.Step(seconds)
end

function Realm.Save()
  local saved = { time = TimeUtils.UnixTimeStamp }
  for name, part in pairs(parts) do
    saved[name] = part.Save()
  end
  Platform.Engine.Current.Settings:Set(SETTING, json.encode(saved))
end

local function open(saved)
  for name, part in pairs(parts) do
    part.Load(saved[name])
  end
  if saved.time then
    step(math.max(0, math.min(TimeUtils.UnixTimeStamp - saved.time, LONGEST_ABSENCE)))
  end
end

-- Opens the realm as it was left, with what it has gained since, or a new one.
function Realm.Load()
  local text = Platform.Engine.Current.Settings:GetText(SETTING)
  local isOpen, message = pcall(function() open(text == '' and {} or json.decode(text)) end)
  if not isOpen then
    print('The saved realm is damaged, a new one begins: ' .. message)
    open {}
  end
end

function Realm.Step(seconds)
  step(seconds)
  untilSave = untilSave - seconds
  if untilSave <= 0 then
    untilSave = SAVE_EVERY
    Realm.Save()
    Realm.saved()
  end
end

return Realm
