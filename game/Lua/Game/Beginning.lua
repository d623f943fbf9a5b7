-- What a new player has seen of the opening story and of the guide's steps.
local Beginning = {}

local state

function Beginning.HasSeenStory()
  return state.hasSeenStory
end

function Beginning.StorySeen()
  state.hasSeenStory = true
end

-- How many steps of the guide are done.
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
