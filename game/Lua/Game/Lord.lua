-- The player's own renown.
local Signal = require 'Game/Signal'

local Lord = { rose = Signal.New() }

local state

function Lord.Level()
  return state.level
end

-- The way to the next level, from 0 to 1.
function Lord.Progress()
  return state.renown / Lord.Needed()
end

function Lord.Needed()
  return 40 + 30 * state.level
end

function Lord.Earn(renown)
  state.renown = state.renown + renown
  while state.renown >= Lord.Needed() do
    state.renown = state.renown - Lord.Needed()
    state.level = state.level + 1
    Lord.rose(state.level)
  end
end

function Lord.Save()
  return state
end

function Lord.Load(saved)
  state = saved or { level = 1, renown = 0 }
end

return Lord
