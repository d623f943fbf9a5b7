return {
  ['market.name'] = '集市广场',
  ['market.crowd'] = '{people}名卫兵巡逻中',
}
