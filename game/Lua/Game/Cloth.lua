-- The painting on the player's banner, stored as one hexadecimal digit of opacity per pixel: 0 is bare cloth.
local Cloth = {}

local WIDTH = 68                                -- pixels; the height is twice that

local state

-- Stores a painting. at(u, v) returns the opacity; all three range from 0 to 1.
function Cloth.Store(at)
  local spots = {}
  for i = 0, 2 * WIDTH * WIDTH - 1 do
    local paint = at((i % WIDTH + 0.5) / WIDTH, (math.floor(i / WIDTH) + 0.5) / WIDTH / 2)
    spots[i + 1] = ('%x'):format(math.max(0, math.min(math.floor(paint * 15 + 0.5), 15)))
  end
  state.spots = table.concat(spots)
end

function Cloth.IsPainted()
  return state.spots ~= nil
end

-- Whether the banner has no paint, because it was never painted or has been wiped clean.
function Cloth.IsBare()
  return not (state.spots and state.spots:find '[^0]')
end

-- The stored width in pixels, which is smaller in older saved games.
function Cloth.Width()
  return math.sqrt(#state.spots / 2)
end

function Cloth.At(x, y)
  local spot = y * Cloth.Width() + x + 1
  return tonumber(state.spots:sub(spot, spot), 16) / 15
end

function Cloth.Save()
  return state
end

function Cloth.Load(saved)
  state = saved or {}
end

return Cloth
