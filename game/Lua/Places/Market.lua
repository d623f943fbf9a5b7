-- The market square, a 3D scene of its own. Guards walk its lanes round the stalls; mist lies where none of them is.
local Places = require 'Places/Places'

local fog = GameEngine.SceneNS.FOWManager.instance
local ways = PathFinderMgr.Instance

local Market = {
  name = 'market', eye = Vector3(0, 19, -27), tilt = 36, sky = Color(0.5, 0.55, 0.66), mist = Color(0.8, 0.78, 0.7),
}

local NUMBER = 1                                -- of the scene
local WALKER = 'scene/Scene3D/1/walker_1.assetbundle'
local PEOPLE = 14
local SPEED = 1.5                               -- world units a second
local TURN = 6
local REST = 2.5
local LOGIC = 100                               -- the way finder counts hundredths
local HALF_WIDTH, HALF_DEPTH = 18, 11

local scene
local walkers, load = {}, nil

local function randomPlace()
  return Vector3((math.random() * 2 - 1) * HALF_WIDTH, 0, (math.random() * 2 - 1) * HALF_DEPTH)
end

local function free()
  local place
  repeat
    place = randomPlace()
  until ways:IsWalkable(place.x * LOGIC, place.z * LOGIC)
  return place
end

local function walk(walker, seconds)
  if walker.rest > 0 then
    walker.rest = walker.rest - seconds
    return
  end
  local place = walker.body.Position
  local answer, goal = ways:CalculatePath(
    place.x * LOGIC, place.z * LOGIC, walker.goal.x * LOGIC, walker.goal.z * LOGIC, walker.id)
  local way = Vector3(goal.x / LOGIC, 0, goal.y / LOGIC) - place
  local length = way:Length()
  if answer == 0 then
    walker.goal, walker.rest = free(), math.random() * REST
    return
  end
  if length > 0.001 then
    walker.body.Position = place + way * math.min(1, SPEED * seconds / length)
    walker.body.Forward = Vector3.Lerp(walker.body.Forward, way / length, math.min(1, TURN * seconds))
  end
end

local function step(seconds)
  for _, walker in ipairs(walkers) do
    walk(walker, seconds)
  end
end

local function addWalkers(model)
  local root = scene:GetSceneGameObject()
  for id = 1, PEOPLE do
    local object = model:Instantiate('Guard', root.Transform)
    GameObjectExtensions.SetLayerRecursively(object, Places.LAYER)
    object.Transform.Position = free()
    fog:BindRevealer(object).range = Vector2(3, 7.5)
    walkers[id] = { id = id, body = object.Transform, goal = free(), rest = 0 }
  end
  Frame.Update:Add(step)
end

function Market.Load(onReady)
  scene = GameEngine.SceneNS.BaseScene3D.New()
  scene:SetLightMapState(false)
  scene.onSceneLoaded = function()
    onReady(scene:GetSceneGameObject())
    fog.worldSize = 64
    fog:BeginFOW()
  end
  scene:LoadScene(NUMBER, true)

  load = GameEngine.ResNS.LoadGoItem.New(WALKER, function(first)
    first:SetActive(false)
    local own = scene
    Thread.Start(function()
      while scene == own and not (own.isSceneInited and own.pathFinder) do
        Thread.WaitFrames()
      end
      if scene == own then
        ways:InitWithScene(scene)
        addWalkers(load:GetRes())
      end
    end)
  end, nil, nil)
  load:StartLoad(false)
end

function Market.Unload()
  Frame.Update:Remove(step)
  walkers = {}
  load:Dispose()
  fog:EndFOW()
  ways:Dispose()
  scene:UnloadScene()
  scene = nil
end

return Market
