-- What the realm gathers, in the order in which it is shown. Amounts are those of a new game.
return {
  { id = 'food', amount = 420 },
  { id = 'wood', amount = 380 },
  { id = 'stone', amount = 260 },
  { id = 'iron', amount = 120 },
  { id = 'coin', amount = 60 },
}
