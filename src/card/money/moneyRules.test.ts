import { lastValueFrom, of, toArray, from } from 'rxjs';
import { expect, test } from 'vitest';
import { toSpendingLimits } from '@/card/terms';
import { checkAutoTransfer } from './autoTransfer';
import { checkLimits, findExceededLimit } from './spendingLimits';
import { storedSetting } from './storedSetting';
import { toBoardTransfer } from './transferBoard';

// An arbitrage product from which the card can be topped up, and its account in the transfer form.
const product = { product_id: '303', product_name: 'XRP/USDT', coin: 'USDT', free: '250', name: 'XRP' };
const source = { key: '303', name: 'XRP', coin: 'USDT', free: '250', source: product };
const card = { key: '5', name: 'Visa', coin: 'USDT', free: '40' };

const commonFields = { to: 'There', coin: 'USDT', amount: '7' };
test.each([
  [
    'a source to the card',
    source,
    { ...commonFields, from: 'XRP', direction: 'IN', source: product, product_id: '303' },
  ],
  ['the card to the spot account', card, { ...commonFields, from: 'Visa', direction: 'OUT' }],
  ['a source that is no longer offered: rejected', { ...source, key: '999' }, undefined],
])('transfer from %s', (_, selected, expected) => {
  expect(toBoardTransfer([source], { payer: selected, to: 'There', amount: '7' })).toStrictEqual(expected);
});

test.each([
  ['100', '100', {}],
  // The balance would stay below the trigger.
  ['100', '99', { transfer_amount: 'belowTrigger' }],
  // Compared as texts, 1000 would be less than 200.
  ['200', '1000', {}],
  ...['', '0', '012', '1.5', '-5'].map(
    (invalid) => [invalid, invalid, { trigger_amount: 'notWhole', transfer_amount: 'notWhole' }] as const,
  ),
] as const)('automatic transfer at %j of %j: %o', (trigger_amount, transfer_amount, expected) => {
  expect(checkAutoTransfer({ trigger_amount, transfer_amount })).toEqual(expected);
});

test('limits must be whole numbers within the maximum; a missing limit must be entered', () => {
  const limit = { amount_limit: 5, max_amount_limit: 10, used_amount_limit: 0 };
  const sentLimits = { TRANSACTION: limit, DAY: limit, MONTH: limit };
  const limits = toSpendingLimits(sentLimits);
  // The issuer allows at most 10.
  expect(checkLimits({ TRANSACTION: '10', DAY: '11', MONTH: '1.5' }, limits)).toEqual({
    DAY: 'aboveMaximum',
    MONTH: 'notWhole',
  });
  // The form shows 0 for a limit that the server hasn't sent.
  const incompleteLimits = toSpendingLimits({ ...sentLimits, DAY: undefined });
  expect(checkLimits({ TRANSACTION: '5', DAY: '0', MONTH: '5' }, incompleteLimits)).toEqual({
    DAY: 'notWhole',
  });
  // The server has sent no maximum for this limit.
  expect(checkLimits({ TRANSACTION: '5', DAY: '70', MONTH: '5' }, incompleteLimits)).toEqual({});
});

// The first exceeded limit counts, in the order payment, day and month.
test.each([
  [2, undefined],
  // More than the monthly limit of 2.5, whatever was spent before, which is unknown.
  [3, 'MONTH'],
  // 2 of 5 were already spent today.
  [4, 'DAY'],
  [6, 'TRANSACTION'],
  [Number.NaN, undefined],
])('a payment of %s exceeds the limit %s', (dollars, exceeded) => {
  const limit = { amount_limit: 5, max_amount_limit: 10 };
  const sentLimits = {
    // Earlier payments don't count towards the limit per payment.
    TRANSACTION: { ...limit, used_amount_limit: 4 },
    DAY: { ...limit, used_amount_limit: 2 },
    MONTH: { amount_limit: 2.5 },
  };
  expect(findExceededLimit(dollars, toSpendingLimits(sentLimits))).toBe(exceeded);
});

test('shows the stored setting first, and allows edits after it has loaded', async () => {
  const readSetting = (card_id: string, setting: string) => {
    const { queryFn } = storedSetting(
      'auto_transfer',
      { card_id },
      { key: [card_id], queryFn: () => of(setting) },
    );
    return lastValueFrom(from(queryFn()).pipe(toArray()));
  };
  expect(await readSetting('5', 'old')).toEqual([{ setting: 'old', isFromServer: true }]);
  expect(await readSetting('5', 'new')).toEqual([
    { setting: 'old', isFromServer: false },
    { setting: 'new', isFromServer: true },
  ]);
  // Stored settings of another card are ignored.
  expect(await readSetting('6', 'other')).toEqual([{ setting: 'other', isFromServer: true }]);
});
