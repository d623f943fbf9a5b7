-- Switches the compiler on or off and returns whether it runs as wanted. Runs once when a state opens.
local isWanted = ...

-- The compiler needs memory near the library. Where it finds none, it gives up anew at every loop, which costs far more
-- than running without it.
local function findsMemory()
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

-- Once compiled, a loop over `pairs` or `next` skips entries now and then: it takes some hundred thousand rounds to show. So these
-- loops stay uncompiled, which costs little; what they call is compiled all the same.
local function keepLoopsWhole()
  local next, pairs = next, pairs
  local function step(list, key) return next(list, key) end
  jit.off(step)
  _G.next = step
  function _G.pairs(list)
    local iterate, state, key = pairs(list)
    return iterate == next and step or iterate, state, key
  end
end

if isWanted then
  -- Room for the loops of a whole game: a full store is thrown away and compiled again.
  jit.opt.start('maxtrace=8000', 'maxrecord=16000', 'maxmcode=65536')
  if findsMemory() then
    keepLoopsWhole()
    return true
  end
end

jit.off()
return not isWanted
