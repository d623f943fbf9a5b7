-- The places where scouts have lifted the mist. The map has a number for each.
local Mists = {}

-- The places, by their numbers as texts.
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
