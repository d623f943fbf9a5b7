-- Enemies: defense divides the damage they take, attack is the damage they cause, respawnTime is in seconds. loot and renown are for the
-- winner. An additional enemy also needs the texts 'map.meet.', 'army.told.fight.' and 'army.told.won.', each with its id, and an entry
-- with a new unit id in GridScene/MapEnemies.lua.
return {
  robbers = { defense = 1, attack = 0.055, loot = { coin = 30, iron = 20 }, renown = 25, respawnTime = 45 },
  guards = { defense = 1.8, attack = 0.06, loot = { coin = 150, iron = 80 }, renown = 80, respawnTime = 240 },
  king = { defense = 3, attack = 0.045, loot = { coin = 120, iron = 60 }, renown = 60, respawnTime = 150 },
}
