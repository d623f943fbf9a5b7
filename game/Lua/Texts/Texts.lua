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

local languages = {
  { type = LanguageType.ENG, name = 'English', files = 'English' },
  { type = LanguageType.CHN, name = '中文', files = 'Chinese' },
}

local Texts = { languages = languages }

-- Each language's texts are copies from its files, which may have been loaded again.
function Texts.Gather()
  for _, language in ipairs(languages) do
    language.texts = {}
    for _, area in ipairs(AREAS) do
      for key, text in pairs(require(('Texts/%s%sTexts'):format(language.files, area))) do
        language.texts[key] = text
      end
    end
  end
end

-- Takes the language that the player has chosen in an earlier run.
function Texts.Load()
  local chosen = Platform.Engine.Current.Settings:GetInt(LanguageDefine.prefsKey)
  for _, language in ipairs(languages) do
    if language.type == chosen then
      Texts.Choose(language)
    end
  end
end

function Texts.Choose(language)
  Texts.current = language
  LanguageDefine.instance.language = language.type
end

Texts.Gather()

return setmetatable(Texts, {
  -- Until the player has chosen another.
  __index = { current = languages[1] },

  -- The text with its {names} replaced by the values; the key itself where a text is missing.
  __call = function(_, key, values)
    local text = Texts.current.texts[key] or key
    return values and text:gsub('{(%w+)}', values) or text
  end,
})
