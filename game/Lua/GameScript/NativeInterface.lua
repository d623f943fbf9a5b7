-- Device events, which arrive as JSON: { "event": "…", … }. Each event has one listener, which receives the decoded table.
local json = require 'cjson'

NativeInterface = { listeners = {} }

function NativeInterface.HandleNativeCall(text)
  local values = json.decode(text)
  local listener = NativeInterface.listeners[values.event]
  if listener then
    listener(values)
  end
end
