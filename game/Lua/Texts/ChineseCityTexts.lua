return {
  ['place.town'] = '你的城市',
  ['place.town.about'] = '随你的建设而成长',
  ['place.market'] = '集市广场',
  ['place.market.about'] = '14名卫兵巡逻中',
}
