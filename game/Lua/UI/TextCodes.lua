-- Tells the client what '#' codes in texts may name.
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
