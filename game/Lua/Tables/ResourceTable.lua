-- Resources in display order, with their amounts in a new game. Each needs a text such as 'resource.food', an image in the atlas
-- Global_Main, and a link to that image in Data/ITBatch/TopUI_Prefab.sheet.
return {
  { id = 'food', amount = 420 },
  { id = 'wood', amount = 380 },
  { id = 'stone', amount = 260 },
  { id = 'iron', amount = 120 },
  { id = 'coin', amount = 60 },
}
