return {
  ['market.enter'] = '前往市集',
  ['market.buy'] = '购买 {coins}',
  ['market.full'] = '仓库放不下这么多{name}。',
  ['market.pedlar'] = '货郎',
  ['market.prize'] = '{coins}金币',
  ['market.card'] = '大人，每年一张幸运卡！刮开看看。',
  ['market.nocard'] = '今年的幸运卡您已经刮过了，明年再来吧，大人！',
}
