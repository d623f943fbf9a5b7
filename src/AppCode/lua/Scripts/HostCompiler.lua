-- Enables or disables the JIT compiler. Runs once when a Lua state opens and returns false if the compiler was requested but isn't usable.
local isRequested = ...

-- The compiler needs memory near the library. Otherwise every loop is compiled and discarded again and again,
-- which is much slower than interpreting the loop.
local function canAllocateCode()
  local traceInfo = require('jit.util').traceinfo
  for _ = 1, 20 do
    local loop = loadstring 'local sum = 0 for i = 1, 200 do sum = sum + i end'
    loop()
    if traceInfo(1) then
      return true
    end
  end
  return false
end

-- Compiled loops over `pairs` or `next` sometimes miss entries. These loops are therefore interpreted, which costs little, while the
-- functions that they call are still compiled.
local function interpretPairsLoops()
  local next, pairs = next, pairs
  local function step(list, key) return next(list, key) end
  jit.off(step)
  _G.next = step
  function _G.pairs(list)
    local iterate, state, key = pairs(list)
    return iterate == next and step or iterate, state, key
  end
end

if isRequested then
  -- These limits are enough for all loops of the game. Reaching maxtrace or maxmcode discards all compiled code.
  jit.opt.start('maxtrace=8000', 'maxrecord=16000', 'maxmcode=65536')
  if canAllocateCode() then
    interpretPairsLoops()
    return true
  end
end

jit.off()
return not isRequested
