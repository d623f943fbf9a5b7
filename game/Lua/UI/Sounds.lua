-- What the player hears: the theme, the weather of the season, clicks, and hammers where his people build.
local City = require 'Game/City'
local Seasons = require 'Game/Seasons'
local MapCities = require 'GridScene/MapCities'
local MapWeather = require 'GridScene/MapWeather'

local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates
local SoundManager = GameEngine.SoundNS.SoundManager

local Sounds = {}

-- The knobs of the settings window, from 0 to 100, and what they turn.
Sounds.knobs = {
  { id = 'music', path = 'vca:/Music', setting = 'vorhal_music' },
  { id = 'effects', path = 'vca:/Effects', setting = 'vorhal_effects' },
}

local OPEN = 'vorhal_sound'
local LOUDNESS = 70
local WEATHER = {
  spring = { Wind = 0.4, Birds = 1 },
  summer = { Wind = 0.3, Birds = 0.8 },
  autumn = { Wind = 0.8, Birds = 0.25 },
  winter = { Wind = 1, Birds = 0 },
}

local weather                                   -- the sound of the season; nil where there is none
local rain = 0                                  -- how hard it rains where the ear is
local untilStroke = 0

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
  SoundManager.Play 'event:/Music/Theme'
  weather = SoundManager.Play 'event:/Land/Weather'
  setWeather()
  for _, knob in ipairs(Sounds.knobs) do
    Sounds.Turn(knob, Sounds.Loudness(knob))
  end
  Sounds.Mute()
end

function Sounds.IsOpen()
  return settings():GetInt(OPEN, 1) == 1
end

function Sounds.SetOpen(isOpen)
  settings():Set(OPEN, isOpen and 1 or 0)
  Sounds.Mute()
end

-- Mutes all while the player has switched the sound off or left for another window. All goes on unheard, such as the drums of a
-- march, which nobody would begin anew.
function Sounds.Mute()
  SoundManager.MuteAllEvents(not (Sounds.IsOpen() and Platform.Engine.Current.IsFocused))
end

function Sounds.Loudness(knob)
  return settings():GetInt(knob.setting, LOUDNESS)
end

-- Ears hear a tenth of the power as half as loud.
function Sounds.Turn(knob, loudness)
  settings():Set(knob.setting, loudness)
  SoundManager.SetVCAVolume(knob.path, (loudness / LOUDNESS) ^ 1.7)
end

-- Lets the buttons and switches of screens click, but not the dots of pages, which turn by themselves.
function Sounds.Bind(screens)
  SoundManager.BindButtonSound(screens, 'event:/Interface/Click', { 'Outside' })
  SoundManager.BindToggleSound(screens, 'event:/Interface/Click', { 'Dot' })
end

-- For the buttons that the client doesn't bind: those that count while they are held, and goods.
function Sounds.Click()
  SoundManager.PlayOneShot 'event:/Interface/Click'
end

function Sounds.Page()
  SoundManager.PlayOneShot 'event:/Interface/Page'
end

function Sounds.Coins()
  SoundManager.PlayOneShot 'event:/Interface/Coins'
end

-- The ear is where the middle of the view meets the ground.
function Sounds.Step(seconds)
  local eye = CameraUtils.GetCameraObj(GameEngine.Utils.GameCameraType.Camera_3D).Transform
  local place, forward = eye.Position, eye.Forward
  if forward.y < 0 then
    local ear = place - forward * (place.y / forward.y)
    SoundManager.SetListenerPosition(0, ear, forward, eye.Up)
    local cell = HexCoordinates.WorldToRC(ear.x, ear.z)
    setRain(MapWeather.Rain(cell.x, cell.y))
  end

  untilStroke = untilStroke - seconds
  if untilStroke <= 0 and City.FreeBuilders() < City.builders then
    untilStroke = 0.7 + math.random() * 1.6
    SoundManager.PlayOneShot('event:/Works/Hammer', HexCoordinates.RCToWorld(MapCities.HOME_ROW, MapCities.HOME_COLUMN))
  end
end

return Sounds
