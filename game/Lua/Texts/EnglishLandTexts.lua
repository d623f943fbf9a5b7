return {
  ['main.land'] = 'Land',
  ['land.home'] = 'Your city',
  ['land.road'] = '{owner}, {days} days by road',
  ['land.owner.2'] = 'Your allies', ['land.owner.3'] = 'Your enemies',
  ['land.island'] = 'No road leads there',
  ['land.go'] = 'Look there',
  ['land.unknown'] = 'Nobody has come back from there yet.',
  ['land.sea'] = 'The open sea. No army goes there.',
  ['land.Camp'] = 'Robbers camp beside the road.',
  ['land.Caravan'] = 'A caravan rests here on its way to market.',
  ['land.Shrine'] = 'Old stones. Travellers leave a coin for luck.',
}
