/*
 * Checks which notes on other bots are given when a bot is closed, with one table row for each
 * case. Each record goes through the same conversion as the app's bots, and the resulting text ids
 * are compared as a whole list, so a missing, extra or reordered note fails.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { notesOnOtherBots } from './closingNotes';

// Both lead bots and their copies have the type "copy_bot". They consist of several bots, like groups.
const leadBot = { hm_order_id: '1', hm_order_type: 'copy_bot', base: 'BTC', quote: 'USDT' };
const copyOfLeadBot = { ...leadBot, copy_type: 'copy_trade', copy_from: '7' };
const singleGrid = { ...leadBot, hm_order_type: 'grid_v5' };
/**
 * The id "2" links the two lists: one gives the type of the inner bot, the other its status.
 */
const groupWith = (hm_order_type: string, order_status: string) => ({
  ...leadBot,
  hm_order_type: 'order_group',
  group_sub_types: [hm_order_type],
  group_sub_order_types: [{ hm_order_id: '2', hm_order_type }],
  sub_order_list: [{ hm_order_id: '2', order_status }],
});

// Texts aren't loaded, so that their ids are returned.
const innerBotsClose = 'order_group_cancel_content_gridv4_futures';
const copiesClose = 'bot_close_copies';
const termsContinue = 'bot_close_group_terms';

test.each([
  ['a lead bot', leadBot, [innerBotsClose, copiesClose]],
  ['a copy of a lead bot', copyOfLeadBot, [innerBotsClose]],
  ['a group with a grid', groupWith('grid_v5', 'open'), [innerBotsClose]],
  ['a group with a dual investment', groupWith('dual_auto', 'open'), [innerBotsClose, termsContinue]],
  ['a group with an ended dual investment', groupWith('dual_auto', 'closed'), [innerBotsClose]],
  ['a single grid', singleGrid, []],
])('lists which other bots are closed with %s', (_, data, notes) => {
  const bot = convertToExchangeOrder({ ...data, hm_order_data: data });
  // If the conversion returned nothing, this would be undefined and fail even where an empty list
  // is expected.
  expect(bot && notesOnOtherBots([bot])).toEqual(notes);
});
