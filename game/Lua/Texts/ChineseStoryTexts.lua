return {
  ['story.skip'] = '跳过', ['story.orik'] = '谋士 奥里克',
  ['story.opening1'] = '沃哈尔谷地十年无主。道路荒芜，山中的强盗四处横行。',
  ['story.opening2'] = '后来，玛伦回到了故乡。铁锤声再次响起，旧堡重燃灯火。',
  ['story.opening3'] = '领主大人，您的子民随您归来，他们都在期待着您。',
  ['story.thanks1'] = '开局不错，领主大人。有些领主花了一年才做到这些。',
  ['story.thanks2'] = '这片土地属于您了。需要建议时，请看我的便笺。',

  ['guide.city'] = '从这里进入您的城市。',
  ['guide.farm'] = '先有良田：请扩建农田。',
  ['guide.letters'] = '骑士给您带来了一封信。',
}
