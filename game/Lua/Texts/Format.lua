-- Formats numbers and durations for the player.
local Texts = require 'Texts/Texts'

local Format = {}

-- Formats a number for the player's language. In English: 950, 12,400 or 1.2m.
function Format.Amount(number)
  if number >= 1000000 then
    return Texts('amount.millions', { millions = math.floor(number / 1000000), tenth = math.floor(number / 100000) % 10 })
  end
  local text = ('%d'):format(number)
  return #text > 3 and text:sub(1, -4) .. Texts 'amount.thousandsSeparator' .. text:sub(-3) or text
end

-- Formats a duration, such as 0:08, 12:30 or 1:02:30.
function Format.Time(seconds)
  seconds = math.ceil(seconds)
  local hours, minutes = math.floor(seconds / 3600), math.floor(seconds / 60) % 60
  if hours > 0 then
    return ('%d:%02d:%02d'):format(hours, minutes, seconds % 60)
  end
  return ('%d:%02d'):format(minutes, seconds % 60)
end

-- Capitalizes the first letter.
function Format.Sentence(text)
  return (text:gsub('^%l', string.upper))
end

return Format
