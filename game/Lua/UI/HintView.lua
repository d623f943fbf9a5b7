-- Short notes that float in below the stores and fade.
local Motion = require 'UI/Motion'
local View = require 'UI/View'

local SECONDS = 2.6
local LONGEST = 0.1                             -- what a frame counts at most: the one after the computer's sleep takes hours
local DISTANCE = 48
local TOP, LOWER = -64, -150                    -- under the stores, and on tall screens under the player's name
local BOTTOM = 64                               -- over the lower edge, since a window has its title above

local HintView = View.New { template = 'UI/Module/Window/Hints.assetbundle' }

-- The shown hints, newest first, and those that wait to be used again.
local shown, idle = {}, {}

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
  Motion.Start(hint.rect.InstanceId, 0.25, function(t)
    hint.rect.AnchoredPosition = Vector2(0, from + (y - from) * t)
  end)
end

function HintView:Place(width, height)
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

-- The place of the newest hint, and how many there may be: a window's lower part stays free, too.
function HintView:FindPlace()
  if isWindowOpen() then
    return BOTTOM - self.height, 1
  end
  return self.isWide and TOP or LOWER, 3
end

-- A new hint pushes the older ones down.
function HintView:Add(text)
  if shown[1] and shown[1].text == text and not shown[1].isFading then
    shown[1].left = SECONDS
    Motion.Pulse(shown[1]:Find 'Text', 0.06)
    return
  end

  local hint = table.remove(idle) or self:Copy('Item', 'Hint')
  hint.group = hint:Get('.', Platform.CanvasGroup)
  hint.text, hint.left = text, SECONDS
  hint:Say('Text', text)
  hint.rect.SceneObject:SetActive(true)
  hint.rect.AnchoredPosition = Vector2(0, DISTANCE / 2)
  hint.group.Alpha = 0
  Motion.Fade(hint.group, 1, 0.2)
  table.insert(shown, 1, hint)
  for i, other in ipairs(shown) do
    moveTo(other, -DISTANCE * (i - 1))
  end
end

-- The hints move when a window opens or closes.
function HintView:Step(seconds)
  if not shown[1] then
    return
  end
  local place, most = self:FindPlace()
  self.rect.AnchoredPosition = Vector2(0, place)
  for i = #shown, 1, -1 do
    local hint = shown[i]
    hint.left = i > most and 0 or hint.left - math.min(seconds, LONGEST)
    if hint.left <= 0 and not hint.isFading then
      hint.isFading = true
      Motion.Fade(hint.group, 0, 0.3, function()
        hint.isFading = false
        hide(hint)
      end)
    end
  end
end

return HintView
