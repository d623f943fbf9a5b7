-- The buildings of the city. Cost, seconds, rate (a minute) and room (for each resource) are those of the first level.
-- Their order numbers the yards on the map, so new ones go to the end.
return {
  { id = 'keep', level = 1, seconds = 30, room = 1000, cost = { wood = 150, stone = 130, iron = 100 } },
  { id = 'farm', level = 1, seconds = 8, yields = 'food', rate = 66, cost = { wood = 60, stone = 20 } },
  { id = 'sawmill', level = 1, seconds = 9, yields = 'wood', rate = 58, cost = { food = 50, stone = 30 } },
  { id = 'quarry', level = 1, seconds = 12, yields = 'stone', rate = 44, cost = { food = 60, wood = 60 } },
  { id = 'mine', level = 0, seconds = 15, yields = 'iron', rate = 30, cost = { food = 80, wood = 90, stone = 40 } },
  { id = 'market', level = 0, seconds = 18, yields = 'coin', rate = 12, cost = { wood = 120, stone = 90, iron = 20 } },
}
