-- Registers the names that '#' codes in texts can use.
local codes = require 'Tables/TextCodeTable'

local TextCodes = {}

function TextCodes.Load()
  RichText.InitColorCodeDict(codes.colors)
  RichText.InitImageCodeDict(codes.images)

  local icons, names = {}, {}
  for id, faction in ipairs(codes.factions) do
    icons[id], names[id] = faction.icon, faction.name
  end
  UICountryCode.InitImageCodeDict(icons)
  UICountryCode.InitNameCodeDict(names)
end

return TextCodes
