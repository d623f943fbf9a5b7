-- The letters that arrive by chance, with what they bring.
return {
  { id = 'merchants', icon = 'horse', gain = { coin = 12 } },
  { id = 'scouts', icon = 'flag' },
  { id = 'wolves', icon = 'bow', gain = { food = 60 } },
  { id = 'bridge', icon = 'tower', gain = { stone = 50 } },
  { id = 'neighbour', icon = 'helmet' },
  { id = 'smith', icon = 'sword', gain = { iron = 25 } },
}
