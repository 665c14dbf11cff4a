/*
 * Checks how the open orders of a grid are paired into rows of a purchase and a sale, and how
 * coin-margined grids swap the two sides.
 */
import { expect, test } from 'vitest';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { botOf } from './botForTests';
import { getBuySellInfoData } from './gridOrders';

const openOrder = (side: string, price: number) =>
  ({ exchangeCustomOrder: { side, price, amount: 2 } }) as SpotOrder;

test('sorts orders by their distance to the price, with equal decimals on each side', () => {
  const orders = [
    openOrder('buy', 1.1),
    openOrder('sell', 3),
    openOrder('buy', 1.15),
    openOrder('sell', 2),
    openOrder('buy', 1),
  ];
  // 1.15 needs two decimals, so 1.1 becomes 1.10, while the sales need none. The third purchase
  // has no sale beside it.
  const rows = getBuySellInfoData(botOf('grid_v5', {}), orders);
  expect(rows.map(({ buyInfo, sellInfo }) => [buyInfo?.price, sellInfo?.price])).toEqual([
    ['1.15', '2'],
    ['1.10', '3'],
    ['1.00', undefined],
  ]);
});

test('shows sell orders of a coin-margined grid as purchases, at the displayed price', () => {
  const grid = botOf(
    'future_grid_v4',
    { ui_extra_data: '{"mode":"coin_margin"}' },
    { base: 'USDT.PERP', quote: 'BTC' },
  );
  // The sale at 0.00002 becomes a purchase at 1 ÷ 0.00002 = 50,000, and the purchase a sale at
  // 100,000.
  const [row] = getBuySellInfoData(grid, [openOrder('sell', 0.00002), openOrder('buy', 0.00001)]);
  expect([row?.buyInfo?.price, row?.sellInfo?.price]).toEqual(['50,000', '100,000']);
});
