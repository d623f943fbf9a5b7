require 'BaseData_GMapNPCCity'

local texts = {
  ['map.lands.shown'] = 'The borders are shown.',
  ['map.lands.hidden'] = 'The borders are hidden.',
  ['map.works'] = '{name}, level {level}: {owner}',
  ['map.works.1'] = 'Farm', ['map.works.2'] = 'Sawmill', ['map.works.3'] = 'Quarry', ['map.works.4'] = 'Iron mine',
  ['map.works.5'] = 'Gold mine',
  ['map.owner.0'] = 'unclaimed land', ['map.owner.1'] = 'your land', ['map.owner.2'] = 'allied land',
  ['map.owner.3'] = 'enemy land',
  ['map.water'] = 'Water. Armies can only cross it on bridges.',
  ['map.mist'] = 'Nobody has come back from this mist yet. An army that gets there will lift it.',
  ['map.meet.robbers'] = 'Robbers are lying in wait here. Choose an army to drive them out!',
  ['map.meet.guards'] = 'The guards of Heathwick, your enemy. Choose an army to fight them!',
  ['map.meet.king'] = 'The Bear King roams these meadows. Choose an army to fight him!',
  ['map.meet.patrol'] = 'Allied soldiers. They help you guard the roads.',
  ['map.back'] = 'Back',
}

-- City names are their own keys.
for _, city in ipairs(BaseData_GMapNPCCity.Config) do
  texts[city.city_name] = city.city_name
end

return texts
