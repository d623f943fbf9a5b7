return {
  ['settings.sound'] = '声音',
  ['settings.music'] = '音乐',
  ['settings.effects'] = '环境与按键',
}
