return {
  ['place.town'] = 'Your city',
  ['place.town.about'] = 'It grows with what you build',
  ['place.market'] = 'Market square',
  ['place.market.about'] = 'Before the gates of your city',
}
