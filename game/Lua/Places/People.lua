-- People who walk around in a place, from one goal to the next. They use the scene's path finder, or walk straight if it has none.
local pathFinder = PathFinderMgr.Instance

local People = {}

local MODELS = 'Model/People.assetbundle'
local COLORS = 4                                -- color variants in the figures' texture
local UNITS = 100                               -- units of the path finder per world unit
local TURN_SPEED = 6
local MAX_IDLE_TIME = 2.5                       -- seconds
local NEAR = 0.01

local PEOPLE, SCALE = 24, 0.26                  -- number and scale of the people in a city
local INNER, OUTER = 2.8, 8.8                   -- distance of the streets' ends from the city's center
local NARROW, WIDE = 0.2, 1.1                   -- half the width of the streets at their inner and outer ends

local people, load, speed = {}, nil, nil

local function idle(person)
  person.idleTime, person.goal = math.random() * MAX_IDLE_TIME, person.next()
  person.animator:Play 'stand'
end

local function walk(person, seconds)
  if person.idleTime > 0 then
    person.idleTime = person.idleTime - seconds
    if person.idleTime <= 0 then
      person.animator:Play 'walk'
    end
    return
  end

  local position, goal = person.body.Position, person.goal
  local result, waypoint = pathFinder:CalculatePath(position.x * UNITS, position.z * UNITS, goal.x * UNITS, goal.z * UNITS, person.id)
  local offset = Vector3(waypoint.x / UNITS, 0, waypoint.y / UNITS) - position
  local length = offset:Length()
  if result == 0 or length < NEAR then
    return idle(person)
  end
  person.body.Position = position + offset * math.min(1, speed * seconds / length)
  person.body.Forward = Vector3.Lerp(person.body.Forward, offset / length, math.min(1, TURN_SPEED * seconds))
end

local function step(seconds)
  for _, person in ipairs(people) do
    walk(person, seconds)
  end
end

-- Returns a function for one of a city's four streets, which chooses a random position there.
local function goalsInStreet(i, center, scale)
  local sin, cos = math.sin(i * math.pi / 2), math.cos(i * math.pi / 2)
  return function()
    local out = math.random()
    local away = INNER + out * (OUTER - INNER)
    local side = (math.random() * 2 - 1) * (NARROW + out * out * (WIDE - NARROW))
    return center + Vector3(cos * away - sin * side, 0, sin * away + cos * side) * scale
  end
end

-- Lets people walk through the streets of a city, which is scaled relative to the map.
function People.Enter(parent, center, scale)
  local goals = {}
  for i = 1, PEOPLE do
    goals[i] = goalsInStreet(i, center, scale)
  end
  People.Spawn(parent, SCALE * scale, goals)
end

-- Creates a person for each function in goals. The function returns the person's next goal; its first result is the starting position. At
-- scale 1, people are 1.8 world units tall.
function People.Spawn(parent, scale, goals)
  speed = 1.2 * scale
  load = GameEngine.ResNS.LoadGoItem.New(MODELS, function(copy)
    local models = copy:GetComponent(Platform.AssetList).list:ToTable()
    for id, next in ipairs(goals) do
      local object = models[id % #models + 1]:Instantiate('Person', parent.Transform)
      local skin = object.Transform:Find('skin').SceneObject:GetComponent(Platform.SkinnedRenderer).Material
      skin:SetTextureScaleOffset('_MainTex', Vector2.One, Vector2(0, math.floor(id / #models) % COLORS / COLORS))
      object.Transform.Position, object.Transform.LocalScale = next(), Vector3(scale, scale, scale)
      people[id] = { id = id, body = object.Transform, animator = object:GetComponent(Platform.Animator), next = next }
      idle(people[id])
    end
    Frame.Update:Add(step)
  end, nil)
  load:StartLoad(false)
end

function People.Leave()
  Frame.Update:Remove(step)
  for _, person in ipairs(people) do
    person.body.SceneObject:Destroy()
  end
  people = {}
  if load then
    load:Dispose()
    load = nil
  end
end

return People
