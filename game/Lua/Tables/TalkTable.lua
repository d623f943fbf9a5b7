-- The speakers in the chat with their faction and portrait, and who says the texts 'talk.line.1', 'talk.answer.1' and so on.
return {
  speakers = {
    me = { faction = 1, portrait = 'queen' },
    osric = { faction = 2, portrait = 'warden' },
    lin = { faction = 3, portrait = 'scholar' },
    tavish = { faction = 2, portrait = 'rider' },
  },
  lines = { 'osric', 'lin', 'tavish', 'lin', 'osric', 'tavish', 'lin', 'osric' },
  answers = { 'lin', 'tavish', 'osric' },
}
