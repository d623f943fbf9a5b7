-- The player's level and renown.
local Signal = require 'Game/Signal'

local Lord = { leveledUp = Signal.New() }

local state

local function requiredAt(level)
  return 40 + 30 * level
end

function Lord.Level()
  return state.level
end

-- Progress to the next level, from 0 to 1.
function Lord.Progress()
  return state.renown / Lord.RequiredRenown()
end

function Lord.RequiredRenown()
  return requiredAt(state.level)
end

-- Renown earned in total, over all levels.
function Lord.TotalRenown()
  local total = state.renown
  for level = 1, state.level - 1 do
    total = total + requiredAt(level)
  end
  return total
end

function Lord.Earn(renown)
  state.renown = state.renown + renown
  while state.renown >= Lord.RequiredRenown() do
    state.renown = state.renown - Lord.RequiredRenown()
    state.level = state.level + 1
    Lord.leveledUp(state.level)
  end
end

function Lord.Save()
  return state
end

function Lord.Load(saved)
  state = saved or { level = 1, renown = 0 }
end

return Lord
