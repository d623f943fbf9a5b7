-- The player's armies. template and model are ids in the engine's data, and power is a factor for the damage. range is the attack range
-- from the center of the army, height that of its nameplate, both in world units. carries is the load from a resource site, before the
-- bonus for the site's level. An additional army also needs a name in the texts ('army.' and its id). The panel has space for four: for
-- more, change its width in both UI/ArmyView.lua and UI/Module/Army.
return {
  { id = 'spears', icon = 'shield', template = 1, model = 10001, power = 1, range = 2.6 },
  { id = 'archers', icon = 'bow', template = 2, model = 20001, power = 0.8, range = 19, shot = 'arrow' },
  { id = 'riders', icon = 'horse', template = 3, model = 30001, power = 1.3, range = 4, height = 8 },
  { id = 'supplies', icon = 'bag', template = 4, model = 0, power = 0.4, range = 4, height = 8, carries = 120 },
}
