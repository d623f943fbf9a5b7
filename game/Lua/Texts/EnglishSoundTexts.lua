return {
  ['settings.sound'] = 'Sound',
  ['settings.music'] = 'Music',
  ['settings.effects'] = 'Effects',
}
