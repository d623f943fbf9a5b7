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

if isWanted then
  -- Room for the loops of a whole game: a full store is thrown away and compiled again.
  jit.opt.start('maxtrace=8000', 'maxrecord=16000', 'maxmcode=65536')
  if findsMemory() then
    return true
  end
end

jit.off()
return not isWanted
