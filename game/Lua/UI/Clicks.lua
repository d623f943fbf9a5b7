-- Knows double clicks. Their second click was meant for what stood there before the first.
local Clicks = {}

local SECONDS, PIXELS = 0.5, 10                 -- between the two presses, at most; what moves farther is a drag
local FRAME = 0.1                               -- seconds for which a slow frame counts: nobody saw meanwhile what he opened

local input = Platform.Engine.Current.Input

local time, place = SECONDS, Vector2.Zero       -- since the last press that was no second one, and where it was
local isSecond = false
local target                                    -- what took it

-- Whether the present press, or its click, is the second one of a double click. Keys are none.
function Clicks.IsSecond()
  return isSecond and (input:IsButtonHeld(0) or input:IsButtonUp(0))
end

-- Whether the present press was meant for the target that it has come to. Remembers who took a first one.
function Clicks.IsMeantFor(newTarget)
  if not Clicks.IsSecond() then
    target = newTarget
  end
  return newTarget == target
end

function Clicks.Step(seconds)
  time = time + math.min(seconds, FRAME)
  local isNear = Vector2.Distance(input.PointerPosition, place) < PIXELS
  if input:IsButtonDown(0) then
    isSecond = time < SECONDS and isNear
    if not isSecond then
      time, place, target = 0, input.PointerPosition, nil
    end
  elseif input:IsButtonHeld(0) and not isNear then
    time = SECONDS
  end
end

return Clicks
