-- Enemies: bears divides the damage they take, blow is the damage they cause, rest the seconds until they respawn. loot and renown are for
-- the winner.
return {
  robbers = { bears = 1, blow = 0.055, loot = { coin = 30, iron = 20 }, renown = 25, rest = 45 },
  guards = { bears = 1.8, blow = 0.06, loot = { coin = 150, iron = 80 }, renown = 80, rest = 240 },
  king = { bears = 3, blow = 0.045, loot = { coin = 120, iron = 60 }, renown = 60, rest = 150 },
}
