-- Manages all views. They are loaded before the first one opens so that each click has an immediate effect.
local Try = require 'Game/Try'
local CityVisit = require 'GridScene/CityVisit'
local Texts = require 'Texts/Texts'
local HintView = require 'UI/HintView'
local Sounds = require 'UI/Sounds'
local Tween = require 'UI/Tween'

UIManager = {}

local WINDOW = 'UI/Module/Window/Window.assetbundle'
local CLICK_TOLERANCE = 10                      -- movement before a click becomes a drag, in UI units or, on small screens, in pixels

-- All views from back to front, and the load handles of their templates.
local views, handles = {}, {}

-- The camera that renders the UI.
function UIManager.FindCamera()
  return Platform.SceneObject.Find('UIRoot/UICamera'):GetComponent(Platform.Camera)
end

-- Starts loading a template. The returned function waits for the instance.
local function load(path)
  local copy, hasFailed
  local handle = GameEngine.ResNS.LoadGoItem.New(
    path, function(object) copy, hasFailed = object, not object end, function() hasFailed = true end)
  handles[#handles + 1] = handle

  -- The handle joins this load. Its low priority lets the map load first, which takes more steps.
  GameEngine.ResNS.ResManager.Instance:LoadRes(path, nil, nil, GameEngine.ResNS.LoadPriority.Low, false)
  handle:StartLoad(false)

  return function()
    while not copy do
      if hasFailed then
        error('there is no ' .. path)
      end
      Thread.WaitFrames()
    end
    return copy.Transform
  end
end

-- If a view fails, the others still get their layout.
local function layoutAll()
  local size = Plugins.Utils.ScreenResizeHelper.ScreenSize()
  local pixelsPerUnit = Plugins.Utils.ScreenResizeHelper.height / size.y
  Platform.Engine.Current.UI.Events.DragThreshold = CLICK_TOLERANCE * math.max(pixelsPerUnit, 1)
  for _, view in ipairs(views) do
    Try(view.Layout, view, size.x, size.y)
  end
  RichText.RefreshScreenSize()
end

local function prepare(view, templates, root)
  local screen, body = templates.screen(), templates.body and templates.body()
  screen:SetParent(root, false)
  if body then
    body:SetParent(screen:Find 'Panel/Body', false)
  end
  view.screen, view.rect = screen, body or screen
  local object = screen.SceneObject
  view.group = object:GetComponent(Platform.CanvasGroup) or object:AddComponent(Platform.CanvasGroup)
  object:SetActive(false)
  views[#views + 1] = view
  view:OnLoad()
end

-- Loads views, given from back to front. Fails if one of them has no template, unless it is optional. Call this only in a thread, as it
-- waits.
function UIManager.Load(list)
  Platform.Engine.Current.UI.Events.IgnoresStraySecondClicks = true
  local canvas = Platform.SceneObject.Find('UIRoot/Canvas').Transform
  local root = Platform.SceneObject.New('Screens'):AddComponent(Platform.UIRect)
  root:SetParent(canvas, false)
  root:Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero)
  canvas:Find('FLY'):SetAsLastSibling()
  canvas:Find('TopView'):SetAsLastSibling()

  local loads = {}
  for i, view in ipairs(list) do
    assert(type(view) == 'table', ('the view after %s is no table: does its script return it?'):format(i > 1 and list[i - 1].template))
    loads[i] = {
      screen = load(view.isWindow and WINDOW or view.template),
      body = view.isWindow and load(view.template),
    }
  end
  for i, view in ipairs(list) do
    Try(prepare, view, loads[i], root)
    if not (view.screen or view.isOptional) then
      error('the game needs ' .. view.template)
    end
  end

  layoutAll()
  Plugins.Utils.ScreenResizeHelper.AddCallback(layoutAll)
end

local function open(view, ...)
  view:Refresh(...)
  if not view.isOpen then
    view.isOpen = true
    view.screen.SceneObject:SetActive(true)
    view.group.BlocksRaycasts = true
    view:OnOpen()
  end
end

-- Shows a view. Further arguments are passed to its Refresh function, which may wait. If that fails, the view stays closed.
function UIManager.Open(view, ...)
  Thread.Start(open, view, ...)
end

function UIManager.Close(view)
  if view.isOpen then
    view.isOpen = false
    view.group.BlocksRaycasts = false
    local function hide()
      view.screen.SceneObject:SetActive(false)
    end
    Thread.Start(function()
      if not Try(view.OnClose, view, hide) then
        hide()
      end
    end)
  end
end

-- Whether a window or question is open in front of a view.
function UIManager.IsCovered(view)
  for i = #views, 1, -1 do
    if views[i] == view then
      return false
    end
    if views[i].isOpen and views[i].closesOnBack then
      return true
    end
  end
end

-- Shows a short message.
function UIManager.Hint(text)
  HintView:Add(text)
end

-- Closes the frontmost window or question. If there is none, returns to the map.
local function goBack()
  for i = #views, 1, -1 do
    if views[i].isOpen and views[i].closesOnBack then
      Sounds.Click()
      return views[i]:GoBack()
    end
  end
  if GridSceneMgr.IsHidden() or CityVisit.CanLeave() then
    Sounds.Click()
  end
  GridSceneMgr.GoBack()
end

function UIManager.Step(seconds)
  Tween.Step(seconds)
  for _, view in ipairs(views) do
    if view.isOpen then
      Try(view.Step, view, seconds)
    end
  end

  if Platform.Engine.Current.Input:WasKeyPressed(Platform.Key.Escape) then
    goBack()
  end
end

-- Refreshes all open views after a change of language or scripts. Enabling them again applies the language's layout.
function UIManager.RefreshAll()
  Texts.Gather()
  layoutAll()
  for _, view in ipairs(views) do
    if view.isOpen then
      view.screen.SceneObject:SetActive(false)
      view.screen.SceneObject:SetActive(true)
      view:Refresh()
    end
  end
end

function UIManager.Destroy()
  for _, handle in ipairs(handles) do
    handle:Dispose()
  end
end

-- Effects and functions that the engine's UI timelines call by name.
local effects = { Pulse = Tween.Pulse }
local functions = { Hint = function(_, key) UIManager.Hint(Texts(key)) end }

function UIManager.PlayUIEffectOnce(object, name, strength, seconds)
  effects[name](object.Transform, strength, seconds)
end

function UIManager.UICallFunc(object, name, ...)
  functions[name](object, ...)
end
