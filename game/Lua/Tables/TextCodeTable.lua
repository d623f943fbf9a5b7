-- Names that '#' codes in texts can use: colors (first those for dark panels, then those for paper), images of the common atlas, and
-- factions with their icon and the letter on it.
return {
  colors = {
    gold = '#F2C14E', sky = '#8FC7FF', leaf = '#9AD47A', flame = '#F0785A',
    wine = '#7A2E16', lake = '#1A5882', moss = '#345B22',
  },
  images = {
    food = 'food', wood = 'wood', stone = 'stone', iron = 'iron', coin = 'coin', star = 'star',
  },
  factions = {
    { icon = 'vorhal', name = 'V' },
    { icon = 'harrow', name = 'H' },
    { icon = 'reach', name = 'R' },
  },
}
