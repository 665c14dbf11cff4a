import { expect, test } from 'vitest';
import { takenIn } from './BalancingDetailView';

const trade = (side: 'buy' | 'sell', amount: number, price: number) => ({
  id: `${side}${amount}`,
  side,
  amount,
  price,
  timestamp: 0,
});

test('what buyers and sellers have taken is counted in the coin that users see', () => {
  const trades = [trade('buy', 2, 0.5), trade('buy', 1, 0.5), trade('sell', 4, 0.25)];
  expect(takenIn(trades, false)).toEqual({ bought: 3, sold: 4 });
  // Of a turned pair, the other coin is shown, and who buys sells it.
  expect(takenIn(trades, true)).toEqual({ bought: 1, sold: 1.5 });
});
