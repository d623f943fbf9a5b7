-- Masks forbidden words in what players write. The setting vorhal_words may name a server with newer word lists than those included in the
-- game.
local filter = WordFilter.FWFilterAdapter

local SETTING = 'vorhal_words'
local SECRET = 'Mind your tongue, my lord'      -- decrypts the word lists; see src/AppCode/wordfilter/README.md

-- Characters that a word may be disguised with, and the maximum number between two letters. Spaces are not included: the end of one word
-- and the start of the next could match a forbidden word.
local SEPARATORS, MAX_SEPARATORS = '.-_*~^|·★☆', 2

local Words = {}

function Words.Start()
  filter.Init(true, true, true, true, MAX_SEPARATORS, SEPARATORS)
  local server = Platform.Engine.Current.Settings:GetString(SETTING)
  local function addressOf(list)
    return server ~= '' and server .. '/' .. list or ''
  end
  filter.StartSyncHttpData(addressOf 'tcmisc.dat', addressOf 'trmisc.dat', SECRET)
end

-- The filter reads an em dash as the digit 1, since it looks like the Chinese numeral. "300—400" would be masked as a phone number, so the
-- filter receives horizontal bars instead.
function Words.Mask(text)
  return (filter.ReplaceForbidden(text:gsub('—', '―'), '*', nil, true, nil):gsub('―', '—'))
end

return Words
