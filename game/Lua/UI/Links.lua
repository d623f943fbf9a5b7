-- Opens what a link in a text names. The screens are looked up late: they show texts with links themselves.
local Links = {}

-- The window with the link makes room.
local function closeWindows()
  for _, view in ipairs(require 'UI/Screens') do
    if view.closesOnBack then
      UIManager.Close(view)
    end
  end
end

local places = {
  city = function() UIManager.Open(require 'UI/CityView') end,
  letters = function() UIManager.Open(require 'UI/LetterView') end,
  home = function() require('UI/WorldMap').GoHome() end,
}

function Links.Open(name)
  if places[name] then
    closeWindows()
    places[name]()
  end
end

return Links
