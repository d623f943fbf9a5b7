-- The painting on the player's banner: a digit for each of its spots, from 0 for bare cloth to f for paint.
local Cloth = { width = 34, height = 68 }

local state

-- at tells how much paint a spot has, from 0 to 1.
function Cloth.Keep(at)
  local spots = {}
  for i = 0, Cloth.width * Cloth.height - 1 do
    spots[i + 1] = ('%x'):format(math.max(0, math.min(math.floor(at(i % Cloth.width, math.floor(i / Cloth.width)) * 15 + 0.5), 15)))
  end
  state.spots = table.concat(spots)
end

function Cloth.IsPainted()
  return state.spots ~= nil
end

function Cloth.At(x, y)
  local spot = y * Cloth.width + x + 1
  return tonumber(state.spots:sub(spot, spot), 16) / 15
end

function Cloth.Save()
  return state
end

function Cloth.Load(saved)
  state = saved or {}
end

return Cloth
