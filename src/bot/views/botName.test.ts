import { expect, test } from 'vitest';
import { convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import { botNameOf } from './botName';

test.each([
  [{ base: 'BTC', quote: 'USDT' }, 'BTC/USDT'],
  [{ quote: 'USDT' }, 'USDT'],
  [{ base: 'BTC', quote: 'USDT', customize_name: 'Rainy days' }, 'Rainy days'],
])('names a bot of an unsupported type with %j: %s', (data, name) => {
  const bot = convertUnknownBot({ hm_order_type: 'hologram', hm_order_id: 5, status: 'open', ...data });
  expect(bot && botNameOf(bot)).toBe(name);
});
