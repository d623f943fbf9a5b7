-- Speaks the player's language: Texts('city.level', { level = 3 }).
local LanguageType = LanguageDefine.LanguageType

local languages = {
  { type = LanguageType.ENG, name = 'English', texts = require 'Texts/EnglishTexts' },
  { type = LanguageType.CHN, name = '中文', texts = require 'Texts/ChineseTexts' },
}

local Texts = { languages = languages, current = languages[1] }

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

return setmetatable(Texts, {
  -- The text with its {names} replaced by the values; the key itself where a text is missing.
  __call = function(_, key, values)
    local text = Texts.current.texts[key] or key
    return values and text:gsub('{(%w+)}', values) or text
  end,
})
