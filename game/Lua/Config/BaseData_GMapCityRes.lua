-- Where the makers' generator lays resources: round cities of players (0) and each gate of other cities by their level (3 to
-- 10), within refrash_bound cells and so many as num_range allows; then over regions in which players begin (20) and over the
-- others (30). res_weight holds levels with their weights, where level 0 leaves a cell empty. The game has models up to level 5,
-- and none of the rare kinds that come by rates.
local RULES = {
  [0] = { refrash_bound = 8, num_range = { 40, 45 }, res_weight = { { 1, 40 }, { 2, 30 }, { 3, 20 }, { 4, 10 } } },
  [20] = { res_weight = { { 0, 400 }, { 1, 2 }, { 2, 1 }, { 3, 1 } } },
  [30] = { res_weight = { { 0, 400 }, { 3, 2 }, { 4, 1 }, { 5, 1 } } },
}
for level = 3, 10 do
  local most = math.min(level, 5)
  RULES[level] = {
    refrash_bound = 8 + level, num_range = { level, 2 * level },
    res_weight = { { most - 2, 50 }, { most - 1, 30 }, { most, 20 } },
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
