/*
 * Passes an accepted outcome to the reporter, with a mocked list of orders as the source of the
 * fill, and reads the margin from the text of the success banner.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as banner from '@/component/banner/showSuccessBanner';
import * as orders from '@/futures/open/manual/findFuturesOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { reportPlacedOrder } from './reportPlacedOrder';

// Second row: 0.020001 - 0.005 = 0.015001 opened, times 50000, divided by 10 = 75.005, rounded up
// to 75.01. In the first row, the excess of 0.000001 would give a margin of 0.005, which must not
// appear.
test.each([
  // The order was placed by value, and filled at a slightly lower price than the form has shown.
  ['no margin after an order that only closes', '0.02', '0', undefined],
  ['the margin of the part that opens a position', '0.005', '75', 'Margin 75.01 USDT'],
])('reports %s', async (_, closing, margin, expected) => {
  // The `id` has to equal that of the reply below, or the fill isn't found.
  const filled = { id: '1', status: 'closed', filled: '0.020001', average: '50000', fee: {} };
  vi.spyOn(orders, 'latestOrders').mockReturnValue(of([filled]));
  const show = vi.spyOn(banner, 'showSuccessBanner').mockReturnValue(undefined);
  const unknown = new SafeDecimal(Number.NaN);
  reportPlacedOrder({
    symbol: pairForTests('BTC.PERP/USDT'),
    side: 'SELL',
    leverage: 10,
    figures: {
      closing: new SafeDecimal(closing),
      margin: new SafeDecimal(margin),
      maxQuantity: unknown,
      fee: unknown,
      liquidationPrice: unknown,
    },
  })({ status: 'accepted', reply: { id: '1' } });
  await vi.waitFor(() => expect(show).toHaveBeenCalledOnce());
  expect(show.mock.lastCall?.[0].content?.match(/Margin.*/)?.[0]).toBe(expected);
});
