return {
  ['market.enter'] = 'To the stalls',
  ['market.buy'] = 'Buy for {coins}',
  ['market.full'] = '{name}: your stores have no room for that much.',
  ['market.pedlar'] = 'The pedlar',
  ['market.prize'] = '{coins} coins',
  ['market.card'] = 'One lucky card a year, my lady! Rub its cover off and see.',
  ['market.nocard'] = 'This one was yours. Come back next year, my lady!',
}
