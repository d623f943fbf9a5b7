return {
  ['main.land'] = '天下',
  ['land.home'] = '您的城池',
  ['land.road'] = '{owner}，陆路{days}天',
  ['land.owner.2'] = '盟友的城池', ['land.owner.3'] = '敌人的城池',
  ['land.island'] = '没有道路通往那里',
  ['land.go'] = '前往查看',
  ['land.unknown'] = '还没有人从那里回来。',
  ['land.sea'] = '那里是茫茫大海，军队无法前往。',
  ['land.Camp'] = '路边有强盗扎营。',
  ['land.Caravan'] = '商队在此歇脚，准备赶集。',
  ['land.Shrine'] = '古老的石阵，旅人在此投币祈福。',
}
