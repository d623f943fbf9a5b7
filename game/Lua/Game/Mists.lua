-- Fog patches that the player has scouted, by the keys from MapMists.
local Mists = {}

-- Set of patch keys, as strings.
local lifted

function Mists.IsLifted(number)
  return lifted[tostring(number)]
end

function Mists.Lift(number)
  lifted[tostring(number)] = true
end

function Mists.Save()
  return lifted
end

function Mists.Load(saved)
  lifted = saved or {}
end

return Mists
