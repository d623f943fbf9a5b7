-- Tells its listeners when something has happened: signal:Add(func) and then signal(...).
local Signal = {}
Signal.__index = Signal

function Signal.New()
  return setmetatable({}, Signal)
end

function Signal:Add(listener)
  self[#self + 1] = listener
end

function Signal:__call(...)
  for _, listener in ipairs(self) do
    listener(...)
  end
end

return Signal
