-- Buildings of the city. keep and farm are required by the map and the tutorial. level is the one at the start; cost, seconds, rate and
-- capacity are those of level 1.
--   picture, icon   images of the atlas Global_Main
-- Optional fields:
--   yard            name in Yard.cs of the building outside the walls, which is visible from level 1
--   yields, rate    a resource, and the amount produced per minute
--   capacity        added storage capacity for each resource
--   link            a name in Links.lua that a button on the card opens; for the market its text is 'market.enter'
return {
  { id = 'keep', picture = 'keep', icon = 'castle', capacity = 1000,
    level = 1, seconds = 30, cost = { wood = 150, stone = 130, iron = 100 } },
  { id = 'farm', picture = 'farm', icon = 'wheat', yard = 'farm', yields = 'food', rate = 66,
    level = 1, seconds = 8, cost = { wood = 60, stone = 20 } },
  { id = 'sawmill', picture = 'sawmill', icon = 'axe', yard = 'sawmill', yields = 'wood', rate = 58,
    level = 1, seconds = 9, cost = { food = 50, stone = 30 } },
  { id = 'quarry', picture = 'quarry', icon = 'pick', yard = 'quarry', yields = 'stone', rate = 44,
    level = 1, seconds = 12, cost = { food = 60, wood = 60 } },
  { id = 'mine', picture = 'mine', icon = 'anvil', yard = 'mine', yields = 'iron', rate = 30,
    level = 0, seconds = 15, cost = { food = 80, wood = 90, stone = 40 } },
  { id = 'market', picture = 'market', icon = 'scales', yard = 'market', yields = 'coin', rate = 12, link = 'market',
    level = 0, seconds = 18, cost = { wood = 120, stone = 90, iron = 20 } },
}
