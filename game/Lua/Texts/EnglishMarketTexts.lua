return {
  ['market.enter'] = 'Visit market',
  ['market.buy'] = 'Buy for {coins}',
  ['market.full'] = '{name}: not enough room in your stores.',
  ['market.pedlar'] = 'The pedlar',
  ['market.prize'] = '{coins} coins',
  ['market.card'] = 'One lucky card a year, my lady! Scratch it and see.',
  ['market.nocard'] = 'That was this year\'s card. See you next year!',
}
