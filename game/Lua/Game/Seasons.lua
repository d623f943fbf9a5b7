-- The current season, which ends after a while or when the player turns the season wheel.
local Signal = require 'Game/Signal'
local seasons = require 'Tables/SeasonTable'

local LENGTH = 240                              -- seconds

local Seasons = { count = #seasons, changed = Signal.New() }

-- state.turns counts the player's turns of the wheel.
local state

local function begin(index)
  state.index = index
  state.left = LENGTH
  Seasons.changed(index)
end

-- The index of the season, from 1 (spring) to 4 (winter).
function Seasons.Index()
  return state.index
end

function Seasons.Id()
  return seasons[state.index].id
end

function Seasons.Year()
  return state.year
end

function Seasons.Turns()
  return state.turns
end

-- The season's multiplier for the yield of a resource.
function Seasons.Factor(resource)
  return seasons[state.index].yields[resource] or 1
end

function Seasons.Select(index)
  if index ~= state.index then
    state.turns = state.turns + 1
    begin(index)
  end
end

function Seasons.Step(seconds)
  state.left = state.left - seconds
  if state.left > 0 then
    return
  end

  -- Only a winter that ends by itself completes a year, not one that the player skips.
  if state.index == #seasons then
    state.year = state.year + 1
  end
  begin(state.index % #seasons + 1)
end

function Seasons.Save()
  return state
end

function Seasons.Load(saved)
  state = saved or { index = 1, year = 1, left = LENGTH, turns = 0 }
  assert(seasons[state.index], 'there is no such season')
end

return Seasons
