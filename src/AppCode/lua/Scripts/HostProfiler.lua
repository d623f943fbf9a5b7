-- A sampling profiler. `stop` prints the functions with the most samples to the console.
local Profiler = { samples = {}, total = 0 }

-- Instructions between two samples.
local SAMPLE_INTERVAL = 1000

local MAX_LINES = 30

function Profiler:start()
  -- The library's own profiler uses a timer signal, which can interrupt any thread of the process and crash it. An instruction hook always
  -- runs on the script's thread, but not in compiled code, so the JIT compiler is disabled while profiling.
  self.wasCompiling = jit.status()
  jit.off()
  jit.flush()
  debug.sethook(function()
    local info = debug.getinfo(2, 'S')
    local location = info.short_src .. ':' .. info.linedefined
    self.samples[location] = (self.samples[location] or 0) + 1
    self.total = self.total + 1
  end, '', SAMPLE_INTERVAL)
end

function Profiler:stop()
  debug.sethook()
  if self.wasCompiling then
    jit.on()
  end

  local locations = {}
  for location in pairs(self.samples) do
    locations[#locations + 1] = location
  end
  table.sort(locations, function(a, b) return self.samples[a] > self.samples[b] end)

  for i = 1, math.min(#locations, MAX_LINES) do
    local count = self.samples[locations[i]]
    print(('%5.1f%%  %s'):format(count / self.total * 100, locations[i]))
  end
end

function Profiler:clear()
  self.samples, self.total = {}, 0
end

return Profiler
