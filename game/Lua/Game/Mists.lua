-- Fog that the player's armies have removed, by the keys from MapFog.
local Mists = {}

-- Set of keys, as strings.
local lifted

function Mists.IsLifted(key)
  return lifted[tostring(key)]
end

function Mists.Lift(key)
  lifted[tostring(key)] = true
end

function Mists.Save()
  return lifted
end

function Mists.Load(saved)
  lifted = saved or {}
end

return Mists
