return {
  ['market.name'] = 'Market square',
  ['market.crowd'] = '{people} guards on patrol',
}
