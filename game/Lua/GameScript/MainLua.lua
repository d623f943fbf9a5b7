-- Where the game begins once the client has loaded everything that its scripts need.
require 'Components/LuaComponents'
require 'GameScript/NativeInterface'
require 'UI/UIManager'
require 'libutil/TestTools'
local Beginning = require 'Game/Beginning'
local Lord = require 'Game/Lord'
local Realm = require 'Game/Realm'
local Words = require 'Game/Words'
local MapCities = require 'GridScene/MapCities'
local MapEffects = require 'GridScene/MapEffects'
local NetMgr = require 'Net/NetMgr'
local Texts = require 'Texts/Texts'
local GuideView = require 'UI/GuideView'
local HintView = require 'UI/HintView'
local LoadingBar = require 'UI/LoadingBar'
local MainView = require 'UI/MainView'
local News = require 'UI/News'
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

local function step(_, seconds)
  Realm.Step(seconds)
  NetMgr.Step(seconds)
  UIManager.Step(seconds)
  Sounds.Step(seconds)
  MapEffects.Step(seconds)
end

-- Log levels, as numbers, from which lines count as warnings and as errors.
local WARNING, ERROR = 4, 8

-- The script console shows the game's log.
local function tellConsole(line, level)
  Console.RunLuaMonLogFunc(level >= ERROR and '10@' or level >= WARNING and '11@' or '12@', line)
end

-- Seconds after which the game begins without its map.
local PATIENCE = 10

local THANKS = 1                                -- the story after the guide

-- Leads a new player through his first steps.
local function guide()
  Beginning.StorySeen()
  GuideView:Start(function() Stories.Play(THANKS) end)
end

local isStarting = false                        -- until the realm is open

-- A start that fails must not write an empty realm over the player's.
local function save()
  if not isStarting then
    Realm.Save()
  end
end

local function start()
  LoadingBar.Begin()
  Texts.Load()
  Words.Start()
  Realm.Load()
  isStarting = false
  USpriteMgr.Instance:InitAtlas()
  TextCodes.Load()
  local isMapShown = false
  WorldMap.Open(function() isMapShown = true end)

  -- From back to front.
  local views = { MainView }
  for _, view in ipairs(Screens) do
    views[#views + 1] = view
  end
  for _, view in ipairs { ResourceBar, GuideView, QuestionView, StoryView, HintView } do
    views[#views + 1] = view
  end
  UIManager.Load(views)
  Sounds.Start()
  Sounds.Bind(Platform.SceneObject.Find 'UIRoot/Canvas')
  UIManager.Open(MainView)
  UIManager.Open(ResourceBar)
  UIManager.Open(HintView)
  News.Start()
  NetMgr.Start { name = Texts 'lord.name', level = Lord.Level() }

  -- Screens and map appear together. A season that turns meanwhile stops game time; and slow frames are no reason to give up.
  local clock, waited = Platform.Engine.Current.Clock, 0
  while not isMapShown and waited < PATIENCE do
    Thread.WaitFrames()
    waited = waited + math.min(clock.UnscaledDeltaTime, 0.05)
  end
  Frame.Update:Add(step)
  Platform.SceneObject.Find('UIRoot/Canvas/Logo'):Destroy()
  if isMapShown and not Beginning.HasSeenStory() then
    -- Whoever has minimised the window meanwhile sees the opening from its first flight on.
    while Platform.Engine.Current.IsPaused do
      Thread.WaitFrames()
    end
    Stories.Open(guide)
    while not StoryView.isOpen and not Beginning.HasSeenStory() do
      Thread.WaitFrames()
    end
  else
    guide()
  end
  LoadingBar.End()
end

function MainLua.main()
  isStarting = true
  MapCities.NeedHome()
  if Console.LuaMonRunFun then
    GameLogger.RegisterLogMsgCallBack(tellConsole)
  end
  Thread.Start(start)
end

function MainLua.OnApplicationPause(isPaused)
  if isPaused then
    save()
  end
end

function MainLua.OnApplicationFocus()
  Sounds.Mute()
end

function MainLua.OnDestroy()
  GameLogger.UnRegisterLogMsgCallBack(tellConsole)
  save()
  WorldMap.Destroy()
  UIManager.Destroy()
end

-- Lets a module be read anew when it is next required.
function MainLua.RemoveRequired(name)
  package.loaded[name] = nil
end
