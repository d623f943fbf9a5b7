-- The player's city from near. What he builds before its walls grows with its level.
local City = require 'Game/City'

local Town = {
  name = 'town', eye = Vector3(0, 27, -39), tilt = 34, sky = Color(0.47, 0.52, 0.6), mist = Color(0.8, 0.87, 0.9),
}

local scene

-- A building's size; what is not built yet is not there.
local function grow(id, level)
  local node = scene and scene.isSceneInited and scene:GetBuildRoot().Transform:Find(id)
  if node then
    local size = 0.9 + 0.14 * math.min(level, 8)
    node.SceneObject:SetActive(level > 0)
    node.LocalScale = Vector3(size, size, size)
  end
end

local function growAll()
  for _, id in ipairs { 'farm', 'sawmill', 'quarry', 'mine' } do
    grow(id, City.Level(id))
  end
end

function Town.Load(onReady)
  scene = GameEngine.SceneNS.MainCityScene.New()
  scene.onSceneLoaded = function()
    growAll()
    onReady(scene:GetSceneRoot())
  end
  scene:LoadScene(0)
end

function Town.Unload()
  scene:UnloadScene()
  scene = nil
end

City.built:Add(grow)

return Town
