import { expect, test } from 'vitest';
import { toGasPrice } from '@/onchain/records/operations';
import { feesOf } from './chosenFees';

const price = toGasPrice({
  options: [
    { type: 'slow', base_fee: '100', priority_fee: '10' },
    { type: 'fast', base_fee: '130', priority_fee: '30' },
  ],
});

test.each([
  ["the network's fees", 'slow', undefined, ['100', '10']],
  [
    '10% more than a pending transaction pays',
    'slow',
    { base_fee: '105', priority_fee: '15' },
    // 105 and 15, times 1.1 and rounded up.
    ['116', '17'],
  ],
  ["the network's fees if they are higher", 'fast', { base_fee: '50', priority_fee: '5' }, ['130', '30']],
  [
    "the network's fees if those of the pending transaction are unknown",
    'slow',
    { base_fee: 'NaN', priority_fee: '' },
    ['100', '10'],
  ],
] as const)('suggests %s', (_, type, pendingFees, expected) => {
  // 21000 is the gas limit, which doesn't affect these fees.
  const fees = feesOf(price, type, '21000', pendingFees);
  expect([fees?.base_fee, fees?.priority_fee]).toEqual(expected);
});
