-- Sound banks by content pack; 0 is the base game.
AudioBankList = {
  [0] = { 'Interface', 'Land', 'Music', 'Works' },
}
