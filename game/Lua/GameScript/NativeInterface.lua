-- Events of the device, which arrive as JSON: { "event": "…", … }. A listener gets all values.
local json = require 'cjson'

NativeInterface = { listeners = {} }

function NativeInterface.HandleNativeCall(text)
  local values = json.decode(text)
  local listener = NativeInterface.listeners[values.event]
  if listener then
    listener(values)
  end
end
