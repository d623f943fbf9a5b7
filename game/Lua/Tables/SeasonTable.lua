-- The seasons in the engine's order, and their factors for the yields of resources. The map and the season wheel need all four.
return {
  { id = 'spring', yields = { wood = 1.1 } },
  { id = 'summer', yields = { food = 1.25, stone = 1.1 } },
  { id = 'autumn', yields = { food = 1.5, coin = 1.25 } },
  { id = 'winter', yields = { food = 0.5, wood = 0.8, iron = 1.25 } },
}
