-- The pedlar at the market, who has one lucky card a year.
local Seasons = require 'Game/Seasons'
local Stores = require 'Game/Stores'

local Pedlar = { prize = 40 }                   -- coins

local state

function Pedlar.HasCard()
  return state.year ~= Seasons.Year()
end

-- Pays for this year's card; returns the coins that the stores took.
function Pedlar.Pay()
  state.year = Seasons.Year()
  return Stores.Add({ coin = Pedlar.prize }).coin
end

function Pedlar.Save()
  return state
end

function Pedlar.Load(saved)
  state = saved or { year = 0 }
end

return Pedlar
