return {
  ['map.lands.shown'] = '已显示边界。',
  ['map.lands.hidden'] = '已隐藏边界。',
  ['map.works'] = '{level}级{name}：{owner}',
  ['map.works.1'] = '农场', ['map.works.2'] = '伐木场', ['map.works.3'] = '采石场', ['map.works.4'] = '铁矿场', ['map.works.5'] = '金矿场',
  ['map.owner.0'] = '无主之地', ['map.owner.1'] = '您的领地', ['map.owner.2'] = '盟友的领地', ['map.owner.3'] = '敌人的领地',
  ['map.mist'] = '还没有人从这片迷雾中回来，派支军队就能驱散它。',
  ['map.meet.robbers'] = '有强盗埋伏在此，请选一支军队去赶走他们！',
  ['map.meet.guards'] = '这是敌方石楠城的守军，请选一支军队去击败他们！',
  ['map.meet.king'] = '熊王在这片草地上游荡，请选一支军队与他交战！',
  ['map.meet.patrol'] = '这是盟友的士兵，与您一同守护道路。',
  ['map.back'] = '返回',

  -- The English names of cities are their keys.
  ['Saltmere'] = '盐泽', ['Amberlough'] = '琥珀湖', ['Greywater'] = '灰水城', ['Hallowmoor'] = '圣沼城', ['Farholm'] = '远屿',
  ['Sandgate'] = '沙关', ['Willowford'] = '柳津', ['Westhaven'] = '西港', ['Coralstrand'] = '珊瑚滩', ['Bluecliff'] = '蓝崖',
  ['Larkbay'] = '云雀湾', ['Twinlakes'] = '双湖', ['Heartisle'] = '心岛', ['Lonesail'] = '孤帆', ['Dunewatch'] = '望丘',
  ['Foxhollow'] = '狐谷', ['Eastmere'] = '东湖', ['Pearlpoint'] = '珍珠角', ['Rivenhall'] = '裂岩堡', ['Gullrock'] = '鸥岩',
  ['Goldenford'] = '金津', ['Thornbridge'] = '荆桥', ['Frostford'] = '霜津', ['Sunset Cape'] = '落日角', ['Pinegate'] = '松门',
  ['Dawnharbour'] = '晨港', ['Copperwell'] = '铜井', ['Threeways'] = '三岔口', ['Southspire'] = '南塔', ['Narrowneck'] = '蜂腰城',
  ['Vorhal'] = '沃哈尔', ['Heathwick'] = '石楠城', ['Mossbay'] = '苔湾', ['Icewater'] = '寒水城', ['Bearsden'] = '熊穴',
  ['Bellhaven'] = '钟港', ['Applevale'] = '苹果谷', ['Stormwall'] = '风暴墙', ['Reedport'] = '芦港', ['Whitefoot'] = '白麓',
  ['Wintergate'] = '冬门', ['Sealstone'] = '海豹岩', ['Candlecove'] = '烛湾', ['Stonecross'] = '十字碑',
}
