-- An event with listeners: signal:Add(func) subscribes, signal(...) calls all of them. Each listener has its own thread: if one fails, the
-- error is logged, and the others and the caller continue.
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
    Thread.Start(listener, ...)
  end
end

return Signal
