-- Letters with news, in order, and the resources that they bring. Letters with isFriend only come if the player has a friend. After the
-- last letter, the list repeats with the text '.again'.
return {
  { id = 'merchants', icon = 'horse', gain = { coin = 12 } },
  { id = 'scouts', icon = 'flag' },
  { id = 'wolves', icon = 'bow', gain = { food = 60 } },
  { id = 'bridge', icon = 'tower', gain = { stone = 50 } },
  { id = 'friend', icon = 'shield', gain = { wood = 120 }, isFriend = true },
  { id = 'neighbour', icon = 'helmet' },
  { id = 'smith', icon = 'sword', gain = { iron = 25 } },
  { id = 'wool', icon = 'bag', gain = { coin = 15 } },
  { id = 'race', icon = 'horse' },
  { id = 'drift', icon = 'shield', gain = { wood = 70 } },
  { id = 'bell', icon = 'tower' },
  { id = 'mill', icon = 'bag', gain = { food = 80 } },
  { id = 'vein', icon = 'sword', gain = { iron = 30 } },
}
