-- Masks forbidden words in what players write. The setting vorhal_words may name a server with newer lists than those that
-- come with the game.
local filter = WordFilter.FWFilterAdapter

local SETTING = 'vorhal_words'
local SECRET = 'Mind your tongue, my lord'      -- opens the lists; the README of the game tells how they are made

-- Up to so many of these between two letters don't disguise a word. With spaces two words could be taken for another one.
local SIGNS, MOST_SIGNS = '.-_*~^|·★☆', 2

local Words = {}

function Words.Start()
  filter.Init(true, true, true, true, MOST_SIGNS, SIGNS)
  local server = Platform.Engine.Current.Settings:GetText(SETTING)
  local function addressOf(list)
    return server ~= '' and server .. '/' .. list or ''
  end
  filter.StartSyncHttpData(addressOf 'tcmisc.dat', addressOf 'trmisc.dat', SECRET)
end

function Words.Mask(text)
  return filter.ReplaceForbidden(text, '*', nil, true, nil)
end

return Words
