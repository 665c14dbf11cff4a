/*
 * Checks which orders of a round are shown and how its current profit is calculated. Raw order
 * data goes through `toTrade` first, so the conversion of amounts, sides and states is exercised
 * together with the functions under test. Nothing is requested from a server.
 */
import { expect, test } from 'vitest';
import { emptyRound } from './roundForTests';
import { currentRoundProfit, relevantTrades } from './rounds';
import { toTrade } from './trades';

const order = (side: string, filled: number, status = 'open') => ({ side, filled, status, price: 5 });
// The first order with a fill sets the direction. In the long it is a purchase, so the unfilled
// sale at index 3 is shown as the closing order, while the unfilled purchase at index 2 is left
// out.
test.each([
  {
    round: 'of a long',
    orders: [order('buy', 2, 'closed'), order('buy', 1), order('buy', 0), order('sell', 0)],
    shownIndexes: [0, 1, 3],
  },
  {
    round: 'of a short',
    orders: [order('sell', 2, 'closed'), order('sell', 0), order('buy', 0)],
    shownIndexes: [0, 2],
  },
  {
    round: 'with a cancelled sale',
    orders: [order('buy', 2, 'closed'), order('sell', 0, 'canceled')],
    shownIndexes: [0],
  },
])('a running round $round shows its trades and the closing order', ({ orders, shownIndexes }) => {
  const trades = orders.map(toTrade);
  const round = { ...emptyRound, trades };
  // `indexOf` compares by identity, which works because `relevantTrades` filters the trades
  // without copying them.
  expect(relevantTrades(round).map((trade) => trades.indexOf(trade))).toEqual(shownIndexes);
  const finished = relevantTrades({ ...round, isFinished: true });
  expect(finished.every(({ amount }) => Number(amount) > 0)).toBe(true);
});

// Buys 1 coin for 100 with a fee of 0.50, and sells `sold` coins at 110 with a fee of 0.25.
test.each([
  ['has sold all coins', { sold: '1', price: undefined }, 110 - 100 - 0.75],
  ['holds half of its coins after a fall', { sold: '0.5', price: '90' }, 55 + 45 - 100 - 0.75],
  ['holds half of its coins without a price', { sold: '0.5', price: undefined }, Number.NaN],
  ['has a trade of unknown size', { sold: undefined, price: '90' }, Number.NaN],
])('calculates the current profit of a running round that %s', (_, { sold, price }, expectedProfit) => {
  const common = { base: 'BTC', quote: 'USDT', fee_coin: 'USDT', status: 'closed' };
  const trades = [
    toTrade({ ...common, side: 'buy', filled: '1', cost: '100', fee: '0.5' }),
    toTrade({ ...common, side: 'sell', filled: sold, cost: sold && String(110 * Number(sold)), fee: '0.25' }),
  ];
  // `toBe` compares with `Object.is`, so an expected `NaN` matches.
  expect(currentRoundProfit({ trades }, price).toNumber()).toBe(expectedProfit);
});
