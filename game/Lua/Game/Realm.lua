-- The player's realm as a whole: lets it live on and keeps it between two runs.
local json = require 'cjson'
local Signal = require 'Game/Signal'

local SETTING = 'vorhal_realm'
local DAMAGED = SETTING .. '_damaged'
local SAVE_EVERY = 3                            -- seconds
local SLEEP = 60                                -- seconds without a frame: the computer has slept

-- The scripts beside this one that keep the parts of the realm, in the order in which they open and live on.
local PARTS = {
  'Seasons', 'City', 'Armies', 'Letters',
  'Stores', 'Lord', 'Lords', 'Quests', 'Pedlar', 'Mists', 'Cloth', 'Talk', 'Beginning',
}
local ALIVE = 4                                 -- so many of the first ones live on with time

-- isDamaged as long as the player doesn't know that something was lost at the start.
local Realm = { saved = Signal.New() }

local parts = {}
for _, name in ipairs(PARTS) do
  parts[name] = require('Game/' .. name)
end
local untilSave = SAVE_EVERY
local lastTime                                  -- when the realm was last alive

local function step(seconds)
  for i = 1, ALIVE do
    parts[PARTS[i]].Step(seconds)
  end
end

function Realm.Save()
  local saved = { time = TimeUtils.UnixTimeStamp }
  for _, name in ipairs(PARTS) do
    saved[name] = parts[name].Save()
  end
  Platform.Engine.Current.Settings:Set(SETTING, json.encode(saved))
end

-- Lets a part go on as it was left. Whatever a new one has it must have, too.
local function resume(part, saved)
  part.Load()
  local new = part.Save()
  part.Load(saved)
  local old = part.Save()
  for key, value in pairs(new) do
    assert(type(old[key]) == type(value), key .. ' is missing')
  end
end

-- Opens all parts. Returns the mistake when one can't be read: it begins anew, and the others go on.
local function open(saved)
  local mistake
  local function try(name, ...)
    local isSound, message = pcall(...)
    if not isSound then
      mistake = name .. ': ' .. message
      parts[name].Load()
    end
  end
  for _, name in ipairs(PARTS) do
    try(name, resume, parts[name], saved[name])
  end
  -- What is damaged deep within a part shows once it lives on.
  local now = TimeUtils.UnixTimeStamp
  local absence = math.max(0, now - (tonumber(saved.time) or now))
  for i = 1, ALIVE do
    try(PARTS[i], parts[PARTS[i]].Step, absence)
  end
  return mistake
end

-- Keeps a damaged text beside the realm, and those that were kept before.
local function keep(text)
  local settings, name, count = Platform.Engine.Current.Settings, DAMAGED, 1
  while settings:Has(name) do
    count = count + 1
    name = DAMAGED .. count
  end
  settings:Set(name, text)
end

-- Puts "�" for half of a character that takes two, such as an emoji: the decoder would refuse the whole realm.
-- Whole characters, and backslashes that are meant as such, are written otherwise meanwhile.
local function mend(text)
  return (text:gsub('\\\\', '\\u005c')
    :gsub('\\u([dD][89abAB]%x%x)\\u([dD][c-fC-F]%x%x)', '\\U%1\\U%2')
    :gsub('\\u[dD][89a-fA-F]%x%x', '\\ufffd')
    :gsub('\\U', '\\u'))
end

-- Opens the realm as it was left, with what it has gained since, or a new one.
function Realm.Load()
  local text = Platform.Engine.Current.Settings:GetText(SETTING)
  local isOpen, mistake = pcall(function() return open(text == '' and {} or json.decode(mend(text))) end)
  if not isOpen then
    open {}
  end
  Realm.isDamaged = mistake ~= nil
  if mistake then
    print('The saved realm is damaged, and what can\'t be read begins anew: ' .. mistake)
    keep(text)
  end
  lastTime = TimeUtils.UnixTimeStamp
end

-- While the computer sleeps the realm lives on as if the game had been closed.
function Realm.Step(seconds)
  local now = TimeUtils.UnixTimeStamp
  local passed = now - lastTime
  lastTime = now
  step(passed > SLEEP and passed or seconds)
  untilSave = untilSave - seconds
  if untilSave <= 0 then
    untilSave = SAVE_EVERY
    Realm.Save()
    Realm.saved()
  end
end

return Realm
