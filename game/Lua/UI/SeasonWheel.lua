-- The wheel of the first screen that shows the season and turns to another one.
local Seasons = require 'Game/Seasons'
local Texts = require 'Texts/Texts'
local Motion = require 'UI/Motion'
local View = require 'UI/View'
local seasons = require 'Tables/SeasonTable'

local SeasonWheel = View.New { template = 'Season' }

local FOUNDED = 450                             -- the land counts its years from long before the player came

local angle = 0

function SeasonWheel:OnLoad()
  for index, season in ipairs(seasons) do
    self:OnClick('Wheel/' .. season.id, function()
      if index == Seasons.Index() then
        UIManager.Hint(Texts('season.' .. season.id .. '.hint'))
      end
      Seasons.Turn(index)
    end)
  end
  Seasons.changed:Add(function()
    self:Turn(0.7)
    self:Write()
  end)
  self:Turn(0)
end

function SeasonWheel:Write()
  self:Say('Caption/Text', Texts('season.year', { season = Texts('season.' .. Seasons.Id()), year = FOUNDED + Seasons.Year() }))
end

-- Brings the present season to the top by the shorter way. The pictures stay upright.
function SeasonWheel:Turn(seconds)
  local wheel = self:Find('Wheel')
  local from, way = angle, ((Seasons.Index() - 1) * 90 - angle + 180) % 360 - 180
  Motion.Start('wheel', seconds, function(t)
    angle = from + way * t
    wheel.LocalEulerAngles = Vector3(0, 0, angle)
    for index, season in ipairs(seasons) do
      local part = wheel:Find(season.id)
      local size = index == Seasons.Index() and 1.15 or 0.85
      part.LocalEulerAngles = Vector3(0, 0, -angle)
      part.LocalScale = Vector3(size, size, 1)
    end
  end)
end

return SeasonWheel
