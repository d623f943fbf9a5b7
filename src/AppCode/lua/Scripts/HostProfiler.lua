-- Counts where the scripts are busy; stop writes the busiest functions to the console.
local Profiler = { samples = {}, total = 0 }

-- Instructions between two samples.
local STEP = 1000
local LINES = 30

function Profiler:start()
  -- The machine's own timer interrupts whatever thread of the process it meets, which ends the process. A count stays on the
  -- scripts' thread; compiled code doesn't count, so none may run meanwhile.
  self.compiles = jit.status()
  jit.off()
  jit.flush()
  debug.sethook(function()
    local info = debug.getinfo(2, 'S')
    local place = info.short_src .. ':' .. info.linedefined
    self.samples[place] = (self.samples[place] or 0) + 1
    self.total = self.total + 1
  end, '', STEP)
end

function Profiler:stop()
  debug.sethook()
  if self.compiles then
    jit.on()
  end

  local places = {}
  for place in pairs(self.samples) do
    places[#places + 1] = place
  end
  table.sort(places, function(a, b) return self.samples[a] > self.samples[b] end)

  for i = 1, math.min(#places, LINES) do
    local count = self.samples[places[i]]
    print(('%5.1f%%  %s'):format(count / self.total * 100, places[i]))
  end
end

function Profiler:clear()
  self.samples, self.total = {}, 0
end

return Profiler
