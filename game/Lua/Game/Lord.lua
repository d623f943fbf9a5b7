-- The player's level and renown.
local Signal = require 'Game/Signal'

local Lord = { rose = Signal.New() }

local state

local function neededAt(level)
  return 40 + 30 * level
end

function Lord.Level()
  return state.level
end

-- Progress to the next level, from 0 to 1.
function Lord.Progress()
  return state.renown / Lord.Needed()
end

function Lord.Needed()
  return neededAt(state.level)
end

-- Renown earned in total, over all levels.
function Lord.Fame()
  local fame = state.renown
  for level = 1, state.level - 1 do
    fame = fame + neededAt(level)
  end
  return fame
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
