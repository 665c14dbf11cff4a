/*
 * Checks which form `createAgain` and `createReverse` open, and for which pair. Raw records are
 * converted to bots, and the parameters passed to the mocked `navigate` are compared.
 */
import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { createAgain, createReverse } from './createAgain';

// Replaces navigation for `createAgain.tsx` too, as Vitest hoists the mock above the imports.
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
  // The nested matchers check just the kind of bot and the symbol, so other settings in the seed
  // may change freely.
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

// The form of hedged grids has no other direction.
test('the reverse of a hedged grid opens the form of regular futures grids', async () => {
  const bot = convertToExchangeOrder({
    hm_order_id: '8',
    hm_order_type: 'future_grid_v4',
    status: 'open',
    base: 'USDT.PERP',
    quote: 'BTC',
    hm_order_data: { trend: 'long', ui_extra_data: '{"mode":"coin_m","custom_type":"hedging"}' },
  });
  if (!bot) throw new Error('This is no bot');
  // Here the bot itself selects the form, whereas `createReverse` passes the result of
  // `reversedGrid`, which leads to another kind.
  createAgain(bot);
  expect(navigate).toHaveBeenLastCalledWith(
    'CreateBotDetails',
    expect.objectContaining({ botType: 'HEDGING_GRID' }),
  );
  // The explanation was turned off.
  LocalStorage.set('KEY_ORDER_CREATE_REVERSE_TIP_FLAG', 'true');
  createReverse(bot);
  // `createReverse` opens the form only once the stored flag has been read, which may take a
  // moment. Until then the last call is still the one for `HEDGING_GRID`, so the check is
  // repeated.
  await vi.waitFor(() =>
    expect(navigate).toHaveBeenLastCalledWith(
      'CreateBotDetails',
      expect.objectContaining({ botType: 'future_grid_v4' }),
    ),
  );
});
