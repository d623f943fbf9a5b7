-- Events on the map, either on cells (target_type 0) or in a city (1).
BaseData_GridEventType = {}
BaseData_GridEventType.Config = {
  { id = 1, show_name = 'Merchants', show_desc = 'Travelling merchants camp here for a night.', target_type = 0 },
  { id = 2, show_name = 'Wolves', show_desc = 'A pack of wolves roams these woods.', target_type = 0 },
  { id = 3, show_name = 'Harvest feast', show_desc = 'The city celebrates a rich harvest.', target_type = 1 },
}
