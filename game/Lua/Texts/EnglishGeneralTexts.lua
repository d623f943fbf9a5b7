return {
  ['main.general'] = 'General',
  ['general.title'] = 'Your general',
  ['general.name'] = 'Aldric the Steadfast',
  ['general.skill1'] = 'Command',
  ['general.skill2'] = 'Courage',
  ['general.skill3'] = 'Wisdom',
  ['general.skill4'] = 'Riding',
  ['general.skill5'] = 'Strength',
  ['general.skill6'] = 'Honour',
  ['general.oath'] = 'He rides at the head of your armies',
  ['general.banner'] = 'Paint your armies\' banner',
  ['general.clean'] = 'Start afresh', ['general.clean.question'] = 'Start afresh? Your painted banner will be lost.',
}
