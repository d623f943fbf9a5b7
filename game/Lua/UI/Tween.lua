-- Tweens: animations of values over time. They run in real time, also while the game is paused.
local Tween = {}

local tweens = {}

local function easeOut(t)
  return 1 - (1 - t) ^ 3
end

-- Calls step(t) with values from 0 to 1, and done() at the end. Stops an earlier tween with the same key.
function Tween.Start(key, seconds, step, done)
  Tween.Stop(key)
  tweens[#tweens + 1] = { key = key, time = 0, seconds = seconds, step = step, done = done }
  step(0)
end

function Tween.Stop(key)
  for _, tween in ipairs(tweens) do
    if tween.key == key then
      tween.isOver = true
    end
  end
end

-- Fades a canvas group to an alpha value.
function Tween.Fade(group, alpha, seconds, done)
  local from = group.Alpha
  Tween.Start(group.InstanceId, seconds, function(t)
    group.Alpha = from + (alpha - from) * t
  end, done)
end

-- Scales something up briefly.
function Tween.Pulse(rect, strength, seconds)
  Tween.Start(rect.InstanceId, seconds or 0.35, function(t)
    local scale = 1 + strength * math.sin(t * math.pi)
    rect.LocalScale = Vector3(scale, scale, 1)
  end)
end

function Tween.Step(seconds)
  -- Tweens added during this loop start in the next frame.
  for i = 1, #tweens do
    local tween = tweens[i]
    if not tween.isOver then
      tween.time = tween.time + seconds
      tween.isOver = tween.time >= tween.seconds
      tween.step(tween.isOver and 1 or easeOut(tween.time / tween.seconds))
      if tween.isOver and tween.done then
        tween.done()
      end
    end
  end

  for i = #tweens, 1, -1 do
    if tweens[i].isOver then
      table.remove(tweens, i)
    end
  end
end

return Tween
