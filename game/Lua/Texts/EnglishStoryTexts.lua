return {
  ['story.skip'] = 'Skip', ['story.orik'] = 'Orik, your adviser',
  ['story.opening1'] = 'For ten winters nobody ruled the valley of Vorhal. Grass grew over the roads, and robbers came down from the hills.',
  ['story.opening2'] = 'Then Maren Aldwyn came home. Hammers rang again, and fires burned in the old keep.',
  ['story.opening3'] = 'My lady, your people have come back with you. They look to you now.',
  ['story.thanks1'] = 'Well begun, my lady. I have served lords who needed a year for this.',
  ['story.thanks2'] = 'The land is yours. When you need advice, click my card.',

  ['guide.city'] = 'Build up your city here.',
  ['guide.farm'] = 'Fields first: upgrade the farm.',
  ['guide.letters'] = 'A rider has brought you a letter.',
  ['guide.card'] = 'Claim your rewards here. Click my card to see what comes next.',
  ['guide.march'] = 'Now for the robbers! Click here to attack.',
}
