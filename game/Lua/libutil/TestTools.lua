-- Globals that test drivers expect.
local cjson = require 'cjson.safe'

-- Protocol messages that a driver waits for, by name.
QaTestData = {}

-- Falls back to tostring for values that JSON can't represent.
function LuaToJson(value)
  return cjson.encode(value) or tostring(value)
end

function printLogErr(message)
  GameEngine.Utils.GameLogger.Error(tostring(message))
end
