-- The painting on the player's banner: a digit for each of its spots, from 0 for bare cloth to f for paint.
local Cloth = {}

local WIDTH = 68                                -- the cloth is twice as high

local state

-- at tells how much paint a place has. All three count from 0 to 1.
function Cloth.Keep(at)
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

-- Whether there is no paint on it, also when that was taken off.
function Cloth.IsBare()
  return not (state.spots and state.spots:find '[^0]')
end

-- How many spots lie side by side; older games kept fewer.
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
