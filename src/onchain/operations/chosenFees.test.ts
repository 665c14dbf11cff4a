/*
 * Checks which fees a speed gets, how replacing a pending transaction raises them and can shorten
 * the estimated wait, and which gas limit a transaction keeps when it is sped up. The first two
 * tables share `price`, and the last one builds history records instead.
 */
import { expect, test } from 'vitest';
import { toGasPrice } from '@/onchain/records/operations';
import { toHistoryRecord } from '@/onchain/records/ownWallet';
import { feesOf, waitSecondsOf } from './chosenFees';
import { gasLimitOf } from './fees';

const price = toGasPrice({
  options: [
    { type: 'slow', base_fee: '100', priority_fee: '10', wait_seconds: 600 },
    { type: 'fast', base_fee: '130', priority_fee: '30', wait_seconds: 12 },
  ],
});

// Each of the two fees is the higher one of the current and the raised fee. For the fast speed the
// factor is 1.5, so 50 and 5 become 75 and 8, below the current 130 and 30.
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

// A speed is reached only if both fees are high enough for it.
test.each([
  ['of the speed', undefined, 600],
  // Raised by 10%, the fees are 143 and 11, but the fast speed takes a priority fee of 30.
  ['of the speed if the raised fees reach no faster one', { base_fee: '130', priority_fee: '10' }, 600],
  // 143 and 33 are enough for the fast speed.
  ['of a faster speed if the raised fees reach it', { base_fee: '130', priority_fee: '30' }, 12],
])('estimates the duration %s', (_, pendingFees, expected) => {
  expect(waitSecondsOf(price, 'slow', pendingFees)).toBe(expected);
});

const fees = { base_fee: '20000000000', priority_fee: '1000000000' };
// A known limit wins over the total fee, which is 1 ETH in the first row and would give a far
// higher limit.
test.each([
  ['of its record', { swap: {}, gas: { ...fees, gas_limit: '180000', fee_amount: '1' } }, '180000'],
  // 150,000 × 21 gwei.
  ['that its total fee covers', { swap: {}, gas: { ...fees, fee_amount: '0.00315' } }, '150000'],
  ['of a plain transfer if it has none', { swap: {}, gas: fees }, '21000'],
])('speeds up a transaction with the gas limit %s', (_, record, gasLimit) => {
  expect(gasLimitOf(toHistoryRecord(record))).toBe(gasLimit);
});
