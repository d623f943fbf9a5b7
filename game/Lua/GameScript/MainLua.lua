-- Entry point of the scripts, called once the engine has loaded everything they need.
require 'Components/LuaComponents'
require 'GameScript/NativeInterface'
require 'UI/UIManager'
require 'libutil/TestTools'
local Beginning = require 'Game/Beginning'
local Lord = require 'Game/Lord'
local Realm = require 'Game/Realm'
local Try = require 'Game/Try'
local Words = require 'Game/Words'
local MapCities = require 'GridScene/MapCities'
local MapEffects = require 'GridScene/MapEffects'
local NetMgr = require 'Net/NetMgr'
local Texts = require 'Texts/Texts'
local EventHints = require 'UI/EventHints'
local GuideView = require 'UI/GuideView'
local HintView = require 'UI/HintView'
local LoadingBar = require 'UI/LoadingBar'
local MainView = require 'UI/MainView'
local QuestionView = require 'UI/QuestionView'
local ResourceBar = require 'UI/ResourceBar'
local Screens = require 'UI/Screens'
local Sounds = require 'UI/Sounds'
local Stories = require 'UI/Stories'
local StoryView = require 'UI/StoryView'
local TextCodes = require 'UI/TextCodes'
local WorldMap = require 'UI/WorldMap'

local GameLogger = GameEngine.Utils.GameLogger
local Console = LuaMon.LuaMon

MainLua = {}

-- Minimum log levels of warnings and errors.
local WARNING, ERROR = 4, 8

-- Forwards the game's log to the script console.
local function logToConsole(line, level)
  Console.RunLuaMonLogFunc(level >= ERROR and '10@' or level >= WARNING and '11@' or '12@', line)
end

-- Seconds to wait for the map before the game starts without it, and then for the opening story.
local TIMEOUT = 10

-- Waits until isDone() or the timeout. Game time stops during a season change, so this uses unscaled time. Each frame counts at most 0.05
-- seconds, so that slow frames don't use up the timeout.
local function waitFor(isDone)
  local clock, waited = Platform.Engine.Current.Clock, 0
  while not isDone() and waited < TIMEOUT do
    Thread.WaitFrames()
    waited = waited + math.min(clock.UnscaledDeltaTime, 0.05)
  end
end

-- Loads all views in drawing order, from back to front.
local function loadViews()
  local views = { MainView }
  for _, view in ipairs(Screens) do
    views[#views + 1] = view
  end
  for _, view in ipairs { ResourceBar, GuideView, QuestionView, StoryView, HintView } do
    views[#views + 1] = view
  end
  UIManager.Load(views)
end

-- Removes what covers the map during the start. The backgrounds are only there if the loading screen is missing.
local function uncoverMap()
  local find = Platform.SceneObject.Find
  find('UIRoot/Canvas/Logo'):Destroy()
  local background = find 'UIRoot/Canvas/CommonBG_go'
  while background do
    background:DestroyNow()
    background = find 'UIRoot/Canvas/CommonBG_go'
  end
end

local EPILOGUE = 1                              -- the story after the tutorial

-- Starts the tutorial, or continues where the player has stopped.
local function guide()
  GuideView:Start(function() Stories.Play(EPILOGUE) end)
end

-- Plays the opening, and then starts the tutorial. Returns as soon as the opening is visible.
local function openStory()
  -- If the window was minimized meanwhile, wait so that the player sees the opening from the start.
  while Platform.Engine.Current.IsPaused do
    Thread.WaitFrames()
  end
  Stories.Open(function()
    Beginning.StorySeen()
    guide()
  end)
  waitFor(function() return StoryView.isOpen or Beginning.HasSeenStory() end)
end

local isStarting = false                        -- until the saved game is loaded

-- Saves the game, but not while it is starting: if that failed, an empty state would overwrite the player's saved game.
local function save()
  if not isStarting then
    Realm.Save()
  end
end

local function start()
  LoadingBar.Begin()
  Texts.Load()
  Words.Start()
  Try(EventHints.Start)                         -- before the realm, to report what was finished while the game was closed
  Realm.Load()
  isStarting = false
  USpriteMgr.Instance:InitAtlas()
  TextCodes.Load()
  local isMapLoaded = false
  WorldMap.Cover()                              -- by the loading screen
  WorldMap.Open(function() isMapLoaded = true end)
  Try(Sounds.Start)                             -- before the views, as armies may already march while these load
  loadViews()

  -- If one of these parts fails, the game starts without it.
  Try(Sounds.Bind, Platform.SceneObject.Find 'UIRoot/Canvas')
  UIManager.Open(MainView)
  UIManager.Open(ResourceBar)
  UIManager.Open(HintView)
  Try(NetMgr.Start, function() return { name = Texts 'lord.name', level = Lord.Level() } end)

  -- Show the UI and the map together. Each part has its own listener, so an error in one doesn't stop the others.
  waitFor(function() return isMapLoaded end)
  WorldMap.Uncover()
  for _, part in ipairs { Realm, NetMgr, UIManager, Sounds, MapEffects } do
    Frame.Update:Add(function(_, seconds) part.Step(seconds) end)
  end
  uncoverMap()
  if isMapLoaded and not Beginning.HasSeenStory() then
    openStory()
  else
    guide()
  end
  LoadingBar.End()
end

-- Lets the player try again or quit if the game can't start.
local function showStartError()
  local text = GameEngine.UpdateSys.GameTPHelper.I18NGetContent
  GameEngine.Dev.NativeProxy.Instance:showConfirm(
    text 'Prompt', text 'StartFailedInfo', text 'Retry', text 'Exit', GameExtensions.ResetToDriver, GameExtensions.CloseGame)
end

function MainLua.main()
  isStarting = true
  MapCities.CheckHome()
  if Console.LuaMonRunFun then
    GameLogger.RegisterLogMsgCallBack(logToConsole)
  end
  Thread.Start(function()
    if not Try(start) then
      showStartError()
    end
  end)
end

function MainLua.OnApplicationPause(isPaused)
  if isPaused then
    save()
  end
end

function MainLua.OnApplicationFocus()
  Sounds.UpdateMute()
end

function MainLua.OnDestroy()
  GameLogger.UnRegisterLogMsgCallBack(logToConsole)
  save()
  WorldMap.Destroy()
  UIManager.Destroy()
end

-- Makes the next require load a module again.
function MainLua.RemoveRequired(name)
  package.loaded[name] = nil
end
