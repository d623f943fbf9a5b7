return {
  ['place.town'] = 'Your city',
  ['place.town.about'] = 'It grows as you build',
  ['place.market'] = 'Market square',
  ['place.market.about'] = 'Just outside your city',
}
