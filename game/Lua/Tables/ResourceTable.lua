-- Resources in display order, with their amounts in a new game.
return {
  { id = 'food', amount = 420 },
  { id = 'wood', amount = 380 },
  { id = 'stone', amount = 260 },
  { id = 'iron', amount = 120 },
  { id = 'coin', amount = 60 },
}
