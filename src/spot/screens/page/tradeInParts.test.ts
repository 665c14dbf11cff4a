/*
 * Runs tradeInParts with a mocked navigation and checks that the whole amount of a sale reaches
 * the bot form as a number, together with its pair, side, count and interval.
 */
import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { tradeInParts } from './tradeInParts';

// Vitest hoists this above the imports, so tradeInParts gets the mock too.
vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));

test('the whole amount of an order becomes that of a bot on the same pair', () => {
  tradeInParts({ symbol: pairForTests('ETH/BTC'), side: 'SELL', amount: '12.5' });
  const exchangeTWAPOrder = { side: 'sell', totalTimes: 20, interval: 10, totalVolume: 12.5 };
  expect(navigate).toHaveBeenCalledExactlyOnceWith('CreateBotDetails', {
    botType: 'twap',
    params: {
      type: 'createOrder',
      value: {
        order: expect.objectContaining({
          symbol: 'ETH/BTC',
          exchangeTWAPOrder: expect.objectContaining(exchangeTWAPOrder),
        }),
      },
    },
  });
});
