-- The buildings of the city; keep and farm have to stay, since the map and the guide need them. Cost, seconds, rate and room are those
-- of the first level; level is the one at the start.
--   picture, sign   pictures of the atlas Global_Main
-- A building may also have:
--   yard            what stands outside the walls once it is built, by its name in Yard.cs
--   yields, rate    a resource, and how much of it comes in a minute
--   room            what it adds to the room for each resource
--   place           what a button on its card opens: a name in Links.lua, whose text is 'market.enter' for the market
return {
  { id = 'keep', picture = 'keep', sign = 'castle', room = 1000,
    level = 1, seconds = 30, cost = { wood = 150, stone = 130, iron = 100 } },
  { id = 'farm', picture = 'farm', sign = 'wheat', yard = 'farm', yields = 'food', rate = 66,
    level = 1, seconds = 8, cost = { wood = 60, stone = 20 } },
  { id = 'sawmill', picture = 'sawmill', sign = 'axe', yard = 'sawmill', yields = 'wood', rate = 58,
    level = 1, seconds = 9, cost = { food = 50, stone = 30 } },
  { id = 'quarry', picture = 'quarry', sign = 'pick', yard = 'quarry', yields = 'stone', rate = 44,
    level = 1, seconds = 12, cost = { food = 60, wood = 60 } },
  { id = 'mine', picture = 'mine', sign = 'anvil', yard = 'mine', yields = 'iron', rate = 30,
    level = 0, seconds = 15, cost = { food = 80, wood = 90, stone = 40 } },
  { id = 'market', picture = 'market', sign = 'scales', yard = 'market', yields = 'coin', rate = 12, place = 'market',
    level = 0, seconds = 18, cost = { wood = 120, stone = 90, iron = 20 } },
}
