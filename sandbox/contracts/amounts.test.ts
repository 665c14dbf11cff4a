/*
 * Checks which amounts the contract types accept, and the exact fault text for those they reject.
 * Each case puts a type into a small field record and passes it with a value to findFaults, where
 * an empty list means acceptance. The label 'body' or 'reply' is what separates request cases from
 * the more lenient response cases.
 */
import { expect, test } from 'vitest';
import {
  type AmountType,
  asNumber,
  baseAmount,
  fraction,
  notPositive,
  percent,
  quoteAmount,
  signed,
  stopValue,
} from './amounts';
import { optional } from './fields';
import { findFaults } from './findFaults';
import { text } from './values';

test.each<[AmountType, unknown, string | undefined]>([
  // Amounts are unsigned decimal texts.
  [baseAmount, '0.5', undefined],
  [baseAmount, '31000.', 'it ends in a point'],
  [baseAmount, '1e-7', 'it has an exponent'],
  [baseAmount, '+1', 'it has a plus sign'],
  [baseAmount, '-1', 'it is below 0'],
  [baseAmount, '007', 'it is no plain number'],
  [baseAmount, '1,000', 'it is no plain number'],
  [baseAmount, '', 'it is empty'],
  [baseAmount, 0.5, 'it is a number, not a text'],
  [asNumber(baseAmount), 0.5, undefined],
  [asNumber(baseAmount), '0.5', 'it is a text, not a number'],
  // Losses are negative; results can be negative.
  [notPositive(quoteAmount), '50', 'it is above 0'],
  [signed(quoteAmount), '-50', undefined],
  // 10% is 0.1 as a fraction, and 10 as a percentage.
  [signed(fraction), '-0.1', undefined],
  [signed(fraction), '-10', 'it counts percent'],
  [fraction, '12.5', 'it counts percent'],
  [percent, '12.5', undefined],
])('in requests, $0.name rejects or accepts %j: %s', (type, value, problem) => {
  // The name is built from sign, unit and number flag, so signed(fraction) with '-10' must give
  // "body/it is no signed fraction: it counts percent", as -10 is below -1.
  const faults = problem ? [`body/it is no ${type.name}: ${problem}`] : [];
  expect(findFaults({ it: type }, { it: value }, 'body')).toEqual(faults);
});

test('in responses, numbers can be texts or numbers', () => {
  expect(findFaults({ it: signed(baseAmount) }, { it: -0.5 }, 'reply')).toEqual([]);
  // Responses relax only the text-or-number rule; the sign is still checked.
  expect(findFaults({ it: baseAmount }, { it: -0.5 }, 'reply')).toEqual([
    'reply/it is no baseAmount: it is below 0',
  ]);
});

test('the unit of a stop depends on its type', () => {
  // The field names matter: a loss_ or profit_ prefix makes the check read the type from the same
  // name plus _type.
  const newStops = {
    loss_stop: optional(stopValue),
    loss_stop_type: optional(text),
    profit_stop: optional(stopValue),
    profit_stop_type: optional(text),
  };
  const faultsOfNewBot = (body: object) => findFaults(newStops, body, 'body');
  expect(faultsOfNewBot({ loss_stop: '31000' })).toEqual([]);
  expect(faultsOfNewBot({ loss_stop: '-0.1', loss_stop_type: 'profit_ratio' })).toEqual([]);
  // Percentages instead of fractions, and a loss without its minus sign.
  expect(faultsOfNewBot({ loss_stop: '-10', loss_stop_type: 'profit_ratio' })).toHaveLength(1);
  // Quote amounts have no percentage check, so only the sign rejects 50.
  expect(faultsOfNewBot({ loss_stop: '50', loss_stop_type: 'profit_amount' })).toHaveLength(1);
  // 12.5 fails because fractions must stay below 5.
  expect(faultsOfNewBot({ profit_stop: '12.5', profit_stop_type: 'profit_ratio' })).toHaveLength(1);

  // Without such a prefix, the type comes from stop_type, and profit stops may have either sign.
  const faultsOfRunningBot = (body: object) =>
    findFaults({ value: stopValue, stop_type: text }, body, 'body');
  expect(faultsOfRunningBot({ value: '20', stop_type: 'profit_amount' })).toEqual([]);
  // Prices can't be negative.
  expect(faultsOfRunningBot({ value: '-20', stop_type: 'price' })).toHaveLength(1);
});
