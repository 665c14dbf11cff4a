import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { createAgain } from './createAgain';

vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));

// Servers name the coin of a futures copy with or without ".PERP". The form needs the key of the futures pair.
test.each([
  ['spot', 'BTC', 'BTC/USDT'],
  ['futures', 'BTC', 'BTC.PERP/USDT'],
  ['futures', 'BTC.PERP', 'BTC.PERP/USDT'],
])('a %s copy of %s is created again for %s', (trade_type, base, symbol) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'smart_copy',
    status: 'open',
    base,
    quote: 'USDT',
    hm_order_data: { trade_type, coins: [{ base }] },
  });
  if (bot) createAgain(bot);
  expect(navigate).toHaveBeenLastCalledWith(
    'CreateBotDetails',
    expect.objectContaining({
      botType: 'smart_copy',
      params: {
        type: 'createOrder',
        value: expect.objectContaining({ order: expect.objectContaining({ symbol }) }),
      },
    }),
  );
});
