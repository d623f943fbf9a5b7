-- The adviser's quests, in order. Each quest has a counter: the level of a building, the amount of a resource, the number of letters read
-- or of seasons changed with the wheel, the player's level, or a deed counted by Quests.RecordDeed. The quest is done when the counter
-- reaches count, or has grown by more. Quests with more repeat forever; repetitions have the text '.again'. link is a name in Links.lua
-- that leads to where the quest can be done.
return {
  { id = 'harvest', building = 'farm', count = 2, link = 'city', reward = { wood = 90, stone = 40 } },
  { id = 'letter', letters = true, count = 1, link = 'letters', reward = { coin = 20 } },
  { id = 'robbers', deed = 'robbers', count = 1, link = 'robbers', reward = { food = 90, iron = 30 } },
  { id = 'load', deed = 'load', count = 1, link = 'farms', reward = { wood = 120 } },
  { id = 'wheel', seasons = true, count = 1, link = 'wheel', reward = { food = 120 } },
  { id = 'timber', building = 'sawmill', count = 2, link = 'city', reward = { stone = 90, coin = 15 } },
  { id = 'trade', building = 'market', count = 1, link = 'city', reward = { coin = 40 } },
  { id = 'buy', deed = 'buy', count = 1, link = 'market', reward = { stone = 120 } },
  { id = 'ore', building = 'mine', count = 1, link = 'city', reward = { stone = 120, coin = 15 } },
  { id = 'neighbour', deed = 'visit', count = 1, link = 'land', reward = { food = 150, coin = 20 } },
  { id = 'quarry', building = 'quarry', count = 2, link = 'city', reward = { wood = 150, food = 150 } },
  { id = 'answer', deed = 'answer', count = 1, link = 'talk', reward = { iron = 60 } },
  { id = 'greeting', deed = 'greet', count = 1, link = 'lords', reward = { coin = 30 } },
  { id = 'banner', deed = 'banner', count = 1, link = 'general', reward = { food = 150, iron = 60 } },
  { id = 'reserve', resource = 'wood', count = 900, link = 'city', reward = { stone = 200 } },
  { id = 'king', deed = 'king', count = 1, link = 'king', reward = { coin = 60, iron = 100 } },
  { id = 'walls', building = 'keep', count = 2, link = 'city', reward = { wood = 150, stone = 150 } },
  { id = 'towers', building = 'keep', count = 4, link = 'city', reward = { food = 250, wood = 250, stone = 250 } },
  { id = 'renown', lord = true, count = 8, link = 'city', reward = { coin = 100 } },

  { id = 'revenge', deed = 'robbers', more = 2, link = 'robbers', reward = { coin = 300, iron = 400 } },
  { id = 'siege', deed = 'guards', more = 1, link = 'guards', reward = { coin = 600, food = 900 } },
  { id = 'bread', building = 'farm', more = 1, link = 'city', reward = { wood = 900, stone = 600 } },
  { id = 'travels', deed = 'visit', more = 2, link = 'land', reward = { coin = 250, food = 900 } },
  { id = 'wagons', deed = 'load', more = 2, link = 'farms', reward = { wood = 900 } },
  { id = 'lives', deed = 'king', more = 1, link = 'king', reward = { coin = 600, iron = 600 } },
  { id = 'depth', building = 'mine', more = 1, link = 'city', reward = { stone = 900 } },
  { id = 'custom', deed = 'buy', more = 3, link = 'market', reward = { coin = 250, wood = 600 } },
  { id = 'manners', deed = 'greet', more = 3, link = 'lords', reward = { coin = 350 } },
  { id = 'guests', building = 'keep', more = 1, link = 'city', reward = { food = 900, wood = 900, stone = 900 } },
  { id = 'songs', lord = true, more = 1, link = 'city', reward = { coin = 600 } },
}
