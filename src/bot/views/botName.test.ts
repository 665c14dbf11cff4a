/*
 * Raw records pass through the converters before `botNameOf` names them, so a change in either
 * step can fail these tests.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder, convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import { botNameOf } from './botName';

test.each([
  [{ base: 'BTC', quote: 'USDT' }, 'BTC/USDT'],
  [{ quote: 'USDT' }, 'USDT'],
  [{ base: 'BTC', quote: 'USDT', customize_name: 'Rainy days' }, 'Rainy days'],
])('names a bot of an unsupported type with %j: %s', (data, name) => {
  const bot = convertUnknownBot({ hm_order_type: 'hologram', hm_order_id: 5, status: 'open', ...data });
  // If the conversion returns no bot, the comparison with `name` fails.
  expect(bot && botNameOf(bot)).toBe(name);
});

/**
 * Each coin gets a strategy of its own with one position. An empty list gives a copy that trades
 * nothing.
 */
const copyOf = (coins: readonly string[], status = 'open', kol_nickname = '') => ({
  hm_order_type: 'copy_bot',
  status,
  hm_order_data: {
    kol_nickname,
    group_info: {
      quote_type: 'USDT',
      sub_order_list: coins.map((base) => ({ quote: 'USDT', position_list: [{ base, qty: '1' }] })),
    },
  },
});
const planOf = (base: string) => ({
  hm_order_type: 'enhanced_aip',
  status: 'open',
  hm_order_data: { coins: [{ base }] },
});

test.each([
  ['a copy by its only coin', copyOf(['ETH']), 'ETH/USDT'],
  ['a copy by its coins', copyOf(['ETH', 'BTC']), 'ETH, BTC'],
  ['an ended copy, whose coins are unknown, by its leader', copyOf([], 'canceled', 'Noor'), 'Noor'],
  ['a lead bot without strategies by its currency', copyOf([]), 'USDT'],
  ['a plan by its remaining coin', planOf('ETH'), 'ETH/USDT'],
])('names %s, not by the pair with which it started', (_, data, name) => {
  // Each record starts with SOL, which none of the cases trades any more. With only ETH left, the
  // base falls back to the first traded coin: "ETH/USDT". Without coins, the leader's nickname is
  // used, or the quote coin if that is empty.
  const bot = convertToExchangeOrder({ hm_order_id: '5', base: 'SOL', quote: 'USDT', ...data });
  expect(bot && botNameOf(bot)).toBe(name);
});
