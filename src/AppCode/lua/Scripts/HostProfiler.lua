-- Counts where the scripts spend their time; stop writes the busiest places to the console.
local sampler = require 'jit.profile'

local Profiler = { samples = {}, total = 0 }

local LINES = 30

function Profiler:start()
  -- Every 10 ms, told apart by function.
  sampler.start('f', function(thread, count)
    local place = sampler.dumpstack(thread, 'f', 1)
    self.samples[place] = (self.samples[place] or 0) + count
    self.total = self.total + count
  end)
end

function Profiler:stop()
  sampler.stop()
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
