-- Rules for the map designers' resource generator. Around player cities (0) and around each gate of other cities (their level, 3 to 10), it
-- places num_range resources within refrash_bound cells. It then fills the starting regions (20) and all other regions (30). res_weight
-- lists levels with their weights; level 0 leaves the cell empty. The game only has models up to level 5 and none for the rare kinds, so
-- their rates are 0.
local RULES = {
  [0] = { refrash_bound = 8, num_range = { 40, 45 }, res_weight = { { 1, 40 }, { 2, 30 }, { 3, 20 }, { 4, 10 } } },
  [20] = { res_weight = { { 0, 400 }, { 1, 2 }, { 2, 1 }, { 3, 1 } } },
  [30] = { res_weight = { { 0, 400 }, { 3, 2 }, { 4, 1 }, { 5, 1 } } },
}
for level = 3, 10 do
  local maxLevel = math.min(level, 5)
  RULES[level] = {
    refrash_bound = 8 + level, num_range = { level, 2 * level },
    res_weight = { { maxLevel - 2, 50 }, { maxLevel - 1, 30 }, { maxLevel, 20 } },
  }
end

BaseData_GMapCityRes = {}
BaseData_GMapCityRes.Config = {}
for id, rule in pairs(RULES) do
  rule.refrash_bound, rule.num_range = rule.refrash_bound or 0, rule.num_range or { 0, 0 }
  rule.wotu_rate, rule.nanman_rate = 0, 0
  for season = 0, 3 do
    BaseData_GMapCityRes.Config[season * 100 + id] = rule
  end
end
