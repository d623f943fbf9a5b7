return {
  ['place.town'] = '您的城市',
  ['place.town.about'] = '随您的建设而成长',
  ['place.market'] = '市集广场',
  ['place.market.about'] = '就在您的城门之外',
}
