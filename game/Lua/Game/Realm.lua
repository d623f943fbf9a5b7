-- The player's whole game state: advances it with time, saves it and loads it.
local json = require 'cjson'
local Signal = require 'Game/Signal'
local Try = require 'Game/Try'

local KEY = 'vorhal_realm'
local DAMAGED = KEY .. '_damaged'
local SAVE_INTERVAL = 3                         -- seconds
local MAX_FRAME_TIME = 60                       -- seconds; after a longer frame, the computer must have been suspended

-- Scripts beside this one that hold the state, in loading order. Saved games use the same names, so don't rename them. The first STEPPED of
-- them have a Step function.
local PARTS = {
  'Seasons', 'City', 'Armies', 'Letters',
  'Stores', 'Lord', 'Lords', 'Quests', 'Pedlar', 'Mists', 'Cloth', 'Talk', 'Beginning',
}
local STEPPED = 4

-- isDamaged stays true until the player has been told that saved data was lost. hasSaveFailed is about the last save.
local Realm = { saved = Signal.New() }

local parts = {}
for _, name in ipairs(PARTS) do
  parts[name] = require('Game/' .. name)
end
local engine = Platform.Engine.Current
local file = engine.SavedGame
local texts = {}                                -- the JSON of each part that was last saved or loaded
local untilSave = SAVE_INTERVAL
local lastTime                                  -- time of the last step

local function step(seconds)
  for i = 1, STEPPED do
    parts[PARTS[i]].Step(seconds)
  end
end

-- If a part can't be saved, its last state stays in the file, and the other parts are saved.
function Realm.Save()
  Realm.hasSaveFailed = false
  local entries = { '"time":' .. json.encode(TimeUtils.UnixTimeStamp) }
  for _, name in ipairs(PARTS) do
    local isOk, text = pcall(function() return json.encode(parts[name].Save()) end)
    if isOk then
      texts[name] = text
    else
      Realm.hasSaveFailed = true
      Try(error, ('%s.lua can\'t be saved: %s'):format(name, text))
    end
    if texts[name] then
      table.insert(entries, ('"%s":%s'):format(name, texts[name]))
    end
  end
  file:Set(KEY, '{' .. table.concat(entries, ',') .. '}')
end

-- Loads a part of the saved game, and asserts that it has all fields of a new one.
local function resume(part, saved)
  part.Load()
  local new = part.Save()
  part.Load(saved)
  local loaded = part.Save()
  for key, value in pairs(new) do
    assert(type(loaded[key]) == type(value), key .. ' is missing')
  end
end

-- Loads all parts. A damaged part starts over while the others are kept. Returns the last error, or nil.
local function open(saved)
  local err
  local function try(name, ...)
    local isOk, message = pcall(...)
    if not isOk then
      err = name .. ': ' .. message
      parts[name].Load()
    end
  end
  for _, name in ipairs(PARTS) do
    try(name, function()
      texts[name] = saved[name] and json.encode(saved[name])
      resume(parts[name], saved[name])
    end)
  end
  -- Some damage only causes errors when a part runs, so advance all parts now.
  local now = TimeUtils.UnixTimeStamp
  local absence = math.max(0, now - (tonumber(saved.time) or now))
  for i = 1, STEPPED do
    try(PARTS[i], parts[PARTS[i]].Step, absence)
  end
  return err
end

-- Keeps a damaged save under a new key, without overwriting earlier ones.
local function backUp(text)
  local name, count = DAMAGED, 1
  while file:Has(name) do
    count = count + 1
    name = DAMAGED .. count
  end
  file:Set(name, text)
end

-- Replaces unpaired surrogates by "�", as the JSON decoder would reject the whole save. Escaped backslashes and valid pairs are protected
-- by temporary codes.
local function replaceBrokenSurrogates(text)
  return (text:gsub('\\\\', '\\u005c')
    :gsub('\\u([dD][89abAB]%x%x)\\u([dD][c-fC-F]%x%x)', '\\U%1\\U%2')
    :gsub('\\u[dD][89a-fA-F]%x%x', '\\ufffd')
    :gsub('\\U', '\\u'))
end

-- Loads the saved game and advances it by the time since then, or starts a new one.
function Realm.Load()
  -- Older versions of the game saved it in the settings. It stays there, as players may return to such a version.
  local text = file:GetString(KEY, engine.Settings:GetString(KEY))
  local isOpen, err = pcall(function() return open(text == '' and {} or json.decode(replaceBrokenSurrogates(text))) end)
  if not isOpen then
    open {}
  end
  Realm.isDamaged = err ~= nil or file.WasDamaged
  if err then
    print('The saved game is damaged. Parts that can\'t be read start over: ' .. err)
    backUp(text)
  end
  lastTime = TimeUtils.UnixTimeStamp
end

-- After a suspend, the game advances by the whole time that passed, as if it had been closed.
function Realm.Step(seconds)
  local now = TimeUtils.UnixTimeStamp
  local passed = now - lastTime
  lastTime = now
  step(passed > MAX_FRAME_TIME and passed or seconds)
  untilSave = untilSave - seconds
  if untilSave <= 0 then
    untilSave = SAVE_INTERVAL
    Realm.Save()
    Realm.saved()
  end
end

return Realm
