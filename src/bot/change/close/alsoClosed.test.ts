import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { notesOnOtherBots } from './closingNotes';

const copyBot = { hm_order_id: '1', hm_order_type: 'copy_bot', base: 'BTC', quote: 'USDT' };
const inside = 'order_group_cancel_content_gridv4_futures';
const groupWith = (hm_order_type: string, order_status: string) => ({
  ...copyBot,
  hm_order_type: 'order_group',
  group_sub_types: [hm_order_type],
  group_sub_order_types: [{ hm_order_id: '2', hm_order_type }],
  sub_order_list: [{ hm_order_id: '2', order_status }],
});

// Texts aren't loaded, so that their ids are returned.
test.each([
  ['a leading bot', copyBot, [inside, 'bot_close_copies']],
  ['its copy', { ...copyBot, copy_type: 'copy_trade', copy_from: '7' }, [inside]],
  ['a group with a grid', groupWith('grid_v5', 'open'), [inside]],
  ['a group with a dual investment', groupWith('dual_auto', 'open'), [inside, 'bot_close_group_terms']],
  ['a group with an ended dual investment', groupWith('dual_auto', 'closed'), [inside]],
  ['a grid', { ...copyBot, hm_order_type: 'grid_v5' }, []],
])('lists which other bots are closed with %s', (_, data, notes) => {
  const bot = convertToExchangeOrder({ ...data, hm_order_data: data });
  expect(bot && notesOnOtherBots([bot])).toEqual(notes);
});
