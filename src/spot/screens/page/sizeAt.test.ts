import { expect, test } from 'vitest';
import { mostToBuy } from './sizeAt';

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
