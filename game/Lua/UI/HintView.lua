-- Short messages that slide in below the resource bar and fade out.
local Tween = require 'UI/Tween'
local View = require 'UI/View'

local SECONDS = 2.6
local MAX_STEP = 0.1                            -- maximum seconds counted per frame, since the frame after a suspend can take hours
local DISTANCE = 48
local TOP, LOWER = -64, -150                    -- below the resource bar, and on tall screens below the player's name
local BOTTOM = 64                               -- above the lower edge, for open windows, whose titles are at the top

local HintView = View.New { template = 'UI/Module/Window/Hints.assetbundle' }

-- Visible hints, newest first, a pool of unused ones, and texts that were added before this view was loaded,
-- such as what was finished while the game was closed. They appear with the map, after the first hints of the armies.
local shown, idle, waiting = {}, {}, {}

local function hide(hint)
  hint.rect.SceneObject:SetActive(false)
  for i, other in ipairs(shown) do
    if other == hint then
      table.remove(shown, i)
    end
  end
  idle[#idle + 1] = hint
end

local function moveTo(hint, y)
  local from = hint.rect.AnchoredPosition.y
  Tween.Start(hint.rect.InstanceId, 0.25, function(t)
    hint.rect.AnchoredPosition = Vector2(0, from + (y - from) * t)
  end)
end

function HintView:Layout(width, height)
  self.isWide, self.height = width > height, height
end

local function isWindowOpen()
  for _, view in ipairs(require 'UI/Screens') do
    if view.isWindow and view.isOpen then
      return true
    end
  end
  return false
end

-- The position of the newest hint, and the maximum number of hints. Only one fits below an open window.
function HintView:FindPosition()
  if isWindowOpen() then
    return BOTTOM - self.height, 1
  end
  return self.isWide and TOP or LOWER, 3
end

-- Adds a hint above the older ones. If the newest hint has the same text, it stays longer instead.
function HintView:Add(text)
  if not self.rect then
    table.insert(waiting, text)
    return
  end
  if shown[1] and shown[1].text == text and not shown[1].isFading then
    shown[1].remaining = SECONDS
    Tween.Pulse(shown[1]:Find 'Text', 0.06)
    return
  end

  local hint = table.remove(idle) or self:Copy('Item', 'Hint')
  hint.group = hint:Get('.', Platform.CanvasGroup)
  hint.text, hint.remaining = text, SECONDS
  hint:SetText('Text', text)
  hint.rect.SceneObject:SetActive(true)
  hint.rect.AnchoredPosition = Vector2(0, DISTANCE / 2)
  hint.group.Alpha = 0
  Tween.Fade(hint.group, 1, 0.2)
  table.insert(shown, 1, hint)
  for i, other in ipairs(shown) do
    moveTo(other, -DISTANCE * (i - 1))
  end
end

-- The position changes when a window opens or closes.
function HintView:Step(seconds)
  while waiting[1] do
    self:Add(table.remove(waiting, 1))
  end
  if not shown[1] then
    return
  end
  local y, maxHints = self:FindPosition()
  self.rect.AnchoredPosition = Vector2(0, y)
  for i = #shown, 1, -1 do
    local hint = shown[i]
    hint.remaining = i > maxHints and 0 or hint.remaining - math.min(seconds, MAX_STEP)
    if hint.remaining <= 0 and not hint.isFading then
      hint.isFading = true
      Tween.Fade(hint.group, 0, 0.3, function()
        hint.isFading = false
        hide(hint)
      end)
    end
  end
end

return HintView
