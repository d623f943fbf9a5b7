-- Progress of a new player: the opening story and the tutorial steps.
local Beginning = {}

local state

function Beginning.HasSeenStory()
  return state.hasSeenStory
end

function Beginning.StorySeen()
  state.hasSeenStory = true
end

-- The number of completed tutorial steps.
function Beginning.StepsDone()
  return state.steps
end

function Beginning.StepDone()
  state.steps = state.steps + 1
end

function Beginning.Save()
  return state
end

function Beginning.Load(saved)
  state = saved or { hasSeenStory = false, steps = 0 }
end

return Beginning
