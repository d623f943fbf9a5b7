-- What the market sells at once, and for how many coins.
return {
  { id = 'food', amount = 50, coins = 6 },
  { id = 'wood', amount = 50, coins = 7 },
  { id = 'stone', amount = 50, coins = 9 },
  { id = 'iron', amount = 30, coins = 9 },
}
