import { expect, test } from 'vitest';
import { mostToBuy, receivedFor, sizeAt } from './sizeAt';

test.each([
  ['1001', '100', '0.001', '10'],
  ['1001', '100', undefined, '10.01'],
  ['1001', '', '0.001', '0'],
])(
  'all of %s USDT at %s, with a fee of %s, buys %s: the exchange refuses an order without its fee',
  (...row) => {
    const [available, price, feeRate, most] = row;
    expect(mostToBuy(available, price, feeRate).toFixed()).toBe(most);
  },
);

test.each([
  ['BUY', '1001', '10'],
  ['SELL', '10', '999'],
] as const)(
  'at a price of 100, to %s for %s leaves its user with %s after the fee',
  (side, amount, received) => {
    const size = sizeAt({ side, amount }, 100);
    expect(size && receivedFor(side, size, '0.001').toFixed()).toBe(received);
  },
);
