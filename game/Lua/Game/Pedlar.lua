-- The pedlar at the market, who has one lucky card a year.
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'

local Pedlar = {}

local PRIZES = { 40, 90, 25, 250, 60 }          -- coins, year by year

local state

function Pedlar.HasCard()
  return state.year ~= Seasons.Year()
end

function Pedlar.Prize()
  return PRIZES[(Seasons.Year() - 1) % #PRIZES + 1]
end

-- Pays for this year's card, whether the stores have room or not; returns the coins.
function Pedlar.Pay()
  state.year = Seasons.Year()
  Stores.AddWhole { coin = Pedlar.Prize() }
  return Pedlar.Prize()
end

function Pedlar.Save()
  return state
end

function Pedlar.Load(saved)
  state = saved or { year = 0 }
end

return Pedlar
