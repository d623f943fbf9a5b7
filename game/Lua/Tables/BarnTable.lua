-- Granaries of the regions, close to their capitals. So far only the map designers' tools use them.
return {
  [1] = { barn_name = 'Amberlough Granary', barn_lv = 3, state_id = 1, sub_state = 1, center_rc = 204 * 3000 + 220 },
  [2] = { barn_name = 'Frostford Granary', barn_lv = 3, state_id = 2, sub_state = 1, center_rc = 739 * 3000 + 468 },
  [3] = { barn_name = 'Hallowmoor Granary', barn_lv = 3, state_id = 3, sub_state = 1, center_rc = 193 * 3000 + 819 },
  [4] = { barn_name = 'Vorhal Granary', barn_lv = 3, state_id = 4, sub_state = 1, center_rc = 648 * 3000 + 733 },
  [5] = { barn_name = 'Greywater Granary', barn_lv = 3, state_id = 5, sub_state = 1, center_rc = 454 * 3000 + 153 },
  [6] = { barn_name = 'Thornbridge Granary', barn_lv = 3, state_id = 6, sub_state = 1, center_rc = 427 * 3000 + 522 },
  [7] = { barn_name = 'Heathwick Granary', barn_lv = 3, state_id = 7, sub_state = 1, center_rc = 670 * 3000 + 882 },
  [8] = { barn_name = 'Rivenhall Granary', barn_lv = 3, state_id = 8, sub_state = 1, center_rc = 187 * 3000 + 477 },
  [9] = { barn_name = 'Bearsden Granary', barn_lv = 3, state_id = 9, sub_state = 1, center_rc = 778 * 3000 + 243 },
  [10] = { barn_name = 'Applevale Granary', barn_lv = 3, state_id = 10, sub_state = 1, center_rc = 148 * 3000 + 723 },
}
