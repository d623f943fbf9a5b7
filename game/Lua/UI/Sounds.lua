-- Music and sounds: the theme, the weather of the season, clicks, melodies for events, and hammers while something is under construction.
local City = require 'Game/City'
local Seasons = require 'Game/Seasons'
local MapCities = require 'GridScene/MapCities'
local MapWeather = require 'GridScene/MapWeather'

local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local SoundManager = GameEngine.SoundNS.SoundManager

local Sounds = {}

-- Volume controls in the settings window, from 0 to 100, and the engine's volume groups that they set.
Sounds.volumeGroups = {
  { id = 'music', path = 'vca:/Music', setting = 'vorhal_music' },
  { id = 'effects', path = 'vca:/Effects', setting = 'vorhal_effects' },
}

local ENABLED = 'vorhal_sound'
local DEFAULT_VOLUME = 70
local WEATHER = {
  spring = { Wind = 0.4, Birds = 1 },
  summer = { Wind = 0.3, Birds = 0.8 },
  autumn = { Wind = 0.8, Birds = 0.25 },
  winter = { Wind = 1, Birds = 0 },
}

local weather                                   -- the ambient sound of the season; nil if there is none
local rain = 0                                  -- intensity at the listener's position
local untilStroke = 0
local melodies = {}                             -- the last playback of each melody, by name

local function settings()
  return Platform.Engine.Current.Settings
end

local function setWeather()
  for name, strength in pairs(weather and WEATHER[Seasons.Id()] or {}) do
    weather:SetParameter(name, strength, false)
  end
end

local function setRain(strength)
  if weather and strength ~= rain then
    rain = strength
    weather:SetParameter('Rain', rain, false)
  end
end

function Sounds.Start()
  SoundManager.Init()
  Seasons.changed:Add(setWeather)
  City.built:Add(function() Sounds.Melody 'Built' end)
  SoundManager.Play 'event:/Music/Theme'
  weather = SoundManager.Play 'event:/Land/Weather'
  setWeather()
  for _, group in ipairs(Sounds.volumeGroups) do
    Sounds.SetVolume(group, Sounds.Volume(group))
  end
  Sounds.UpdateMute()
end

function Sounds.IsEnabled()
  return settings():GetInt(ENABLED, 1) == 1
end

function Sounds.SetEnabled(isEnabled)
  settings():Set(ENABLED, isEnabled and 1 or 0)
  Sounds.UpdateMute()
end

-- Mutes everything while the player has disabled sound or the window has no focus. Sounds continue silently, since nothing would restart
-- some of them, such as the drums of a march.
function Sounds.UpdateMute()
  SoundManager.MuteAllEvents(not (Sounds.IsEnabled() and Platform.Engine.Current.IsFocused))
end

function Sounds.Volume(group)
  return settings():GetInt(group.setting, DEFAULT_VOLUME)
end

-- Sets a volume. A sound seems half as loud with a tenth of its power, hence the exponent.
function Sounds.SetVolume(group, volume)
  settings():Set(group.setting, volume)
  SoundManager.SetVCAVolume(group.path, (volume / DEFAULT_VOLUME) ^ 1.7)
end

-- Adds a sound to all buttons and toggles, except for page dots, which change automatically.
function Sounds.Bind(screens)
  SoundManager.BindButtonSound(screens, 'event:/Interface/Click', nil)
  SoundManager.BindToggleSound(screens, 'event:/Interface/Click', { 'Dot' })
end

-- Plays a click, for what BindButtonSound doesn't cover: the back key, goods, and buttons that repeat while held.
function Sounds.Click()
  SoundManager.PlayOneShot 'event:/Interface/Click'
end

function Sounds.Page()
  SoundManager.PlayOneShot 'event:/Interface/Page'
end

function Sounds.Coins()
  SoundManager.PlayOneShot 'event:/Interface/Coins'
end

-- Plays a melody: 'Victory', 'Defeat' or 'Built'. Armies may report at the same moment, so it only starts if it isn't playing yet.
function Sounds.Melody(name)
  if not (melodies[name] and melodies[name]:IsPlaying()) then
    melodies[name] = SoundManager.Play('event:/Interface/' .. name)
  end
end

-- The listener is on the ground in the center of the view.
function Sounds.Step(seconds)
  local cameraTransform = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform
  local position, forward = cameraTransform.Position, cameraTransform.Forward
  if forward.y < 0 then
    local listener = position - forward * (position.y / forward.y)
    SoundManager.SetListenerPosition(0, listener, forward, cameraTransform.Up)
    local cell = HexCoordinates.WorldToRC(listener.x, listener.z)
    setRain(MapWeather.Rain(cell.x, cell.y))
  end

  untilStroke = untilStroke - seconds
  if untilStroke <= 0 and City.FreeBuilders() < City.builders then
    untilStroke = 0.7 + math.random() * 1.6
    SoundManager.PlayOneShot('event:/Works/Hammer', HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN))
  end
end

return Sounds
