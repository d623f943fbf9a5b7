-- What the adviser asks for, one after another; the last quest comes again and asks for more each time. A quest is done when its
-- count is reached: levels of a building, amounts in the stores, letters read, seasons turned, the lord's own level, or deeds that
-- the screens and the map note. Its link leads to where that is done.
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
}
