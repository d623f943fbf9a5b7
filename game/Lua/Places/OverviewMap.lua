-- The overview map: cities and the roads between them, events along the roads, and thin fog over distant areas.
local Signal = require 'Game/Signal'
local CityLabel = require 'GridScene/CityLabel'
local MapCities = require 'GridScene/MapCities'
local MapFog = require 'GridScene/MapFog'
local Texts = require 'Texts/Texts'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper
local TouchSceneHelper = GameEngine.Utils.TouchSceneHelper
local fog = GameEngine.SceneNS.FOBManager.instance
local map = GameEngine.SceneNS.BigMap3D.instance
local world = GameEngine.SceneNS.GridScene.instance

-- tapped(city, event, row, column) is raised for each tap. city is an id or nil, event the kind of event or nil.
local OverviewMap = { tapped = Signal.New() }

local SCENE = 1
local LAYER = 'SliceScene'                      -- rendered instead of the world map's objects
local LANDMARKS, ROUTE = 'scene/BigMap3D/Landmarks.assetbundle', 'scene/BigMap3D/Route.assetbundle'
local FOG_TEXTURE = 'UI/Atlas/texture/fog_cloud.assetbundle'  -- loaded early, since the fog needs it when it is first drawn
local NEAR, FAR = 0.3, 1600                     -- clip planes; the near one is a fraction of the camera distance
local PINCH_PIXELS = 700                        -- pinch distance that zooms by a factor of e
local TAP_RADIUS = 4.5                          -- world units at scale 1
local CITY_SCALE = 1.35
local WALL_RADIUS = 2.5                         -- radius of a city in world units at scale 1
local NAME_SIZE, NAME_OFFSET = 12.5, Vector3(0, 1.5, 3.8)  -- the size is in screen units per world unit
local ROUTE_WIDTH, ROUTE_HEIGHT = 0.9, 0.25
local MARGIN = 2                                -- cells around the view in which cities are loaded, as their names may reach into it

-- Thin fog covers cities that are more than this number of roads away from the player's city, until an army has been there. Players can
-- still go there.
local NEAR_ROADS = 3
local CLEAR_STATE, THIN_FOG_STATE = 0, 2

-- One in EVENT_INTERVAL bends of the roads has an event.
local EVENTS, EVENT_INTERVAL = { 'Camp', 'Caravan', 'Shrine' }, 26

local camera, savedCamera, dragFrom
local chosenScale = 1                           -- set by the player; a wide window may need a larger one
local loads, models, route = {}, {}, nil
local cities, events = {}, {}

local function eventAt(id)
  return id % EVENT_INTERVAL == 0 and EVENTS[id / EVENT_INTERVAL % #EVENTS + 1] or nil
end

local function instantiate(name, anchor)
  local object = models[name]:Instantiate(name, anchor.Transform)
  GameObjectExtensions.SetLayerRecursively(object, Platform.Layers.IndexOf(LAYER))
  return object
end

-- Names have the same size on the screen at any distance. Cities keep their size when the view zooms out.
local function updateCity(city)
  local cameraTransform = camera.Transform
  local distance = Vector3.Dot(map:GetNodePos(city.id) - cameraTransform.Position, cameraTransform.Forward)
  local visibleHeight = 2 * distance * math.tan(math.rad(map.view_fov / 2))
  city.name:Face(map:CalcCameraAngle(), NAME_SIZE * visibleHeight / ScreenResizeHelper.ScreenSize().y)
  local size = CITY_SCALE * math.max(1 / map.real_view_scale, 0.8)
  city.body.Transform.LocalScale = Vector3(size, size, size)
  city.name.node.Transform.LocalPosition = NAME_OFFSET * size
end

local function addCity(anchor, id)
  local city = { id = id, body = instantiate('City_' .. MapCities.SizeOf(id), anchor) }
  city.name = CityLabel.New(anchor.Transform, NAME_OFFSET, Platform.Layers.IndexOf(LAYER))
  city.name:SetText(Texts(MapCities.all[id].city_name))
  cities[id] = city
  updateCity(city)
end

local function removeCity(_, id)
  cities[id].name:Destroy()
  cities[id].body:Destroy()
  cities[id] = nil
end

local function addEvent(anchor, id)
  if eventAt(id) then
    events[id] = instantiate(eventAt(id), anchor)
  end
end

local function removeEvent(_, id)
  if events[id] then
    events[id]:Destroy()
    events[id] = nil
  end
end

local function placeCamera()
  local distance, cameraTransform = map:CalcCameraDist(), camera.Transform
  camera.FieldOfView, camera.NearClip, camera.FarClip = map.view_fov, distance * NEAR, FAR
  cameraTransform.EulerAngles = Vector3(map:CalcCameraAngle(), 0, 0)
  cameraTransform.Position = map:GetPos() - cameraTransform.Forward * distance
  for _, city in pairs(cities) do
    updateCity(city)
  end
  if route then
    route.StartWidth, route.EndWidth = ROUTE_WIDTH / map.real_view_scale, ROUTE_WIDTH / map.real_view_scale
  end
end

local function moveTo(position)
  map:SetPos(position)
  placeCamera()
end

-- Sets the zoom. The view must not be wider than the land, or it would jump between the land's left and right edge.
local function zoomTo(scale)
  local width = map.view_height * ScreenResizeHelper.width / ScreenResizeHelper.height
  local minScale = math.max(map.real_min_scale, width / (map:GetMapPos(1, 0).x - map:GetMapPos(0, 0).x))
  map.view_scale = math.max(minScale, math.min(scale, map.real_max_scale))
  placeCamera()
end

local function groundAt(pixel)
  local origin = camera.Transform.Position
  local direction = camera:ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)) - origin
  return origin - direction * (origin.y / direction.y)
end

-- Zooms, and keeps the position under the pointer, or between the two fingers, fixed.
local function zoom(spread, pinch)
  local position = groundAt(pinch.Position)
  zoomTo(map.view_scale * math.exp(spread / PINCH_PIXELS))
  chosenScale = map.view_scale
  moveTo(map:GetPos() + position - groundAt(pinch.Position))
end

-- The city or event nearest to a tap, and its distance, if it is in range. Taps on the name also count: it is north of the city and extends
-- to both sides.
local function nearest(list, position, nameDistance)
  local found, radius = nil, TAP_RADIUS / map.real_view_scale
  for id in pairs(list) do
    local point = map:GetNodePos(id)
    local north = math.max(0, math.min(position.z - point.z, nameDistance))
    local east = math.max(-north, math.min(position.x - point.x, north)) / 2
    local distance = Vector3.Distance(Vector3(point.x + east, 0, point.z + north), position)
    if distance < radius then
      found, radius = id, distance
    end
  end
  return found, radius
end

local function tap(gesture)
  local position = groundAt(gesture.Position)
  local city, toCity = nearest(cities, position, NAME_OFFSET.z * CITY_SCALE / map.real_view_scale)
  local event, toEvent = nearest(events, position, 0)
  if toEvent < toCity - WALL_RADIUS / map.real_view_scale then
    city = nil                                  -- the event outside the city's walls is closer
  end
  local fraction = map:GetMapPer(position.x, position.z)
  local row, column = math.floor(fraction.y * world.scene_grid_h), math.floor(fraction.x * world.scene_grid_w)
  OverviewMap.tapped(city, event and eventAt(event), row, column)
end

-- Follows the roads from the player's city and removes the fog from the cities nearby. Cities that armies have scouted are clear, too.
local function clearFog()
  fog:BeginFOB()
  for id in ipairs(MapCities.all) do
    fog:SetCityState(id, MapFog.IsCityScouted(id) and CLEAR_STATE or THIN_FOG_STATE, false)
  end
  local reached = { MapCities.HOME }
  for _ = 0, NEAR_ROADS do
    local following = {}
    for _, id in ipairs(reached) do
      fog:SetCityState(id, CLEAR_STATE, false)
      for _, linked in ipairs(map:GetCityLinkID(id):ToTable()) do
        following[#following + 1] = linked
      end
    end
    reached = following
  end

  -- Draw the fog now. Otherwise the first frame would show the edge of the sea.
  fog.enable_fow = true
end

local function show()
  GridSceneMgr.ApplyLight()
  camera.CullingMask = Platform.Layers.MaskOf(LAYER, 'Default')
  clearFog()
  TouchSceneHelper.instance:EnableTouch(camera, true,
    function() dragFrom = map:GetPos() end, function(offset) moveTo(dragFrom + offset) end, tap, nil, nil, zoom, 'Ground', false)
  zoomTo(chosenScale)

  -- The area beyond the land is visible, and can be dragged, too.
  map.root.Transform:Find('ClickLayer').LocalScale = Vector3(3, 1, 3)
end

-- Loads a bundle and keeps it until the player leaves.
local function load(path, done)
  local item
  item = GameEngine.ResNS.LoadGoItem.New(path, function(copy) done(copy, item:GetRes()) end, nil, nil)
  loads[#loads + 1] = item
  item:StartLoad(false)
end

function OverviewMap.Enter()
  camera = CameraUtils.GetCurCamera()
  savedCamera = { mask = camera.CullingMask, far = camera.FarClip }
  loads[1] = GameEngine.ResNS.LoadTextureItem.New(FOG_TEXTURE, nil, nil, nil)
  loads[1]:StartLoad(false)
  load(ROUTE, function(copy)
    route = copy:GetComponent(Platform.LineRenderer)
  end)
  load(LANDMARKS, function(_, list)
    for _, model in ipairs(list:GetComponent(Platform.AssetList).list:ToTable()) do
      models[model.Name] = model
    end
    map.side_cells = MARGIN
    map:SetNodeChangeFunc(addCity, removeCity, addEvent, removeEvent)
    map:Open(SCENE, MapCities.HOME, show)
  end)
end

-- Shows the fastest route from the player's city to another. Returns the travel time in days, or nil if no road leads there.
function OverviewMap.ShowRoute(id)
  local time, positions = map:GetCityPath(MapCities.HOME, id, nil)
  route.PointCount = time > 0 and #positions + 1 or 0
  if time <= 0 then
    return nil
  end
  local function set(i, position)
    route:SetPoint(i, Vector3(position.x, position.y + ROUTE_HEIGHT, position.z))
  end
  set(0, map:GetNodePos(MapCities.HOME))
  for i = 0, #positions - 1 do
    set(i + 1, positions[i])
  end
  return math.max(1, math.floor(time / 1000 + 0.5))
end

function OverviewMap.Leave()
  if fog.is_start then
    fog:EndFOB()
  end
  map:Close()
  for _, item in ipairs(loads) do
    item:Dispose()
  end
  loads, models, route = {}, {}, nil
  camera.CullingMask, camera.FarClip = savedCamera.mask, savedCamera.far
end

ScreenResizeHelper.AddCallback(function()
  if map.is_open then
    zoomTo(chosenScale)
  end
end)

return OverviewMap
