-- The market in front of the player's city, where people walk between the stalls and a pedlar waits beside the well.
local Seasons = require 'Game/Seasons'
local Signal = require 'Game/Signal'
local MapCities = require 'GridScene/MapCities'
local People = require 'Places/People'

local fog = GameEngine.SceneNS.FOWManager.instance
local templates = GameEngine.SceneNS.GridTemplateItemMgr.instance
local pathFinder = PathFinderMgr.Instance

-- tapped(what) is raised with 'pedlar' or 'city'.
local Market = {
  name = 'market', target = Vector3(0, 0, 3), distance = 34, tilt = 31, edge = 11, ground = 'T4M', tapped = Signal.New(),
}

local SCENE_ID = 1
local PEOPLE, SCALE = 22, 1.1                   -- number and scale of the people
local HALF_WIDTH, HALF_DEPTH = 18, 11
local UNITS = 100                               -- units of the path finder per world unit

-- Groups of trees around the square: the engine's id of the group, x and z.
local TREE_TYPE, TREE_SCALE = 92, 1.6
local TREES = {
  { 4, -24, 2 }, { 8, 25, 9 }, { 4, 9.5, 17 }, { 1, -13, 19 }, { 3, -34, 14 }, { 11, 36, 20 }, { 2, 27, -6 }, { 5, -25, -8 },
  { 15, -46, 32 }, { 12, 48, 38 }, { 14, -38, 52 }, { 13, 36, 56 },
}

-- Fog covers the meadows beyond the square and the city.
local FOG_WIDTH, SQUARE_SIGHT, CITY_SIGHT = 256, Vector2(16, 33), Vector2(14, 36)

local scene, city
local trees = {}
local revealers = {}

local function removeTrees()
  for _, tree in ipairs(trees) do
    tree:Dispose()
  end
  trees = {}
end

-- Plants the trees of the season. In winter the stalls carry snow.
local function decorate()
  scene:GetSceneGameObject().Transform:Find('snow').SceneObject:SetActive(Seasons.Id() == 'winter')
  removeTrees()
  for i, tree in ipairs(TREES) do
    local kind, x, z = unpack(tree)
    trees[i] = GameEngine.SceneNS.GridObjLoadItem.New(TREE_TYPE, kind, 0, Seasons.Index() - 1, false, function(copy)
      copy.Transform:SetParent(scene:GetSceneGameObject().Transform, false)
      copy.Transform.LocalPosition, copy.Transform.LocalScale = Vector3(x, 0, z), Vector3(TREE_SCALE, TREE_SCALE, TREE_SCALE)
    end, nil)
    trees[i]:StartLoad()
  end
end

local function randomPosition()
  local position
  repeat
    position = Vector3((math.random() * 2 - 1) * HALF_WIDTH, 0, (math.random() * 2 - 1) * HALF_DEPTH)
  until pathFinder:IsWalkable(position.x * UNITS, position.z * UNITS)
  return position
end

local function addPeople(loadedScene)
  while scene == loadedScene and not loadedScene.pathFinder do
    Thread.WaitFrames()
  end
  if scene == loadedScene then
    pathFinder:InitWithScene(scene)
    local goals = {}
    for i = 1, PEOPLE do
      goals[i] = randomPosition
    end
    People.Spawn(scene:GetSceneGameObject(), SCALE, goals)
  end
end

-- Clears the fog around an object. BindRevealer would only do so from the next frame on.
local function reveal(object, sight)
  local revealer = fog:CreateRevealer()
  revealer.pos, revealer.inner, revealer.outer, revealer.isActive = object.Transform.Position, sight.x, sight.y, true
  table.insert(revealers, revealer)
end

function Market.Load(onReady)
  scene = GameEngine.SceneNS.BaseScene3D.New()
  scene:SetLightMapState(false)
  scene.onSceneLoaded = function()
    local square = scene:GetSceneGameObject()
    local cityRoot = square.Transform:Find('city').SceneObject
    city = templates:AddItem(cityRoot, MapCities.HomeTemplate())
    city:EnableCliders(0, false)
    decorate()
    reveal(square, SQUARE_SIGHT)
    reveal(cityRoot, CITY_SIGHT)
    fog.worldSize, fog.textureBlendTime = FOG_WIDTH, 0
    fog:BeginFOW()
    fog:Update()                                -- shows the first image without a transition
    onReady()
    Thread.Start(addPeople, scene)
  end
  scene:LoadScene(SCENE_ID, true)
end

function Market.Tap(name)
  Market.tapped(name == 'pedlar' and name or 'city')
end

-- Called behind an image of the previous season, which fades out.
function Market.SetSeason()
  if city then
    decorate()
  end
end

function Market.Unload()
  People.Leave()
  if city then
    templates:DelItem(city)
  end
  removeTrees()
  for _, revealer in ipairs(revealers) do
    fog:DeleteRevealer(revealer)
  end
  revealers = {}
  fog:EndFOW()
  pathFinder:Dispose()
  scene:UnloadScene()
  scene, city = nil, nil
end

return Market
