-- Allied patrols, which march back and forth between two posts.
local MapCities = require 'GridScene/MapCities'
local Party = require 'GridScene/Party'

local MapPatrols = {}

local SOLDIERS = { icon = 'flag', template = 1, model = 10001 }
local REST_TIME = 10                            -- seconds at a post
local ALLY = 2                                  -- team color

-- The posts are relative to the player's city: world units to the east and to the north.
local PATROLS = {
  { unitId = 95, team = ALLY, posts = { Vector3(-52, 0, 34), Vector3(-24, 0, 1) } },
  { unitId = 96, team = ALLY, posts = { Vector3(34, 0, 76), Vector3(-26, 0, 78) } },
}

local function patrol(plan, party)
  local stop = 1
  while true do
    Thread.Wait(REST_TIME)
    stop = stop % #plan.posts + 1
    local path, hasArrived = party:FindPath(MapCities.FromHome(plan.posts[stop])), false
    if path then
      party:March(path, function() hasArrived = true end)
      while not hasArrived do
        Thread.WaitFrames()
      end
    end
  end
end

-- Creates the patrols. Call this once the engine has loaded the armies' templates.
function MapPatrols.Open()
  for _, plan in ipairs(PATROLS) do
    plan.party = Party.New(plan.unitId, SOLDIERS, plan.team, MapCities.FromHome(plan.posts[1]), Vector3(0, 0, -1))
    Thread.Start(patrol, plan, plan.party)
  end
end

-- Whether a patrol stands near a position. radius is in world units.
function MapPatrols.AreNear(position, radius)
  for _, plan in ipairs(PATROLS) do
    if plan.party and plan.party:DistanceTo(position) < radius then
      return true
    end
  end
  return false
end

function MapPatrols.Step(seconds)
  for _, plan in ipairs(PATROLS) do
    if plan.party then
      plan.party:Step(seconds)
    end
  end
end

return MapPatrols
