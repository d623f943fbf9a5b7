-- Goods of the market, with the amount per purchase and its price in coins.
return {
  { id = 'food', amount = 50, coins = 6 },
  { id = 'wood', amount = 50, coins = 7 },
  { id = 'stone', amount = 50, coins = 9 },
  { id = 'iron', amount = 30, coins = 9 },
}
