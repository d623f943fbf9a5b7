return {
  ['place.town'] = '您的城池',
  ['place.town.about'] = '随您的建设日益兴旺',
  ['place.market'] = '市集广场',
  ['place.market.about'] = '就在您的城外',
}
