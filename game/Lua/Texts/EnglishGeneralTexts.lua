return {
  ['main.general'] = 'General',
  ['general.title'] = 'The general',
  ['general.name'] = 'Aldric the Steadfast',
  ['general.skill1'] = 'Command',
  ['general.skill2'] = 'Courage',
  ['general.skill3'] = 'Wisdom',
  ['general.skill4'] = 'Riding',
  ['general.skill5'] = 'Strength',
  ['general.skill6'] = 'Honour',
  ['general.oath'] = 'He rides before your armies',
  ['general.banner'] = 'Paint your armies\' banner',
  ['general.clean'] = 'Fresh cloth', ['general.clean.question'] = 'Take the painted banner down? It is gone then.',
}
