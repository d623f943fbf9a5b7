-- The banks of sounds by the content pack that they come with; 0 is the game itself.
AudioBankList = {
  [0] = { 'Interface', 'Land', 'Music', 'Works' },
}
