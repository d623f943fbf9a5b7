-- Soldiers of the neighbours, who march to and fro between their posts.
local MapCities = require 'GridScene/MapCities'
local Party = require 'GridScene/Party'

local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local MapPatrols = {}

local SOLDIERS = { id = 'patrol', template = 1, model = 10001 }
local REST = 4                                  -- seconds at a post
local ALLY = 2                                  -- the colour of their figures

-- Their posts lie beside the player's city: world units to the east and to the north.
local PATROLS = {
  { number = 95, look = ALLY, posts = { Vector3(-34, 0, 14), Vector3(-20, 0, -4) } },
  { number = 96, look = ALLY, posts = { Vector3(66, 0, 26), Vector3(20, 0, 27) } },
}

local function patrol(plan, party)
  local stop = 1
  while true do
    Thread.Wait(REST)
    stop = stop % #plan.posts + 1
    local way, isThere = party:FindWay(plan.posts[stop] + plan.home), false
    if way then
      party:March(way, function() isThere = true end)
      while not isThere do
        Thread.WaitFrames()
      end
    end
  end
end

-- Begins once the client knows its armies' templates.
function MapPatrols.Open()
  for _, plan in ipairs(PATROLS) do
    plan.home = HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN)
    plan.party = Party.New(plan.number, SOLDIERS, plan.look, plan.posts[1] + plan.home, Vector3(0, 0, -1))
    Thread.Start(patrol, plan, plan.party)
  end
end

-- Called in each frame with the cells in view; the ends are not.
function MapPatrols.Step(...)
  for _, plan in ipairs(PATROLS) do
    if plan.party then
      plan.party:Step()
      plan.party:ShowIn(...)
    end
  end
end

return MapPatrols
