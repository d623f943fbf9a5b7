-- What the adviser asks for, one after another. A quest is done when its count is reached:
-- levels of a building, amounts in the stores, letters read, seasons turned, the lord's own level, or deeds that the screens and
-- the map note.
return {
  { id = 'harvest', building = 'farm', count = 2, reward = { wood = 90, stone = 40 } },
  { id = 'timber', building = 'sawmill', count = 2, reward = { food = 90, coin = 15 } },
  { id = 'letter', letters = true, count = 1, reward = { coin = 20 } },
  { id = 'wheel', seasons = true, count = 1, reward = { food = 120 } },
  { id = 'ore', building = 'mine', count = 1, reward = { stone = 120, coin = 15 } },
  { id = 'reserve', resource = 'wood', count = 800, reward = { iron = 60 } },
  { id = 'roof', building = 'keep', count = 2, reward = { wood = 150, stone = 150 } },
  { id = 'trade', building = 'market', count = 1, reward = { coin = 40 } },
  { id = 'walls', building = 'keep', count = 4, reward = { food = 250, wood = 250, stone = 250 } },
  { id = 'renown', lord = true, count = 5, reward = { coin = 100 } },
}
