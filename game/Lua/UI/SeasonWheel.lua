-- The wheel on the main screen, which shows the season and can change it.
local Seasons = require 'Game/Seasons'
local Texts = require 'Texts/Texts'
local Tween = require 'UI/Tween'
local View = require 'UI/View'
local seasons = require 'Tables/SeasonTable'

local SeasonWheel = View.New { template = 'Season' }

local YEAR_OFFSET = 450                         -- the calendar starts this long before the player's first year

local angle = 0

function SeasonWheel:OnLoad()
  for index, season in ipairs(seasons) do
    self:OnClick('Wheel/' .. season.id, function()
      if index == Seasons.Index() then
        UIManager.Hint(Texts('season.' .. season.id .. '.hint'))
      end
      Seasons.Select(index)
    end)
  end
  Seasons.changed:Add(function()
    self:Rotate(0.7)
    self:Refresh()
  end)
  self:Rotate(0)
end

function SeasonWheel:Refresh()
  self:SetText('Caption/Text', Texts('season.year', { season = Texts('season.' .. Seasons.Id()), year = YEAR_OFFSET + Seasons.Year() }))
end

-- Rotates the current season to the top, in the shorter direction. The pictures stay upright.
function SeasonWheel:Rotate(seconds)
  local wheel = self:Find('Wheel')
  local from, rotation = angle, ((Seasons.Index() - 1) * 90 - angle + 180) % 360 - 180
  Tween.Start('wheel', seconds, function(t)
    angle = from + rotation * t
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
