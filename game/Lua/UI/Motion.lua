-- Soft changes over time. They run in real time and end with the screens that own them.
local Motion = {}

local moves = {}

local function easeOut(t)
  return 1 - (1 - t) ^ 3
end

-- Calls step with a value that runs from 0 to 1, and done at the end. A new motion ends an older one with its key.
function Motion.Start(key, seconds, step, done)
  Motion.Stop(key)
  moves[#moves + 1] = { key = key, time = 0, seconds = seconds, step = step, done = done }
  step(0)
end

function Motion.Stop(key)
  for _, move in ipairs(moves) do
    if move.key == key then
      move.isOver = true
    end
  end
end

-- Changes the alpha of a canvas group.
function Motion.Fade(group, alpha, seconds, done)
  local from = group.Alpha
  Motion.Start(group.InstanceId, seconds, function(t)
    group.Alpha = from + (alpha - from) * t
  end, done)
end

-- Lets something swell for a moment.
function Motion.Pulse(rect, strength, seconds)
  Motion.Start(rect.InstanceId, seconds or 0.35, function(t)
    local scale = 1 + strength * math.sin(t * math.pi)
    rect.LocalScale = Vector3(scale, scale, 1)
  end)
end

function Motion.Step(seconds)
  -- Those that begin meanwhile stand behind.
  for i = 1, #moves do
    local move = moves[i]
    if not move.isOver then
      move.time = move.time + seconds
      move.isOver = move.time >= move.seconds
      move.step(move.isOver and 1 or easeOut(move.time / move.seconds))
      if move.isOver and move.done then
        move.done()
      end
    end
  end

  for i = #moves, 1, -1 do
    if moves[i].isOver then
      table.remove(moves, i)
    end
  end
end

return Motion
