-- Texts in the player's language: Texts('city.level', { level = 3 }).
local LanguageType = LanguageDefine.LanguageType

-- Each area of the game has its own file per language, such as EnglishArmyTexts.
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

-- type selects the language of the client's own texts in Driver, which are shown at the start and on the loading screen; the default is
-- English. locale is the language code of the operating system, such as 'de'.
local languages = {
  { name = 'English', files = 'English' },
  { name = '中文', files = 'Chinese', type = LanguageType.CHN },
}

local CHOICE = 'vorhal_language'                -- the setting with the chosen language

local Texts = { languages = languages }

-- Returns the texts of a file, or an empty table if the language doesn't have it.
local function read(name)
  local isRead, texts = pcall(require, name)
  if not isRead and not texts:find(("module '%s' not found"):format(name), 1, true) then
    error(texts, 0)
  elseif isRead and type(texts) ~= 'table' then
    error(name .. '.lua must return a table', 0)
  end
  return isRead and texts or {}
end

-- Copies the texts of all files into one table per language. Called again after files were reloaded.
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

local function use(language)
  Texts.current = language
  LanguageDefine.instance.language = language.type or LanguageType.ENG
end

-- Restores the language that the player has chosen. The default is the system's language. It isn't stored, since a later version may
-- support a language that fits better.
function Texts.Load()
  local engine = Platform.Engine.Current
  local settings = engine.Settings
  local files, systemType = settings:GetString(CHOICE), settings:GetInt(LanguageDefine.prefsKey)
  local chosen = languages[1]
  for _, language in ipairs(languages) do
    if language.files == files or files == '' and (language.type == systemType or language.locale and engine:IsSystemLanguage(language.locale)) then
      chosen = language
    end
  end
  use(chosen)
end

function Texts.Choose(language)
  use(language)
  Platform.Engine.Current.Settings:Set(CHOICE, language.files)
end

Texts.Gather()

return setmetatable(Texts, {
  -- Used until Load has set the language.
  __index = { current = languages[1] },

  -- Returns a text with its {names} replaced by values. If it is missing, returns the English text, or else the key.
  __call = function(_, key, values)
    local text = Texts.current.texts[key] or languages[1].texts[key] or key
    return values and text:gsub('{(%w+)}', values) or text
  end,
})
