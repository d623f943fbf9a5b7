-- The market square, a 3D scene of its own. Guards walk its lanes round the stalls; mist lies where none of them is.
local Seasons = require 'Game/Seasons'

local CameraUtils = GameEngine.Utils.CameraUtils
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local fog = GameEngine.SceneNS.FOWManager.instance
local ways = PathFinderMgr.Instance

local Market = { people = 14 }

local NUMBER = 1                                -- of the scene
local WALKER = 'scene/Scene3D/1/walker_1.assetbundle'
local LAYER = 'SliceScene'                      -- the map's camera shows this layer alone while the player is here
local EYE, TILT, WIDTH = Vector3(0, 19, -27), 36, 40
local SKY = Color(0.5, 0.55, 0.66)
local SPEED = 1.5                               -- world units a second
local TURN = 6
local REST = 2.5
local LOGIC = 100                               -- the way finder counts hundredths
local HALF_WIDTH, HALF_DEPTH = 18, 11

local scene, lens, last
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
  for id = 1, Market.people do
    local object = model:Instantiate('Guard', root.Transform)
    GameObjectExtensions.SetLayerRecursively(object, Platform.Layers.IndexOf(LAYER))
    object.Transform.Position = free()
    fog:BindRevealer(object).range = Vector2(3, 7.5)
    walkers[id] = { id = id, body = object.Transform, goal = free(), rest = 0 }
  end
  Frame.Update:Add(step)
end

local function show()
  ways:InitWithScene(scene)
  GameObjectExtensions.SetLayerRecursively(scene:GetSceneGameObject(), Platform.Layers.IndexOf(LAYER))
  local look = GameEngine.SceneNS.GridScene.instance.Look
  look.AmbientColor, look.AmbientIntensity = SKY, 1
  lens.CullingMask = Platform.Layers.MaskOf(LAYER)
  lens.FieldOfView, lens.NearClip, lens.Background = WIDTH, 1, look.FogColor
  lens.Transform.Position, lens.Transform.EulerAngles = EYE, Vector3(TILT, 0, 0)
  fog.worldSize = 64
  fog:BeginFOW()
  load = GameEngine.ResNS.LoadGoItem.New(WALKER, function(first)
    first:SetActive(false)
    addWalkers(load:GetRes())
  end, nil, nil)
  load:StartLoad(false)
end

function Market.Enter(onShown)
  if scene then
    return
  end
  lens = CameraUtils.GetCurCamera()
  last = { mask = lens.CullingMask, far = lens.FarClip }
  TouchSceneHelper.instance:SetTouchState(false)
  scene = GameEngine.SceneNS.BaseScene3D.New()
  scene:SetLightMapState(false)
  scene.onSceneLoaded = function()
    show()
    onShown()
  end
  scene:LoadScene(NUMBER, true)
end

function Market.Leave()
  if not scene then
    return
  end
  Frame.Update:Remove(step)
  walkers = {}
  if load then
    load:Dispose()
    load = nil
  end
  fog:EndFOW()
  ways:Dispose()
  scene:UnloadScene()
  scene = nil
  lens.CullingMask, lens.FarClip = last.mask, last.far
  GameEngine.SceneNS.GridScene.instance.Look.AmbientIntensity = 1
  GridSceneMgr.SetSeason(Seasons.Index() - 1)
  GridSceneMgr.ResetCamera()
  TouchSceneHelper.instance:SetTouchState(true)
end

return Market
