-- What test drivers expect of the scripts.
local cjson = require 'cjson.safe'

-- The protocol messages that a driver waits for, by their names.
QaTestData = {}

-- What can't be written as JSON is told as text.
function LuaToJson(value)
  return cjson.encode(value) or tostring(value)
end

function printLogErr(message)
  GameEngine.Utils.GameLogger.Error(tostring(message))
end
