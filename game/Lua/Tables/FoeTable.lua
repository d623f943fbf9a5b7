-- Whom armies fight: how much he bears, how hard he strikes, what his fall brings, and the seconds until he is back.
return {
  robbers = { bears = 1, blow = 0.055, loot = { coin = 30, iron = 20 }, renown = 25, rest = 45 },
  guards = { bears = 1.8, blow = 0.06, loot = { coin = 150, iron = 80 }, renown = 80, rest = 240 },
  king = { bears = 3, blow = 0.045, loot = { coin = 120, iron = 60 }, renown = 60, rest = 150 },
}
