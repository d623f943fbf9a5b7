-- Speaks the player's language: Texts('city.level', { level = 3 }).
local LanguageType = LanguageDefine.LanguageType

-- Each area of the game has a file of its own in each language, such as EnglishArmyTexts.
local AREAS = {
  '',
  'Army',
  'City',
  'General',
  'Land',
  'Lords',
  'Map',
  'Market',
  'Sound',
  'Story',
  'Talk',
}

-- A type names the client's own texts in Driver, which the start and the loading screen show; without one these are English. A locale is
-- what systems call the language, such as 'de'.
local languages = {
  { name = 'English', files = 'English' },
  { name = '中文', files = 'Chinese', type = LanguageType.CHN },
}

local CHOICE = 'vorhal_language'                -- the setting that keeps the player's language

local Texts = { languages = languages }

-- The texts of a file; none when a language has no such file.
local function read(name)
  local isRead, texts = pcall(require, name)
  if not isRead and not texts:find(("module '%s' not found"):format(name), 1, true) then
    error(texts, 0)
  end
  return isRead and texts or {}
end

-- Each language's texts are copies from its files, which may have been loaded again.
function Texts.Gather()
  for _, language in ipairs(languages) do
    language.texts = {}
    for _, area in ipairs(AREAS) do
      for key, text in pairs(read(('Texts/%s%sTexts'):format(language.files, area))) do
        language.texts[key] = text
      end
    end
  end
end

-- Takes the language that the player has chosen in an earlier run, at first the system's.
function Texts.Load()
  local engine = Platform.Engine.Current
  local settings = engine.Settings
  local files, number = settings:GetText(CHOICE), settings:GetInt(LanguageDefine.prefsKey)
  local chosen = languages[1]
  for _, language in ipairs(languages) do
    if language.files == files or files == '' and (language.type == number or language.locale and engine:Speaks(language.locale)) then
      chosen = language
    end
  end
  Texts.Choose(chosen)
end

function Texts.Choose(language)
  Texts.current = language
  LanguageDefine.instance.language = language.type or LanguageType.ENG
  Platform.Engine.Current.Settings:Set(CHOICE, language.files)
end

Texts.Gather()

return setmetatable(Texts, {
  -- Until the player has chosen another.
  __index = { current = languages[1] },

  -- The text with its {names} replaced by the values; the English one where it is missing, and then the key itself.
  __call = function(_, key, values)
    local text = Texts.current.texts[key] or languages[1].texts[key] or key
    return values and text:gsub('{(%w+)}', values) or text
  end,
})
