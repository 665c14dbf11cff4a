import { expect, test } from 'vitest';
import { sumTradeVolumes } from './BalancingDetailView';

const trade = (side: 'buy' | 'sell', amount: number, price: number) => ({
  id: `${side}${amount}`,
  side,
  amount,
  price,
  timestamp: 0,
});

test('adds up buys and sells in the displayed coin', () => {
  const trades = [trade('buy', 2, 0.5), trade('buy', 1, 0.5), trade('sell', 4, 0.25)];
  expect(sumTradeVolumes(trades, false)).toEqual({ bought: 3, sold: 4 });
  // For inverted pairs, the displayed coin is the quote coin, and buys become sells: 4 × 0.25 bought, 3 × 0.5 sold.
  expect(sumTradeVolumes(trades, true)).toEqual({ bought: 1, sold: 1.5 });
});
