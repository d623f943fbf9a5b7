return {
  ['main.general'] = '将军',
  ['general.title'] = '将军',
  ['general.name'] = '坚毅者阿德里克',
  ['general.skill1'] = '统帅',
  ['general.skill2'] = '勇气',
  ['general.skill3'] = '智慧',
  ['general.skill4'] = '骑术',
  ['general.skill5'] = '力量',
  ['general.skill6'] = '荣誉',
  ['general.oath'] = '率领您的每一支军队',
  ['general.banner'] = '绘制战旗',
  ['general.clean'] = '换一面新旗', ['general.clean.question'] = '要换下画好的战旗吗？换下后无法恢复。',
}
