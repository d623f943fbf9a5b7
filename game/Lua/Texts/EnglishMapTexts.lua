require 'BaseData_GMapNPCCity'

local texts = {
  ['map.lands.shown'] = 'The map shows who owns the land.',
  ['map.lands.hidden'] = 'The borders are hidden.',
  ['map.works'] = '{name}, level {level}: {owner}',
  ['map.works.1'] = 'Farm', ['map.works.2'] = 'Sawmill', ['map.works.3'] = 'Quarry', ['map.works.4'] = 'Iron mine',
  ['map.works.5'] = 'Gold mine',
  ['map.owner.0'] = 'nobody\'s land', ['map.owner.1'] = 'your own land', ['map.owner.2'] = 'land of your allies',
  ['map.owner.3'] = 'land of your enemies',
  ['map.mist'] = 'Nobody has come back from this mist yet. An army can lift it.',
  ['map.meet.robbers'] = 'Robbers lie in wait here. Choose an army to drive them out!',
  ['map.meet.guards'] = 'Guards of Heathwick, your enemies. Choose an army to beat them!',
  ['map.meet.king'] = 'The bear king roams these meadows. Choose an army to fight him!',
  ['map.meet.patrol'] = 'Soldiers of your allies. They watch the roads with you.',
  ['map.back'] = 'Back',
}

-- City names are their own keys.
for _, city in ipairs(BaseData_GMapNPCCity.Config) do
  texts[city.city_name] = city.city_name
end

return texts
