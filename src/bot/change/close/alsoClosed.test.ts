import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { alsoClosedNotes } from './closeTerms';

const copyBot = { hm_order_id: '1', hm_order_type: 'copy_bot', base: 'BTC', quote: 'USDT' };
const inside = 'order_group_cancel_content_gridv4_futures';

// Texts aren't loaded, so that their ids are returned.
test.each([
  ['a leading bot', copyBot, [inside, 'bot_close_copies']],
  ['its copy', { ...copyBot, copy_type: 'copy_trade', copy_from: '7' }, [inside]],
  ['a grid', { ...copyBot, hm_order_type: 'grid_v5' }, []],
])('lists which other bots are closed with %s', (_, data, notes) => {
  const bot = convertToExchangeOrder({ ...data, hm_order_data: data });
  expect(bot && alsoClosedNotes([bot])).toEqual(notes);
});
