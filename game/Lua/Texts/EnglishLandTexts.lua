return {
  ['main.land'] = 'Land',
  ['land.home'] = 'Your city',
  ['land.road'] = '{owner}, {days}-day march',
  ['land.owner.2'] = 'Allied city', ['land.owner.3'] = 'Enemy city',
  ['land.island'] = 'No road leads there',
  ['land.go'] = 'Go there',
  ['land.unknown'] = 'Nobody has come back from there yet.',
  ['land.sea'] = 'The open sea. No army can go there.',
  ['land.Camp'] = 'Robbers are camped by the road.',
  ['land.Caravan'] = 'A caravan is resting here on its way to market.',
  ['land.Shrine'] = 'Old stones. Travellers leave a coin for luck.',
}
