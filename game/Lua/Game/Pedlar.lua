-- The pedlar at the market, who sells one lucky card per year.
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'

local Pedlar = {}

local PRIZES = { 40, 90, 25, 250, 60 }          -- coins, by year

local state

function Pedlar.HasCard()
  return state.year ~= Seasons.Year()
end

function Pedlar.Prize()
  return PRIZES[(Seasons.Year() - 1) % #PRIZES + 1]
end

-- Pays out this year's card, even beyond the storage capacity. Returns the number of coins.
function Pedlar.Pay()
  state.year = Seasons.Year()
  Stores.AddUncapped { coin = Pedlar.Prize() }
  return Pedlar.Prize()
end

function Pedlar.Save()
  return state
end

function Pedlar.Load(saved)
  state = saved or { year = 0 }
end

return Pedlar
