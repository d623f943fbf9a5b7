-- Globals that test drivers expect.
local cjson = require 'cjson.safe'

-- Protocol messages that a driver waits for, by name.
QaTestData = {}

-- Converts a value to JSON, or with tostring if JSON can't represent it.
function LuaToJson(value)
  return cjson.encode(value) or tostring(value)
end

function printLogErr(message)
  GameEngine.Utils.GameLogger.Error(tostring(message))
end
