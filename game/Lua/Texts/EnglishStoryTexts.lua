return {
  ['story.skip'] = 'Skip', ['story.orik'] = 'Orik, your adviser',
  ['story.opening1'] = 'For ten winters nobody ruled the valley of Vorhal. Roads grew over, and robbers came down from the hills.',
  ['story.opening2'] = 'Then Maren Aldwyn came home. Hammers rang again, and fires burned in the old keep.',
  ['story.opening3'] = 'My lady, your people have come back with you. They look to you now.',
  ['story.thanks1'] = 'Well begun, my lady. I have served lords who needed a year for this.',
  ['story.thanks2'] = 'The land is yours. When you need advice, click on my card.',

  ['guide.city'] = 'Your city waits behind this gate.',
  ['guide.farm'] = 'Fields first: enlarge the farm.',
  ['guide.letters'] = 'A rider has brought you a letter.',
  ['guide.card'] = 'Take your rewards here. A click on my card leads you to what comes next.',
  ['guide.march'] = 'To the robbers! Tap them, and the spears march.',
}
