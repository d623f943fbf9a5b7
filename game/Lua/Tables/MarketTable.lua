-- Goods of the market, with the amount per purchase and its price in coins. The panel has space for four: for more, widen it in the layout
-- UI/Module/Market, and move it to the left in UI/MarketView.lua.
return {
  { id = 'food', amount = 50, coins = 6 },
  { id = 'wood', amount = 50, coins = 7 },
  { id = 'stone', amount = 50, coins = 9 },
  { id = 'iron', amount = 30, coins = 9 },
}
