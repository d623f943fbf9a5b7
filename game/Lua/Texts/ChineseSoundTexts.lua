return {
  ['settings.sound'] = '声音',
  ['settings.music'] = '音乐',
  ['settings.effects'] = '音效',
}
