-- How many rings of cells each kind of map object occupies, counting its own cell. The map designers' resource generator keeps them free.
BaseData_GMapBuildBase = {}
BaseData_GMapBuildBase.Config = {
  -- Player cities by size.
  { main_type = 1, sub_type = 1, own_range = 2 },
  { main_type = 1, sub_type = 2, own_range = 2 },
  { main_type = 1, sub_type = 3, own_range = 3 },
  -- Food, wood, stone, iron, gold, fertile land and the southern luxury goods.
  { main_type = 2, sub_type = 1, own_range = 1 },
  { main_type = 2, sub_type = 2, own_range = 1 },
  { main_type = 2, sub_type = 3, own_range = 1 },
  { main_type = 2, sub_type = 4, own_range = 1 },
  { main_type = 2, sub_type = 5, own_range = 1 },
  { main_type = 2, sub_type = 6, own_range = 2 },
  { main_type = 2, sub_type = 7, own_range = 2 },
  -- Barracks, banners, watchtowers, fortresses and granaries.
  { main_type = 4, sub_type = 1, own_range = 2 },
  { main_type = 4, sub_type = 2, own_range = 1 },
  { main_type = 4, sub_type = 5, own_range = 1 },
  { main_type = 4, sub_type = 6, own_range = 3 },
  { main_type = 4, sub_type = 8, own_range = 2 },
  -- Large foundations.
  { main_type = 8, sub_type = 3, own_range = 4 },
}
