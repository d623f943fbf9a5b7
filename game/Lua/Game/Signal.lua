-- An event with listeners: signal:Add(func) subscribes, signal(...) calls all of them.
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
