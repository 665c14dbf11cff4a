/*
 * Checks how a round's trades and open orders become a position and a ladder of average prices.
 * The rounds are built by hand, so each expected average can be calculated from the prices and
 * amounts in the case.
 */
import { expect, test } from 'vitest';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { emptyRound, filledTrade } from './records/roundForTests';
import { toTrade } from './records/trades';
import { positionOfRound, roundLadder } from './roundLadder';

test('a partial sale does not change the average price of the remaining coins', () => {
  // Nothing of this sale is filled, so it must be skipped. If it counted as the first trade, sales
  // would become the side that opens the position.
  const openSale = toTrade({ side: 'sell', price: '120', amount: '1', status: 'open' });
  const trades = [openSale, filledTrade('buy', 100, 1), filledTrade('sell', 110, 0.5)];
  expect(positionOfRound({ ...emptyRound, trades })).toEqual({ amount: 0.5, average: 100 });
});

/** An open order for 2 coins. The first order of each round was for 1 coin. */
const openOrder = (side: string, price: number) =>
  ({ exchangeCustomOrder: { side, price, amount: 2 } }) as SpotOrder;

// The open orders are deliberately unsorted. For the purchase, the steps at 80 and 70 give 260 / 3
// = 86.67 and 400 / 5 = 80.
test.each([
  {
    side: 'buy' as const,
    openOrders: [openOrder('buy', 70), openOrder('sell', 110), openOrder('buy', 80)],
    steps: [
      { price: 100, average: 100 },
      // The closing order.
      { price: 110, average: undefined },
      { price: 80, average: (100 + 2 * 80) / 3 },
      { price: 70, average: (100 + 2 * 80 + 2 * 70) / 5 },
    ],
  },
  {
    side: 'sell' as const,
    openOrders: [openOrder('sell', 130), openOrder('sell', 120)],
    steps: [
      { price: 100, average: 100 },
      { price: 120, average: (100 + 2 * 120) / 3 },
      { price: 130, average: (100 + 2 * 120 + 2 * 130) / 5 },
    ],
  },
])(
  'a round that starts with a $side shows the average price after each further step',
  ({ side, openOrders, steps }) => {
    const ladder = roundLadder({ ...emptyRound, trades: [filledTrade(side, 100, 1)] }, openOrders);
    expect(ladder.map(({ price, avgDealPrice: average }) => ({ price, average }))).toEqual(steps);
  },
);
