-- People who go about in a place, each from one goal to the next, on the ways of its scene or straight ahead where it has none.
local ways = PathFinderMgr.Instance

local People = {}

local MODELS = 'Model/People.assetbundle'
local CLOTHES = 4                               -- colours in the figures' picture
local LOGIC = 100                               -- the way finder counts hundredths
local TURN = 6
local REST = 2.5                                -- seconds at most
local NEAR = 0.01

local PEOPLE, SIZE = 24, 0.26                   -- in a city
local INNER, OUTER = 2.8, 8.8                   -- the ends of its streets, from its middle
local NARROW, WIDE = 0.2, 1.1                   -- how far beside them people go, there

local people, load, speed = {}, nil, nil

local function rest(person)
  person.rest, person.goal = math.random() * REST, person.next()
  person.mind:Play 'stand'
end

local function walk(person, seconds)
  if person.rest > 0 then
    person.rest = person.rest - seconds
    if person.rest <= 0 then
      person.mind:Play 'walk'
    end
    return
  end

  local place, goal = person.body.Position, person.goal
  local answer, corner = ways:CalculatePath(place.x * LOGIC, place.z * LOGIC, goal.x * LOGIC, goal.z * LOGIC, person.id)
  local way = Vector3(corner.x / LOGIC, 0, corner.y / LOGIC) - place
  local length = way:Length()
  if answer == 0 or length < NEAR then
    return rest(person)
  end
  person.body.Position = place + way * math.min(1, speed * seconds / length)
  person.body.Forward = Vector3.Lerp(person.body.Forward, way / length, math.min(1, TURN * seconds))
end

local function step(seconds)
  for _, person in ipairs(people) do
    walk(person, seconds)
  end
end

-- Everybody goes in and out by one of a city's four streets.
local function takeStreet(i, middle, scale)
  local sin, cos = math.sin(i * math.pi / 2), math.cos(i * math.pi / 2)
  return function()
    local out = math.random()
    local away = INNER + out * (OUTER - INNER)
    local side = (math.random() * 2 - 1) * (NARROW + out * out * (WIDE - NARROW))
    return middle + Vector3(cos * away - sin * side, 0, sin * away + cos * side) * scale
  end
end

-- Lets people walk on the streets of a city, which is so many times as large as on the map.
function People.Enter(parent, middle, scale)
  local goals = {}
  for i = 1, PEOPLE do
    goals[i] = takeStreet(i, middle, scale)
  end
  People.Gather(parent, SIZE * scale, goals)
end

-- Everybody has a function that tells where he goes next; he begins at the first place. Size 1 is that of armies.
function People.Gather(parent, size, goals)
  speed = 1.2 * size
  load = GameEngine.ResNS.LoadGoItem.New(MODELS, function(copy)
    local models = copy:GetComponent(Platform.AssetList).list:ToTable()
    for id, next in ipairs(goals) do
      local object = models[id % #models + 1]:Instantiate('Person', parent.Transform)
      local skin = object.Transform:Find('skin').SceneObject:GetComponent(Platform.SkinnedRenderer).Material
      skin:SetTexturePlace('_MainTex', Vector2.One, Vector2(0, math.floor(id / #models) % CLOTHES / CLOTHES))
      object.Transform.Position, object.Transform.LocalScale = next(), Vector3(size, size, size)
      people[id] = { id = id, body = object.Transform, mind = object:GetComponent(Platform.Animator), next = next }
      rest(people[id])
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
