-- Opens what a link in a text names. The screens are looked up late: they show texts with links themselves.
local Links = {}

local places = {
  city = function() UIManager.Open(require 'UI/CityView') end,
  letters = function() UIManager.Open(require 'UI/LetterView') end,
  home = function()
    for _, view in ipairs(require 'UI/Screens') do
      UIManager.Close(view)
    end
    require('UI/WorldMap').GoHome()
  end,
}

function Links.Open(name)
  if places[name] then
    places[name]()
  end
end

return Links
