import { expect, test } from 'vitest';
import type { Exit } from './exit';
import { exitProblemOf } from './exitProblems';
import {
  convertExitValue,
  displayedTrailingDistanceOf,
  exitPriceOf,
  exitProfitOf,
  limitToOpenPosition,
} from './exitValues';
import type { PositionToExit } from './PositionToExit';
import { long, positionOf, short, sl, tp, withoutLeverage } from './positionToExitForTests';

// `long`, `short` and `positionOf` are positions of half a coin, opened at 100 with a leverage of 10. Their value is 50, and their
// margin 5. If the price changes by 1, they earn or lose 0.5: 10% of the margin.

test('converts each unit to a price and a profit', () => {
  const priceFor = (by: Exit['by'], value: string) => exitPriceOf(sl(value, { by }), short);
  expect([priceFor('percent', '10'), priceFor('amount', '5')]).toEqual(['101', '110']);
  expect(exitProfitOf(sl('10', { by: 'percent' }), short)?.amount.toFixed()).toBe('-0.5');
  expect(exitProfitOf(tp('1', { by: 'amount', quantity: '0.3' }), long)?.amount.toFixed()).toBe('1');
  expect(convertExitValue(sl('110'), 'percent', short)).toBe('100');
  expect(convertExitValue(sl('110'), 'percent', positionOf(false, withoutLeverage))).toBe('');
  expect(convertExitValue(sl('10', { by: 'percent' }), 'price', positionOf(false, withoutLeverage))).toBe('');
  // For half of the position, the price has to move twice as far.
  expect(exitPriceOf(sl('2.5', { by: 'amount', quantity: '0.25' }), short)).toBe('110');
  // An amount can't be converted before the order has a size.
  expect(exitPriceOf(tp('5', { by: 'amount' }), positionOf(true, { margin: 0, openQuantity: 0 }))).toBe('');
});

test.each([
  [tp, true, '0', '101'],
  [sl, true, '0', '99'],
  [tp, false, '0', '99'],
  [sl, false, '0', '101'],
  // Fees move the take-profit further away and the stop-loss closer.
  [tp, true, '0.0005', '101.1'],
  [sl, true, '0.0005', '99.1'],
  [tp, false, '0.0005', '98.9'],
  [sl, false, '0.0005', '100.9'],
])('converts 10 %% of the margin, %o (long: %s), fee %s, to %s and back', (exit, isLong, fee, price) => {
  const position = positionOf(isLong, {}, fee);
  expect(exitPriceOf(exit('10', { by: 'percent' }), position)).toBe(price);
  expect(convertExitValue(exit(price), 'percent', position)).toBe('10');
});

test('rounds profits down and losses up', () => {
  const percentages = [
    convertExitValue(tp('100.0077'), 'percent', long),
    convertExitValue(sl('99.9923'), 'percent', long),
    convertExitValue(tp('99.9923'), 'percent', short),
    convertExitValue(sl('100.0077'), 'percent', short),
  ];
  expect(percentages).toEqual(['0.07', '0.08', '0.07', '0.08']);
  // A quarter of a coin earns 2.5 from 100 to 90, less fees of 0.0125 each for opening and closing.
  expect(
    exitProfitOf(tp('90', { quantity: '0.25' }), positionOf(false, {}, '0.0005'))?.amount.toFixed(),
  ).toBe('2.475');
});

test.each([
  ['falls by 20% when its inverse rises by 25%', '25', { isLong: true, isInverted: true }, '0.2'],
  ['rises by 25% when its inverse falls by 20%', '20', { isLong: false, isInverted: true }, '0.25'],
  ['turns back by the distance of the exit unless the pair is inverted', '20', { isLong: false }, '0.2'],
])('the displayed price %s', (_, value, side, turn) => {
  const exit = tp(value, { by: 'trailing' });
  expect(displayedTrailingDistanceOf(exit, { ...long, ...side }).toFixed()).toBe(turn);
});

test.each<[quantity: string | undefined, position: Partial<PositionToExit>, limited: string | undefined]>([
  ['2', {}, '0.5'],
  ['0.2', {}, '0.2'],
  [undefined, {}, undefined],
  // Not limited while the size of the position is unknown.
  ['2', { openQuantity: Number.NaN }, '2'],
])('limits a stop-loss for %s coins to the remaining position (%o): %s', (quantity, more, left) => {
  expect(limitToOpenPosition(sl('95', { quantity }), positionOf(true, more)).quantity).toBe(left);
});
test('a stop-loss for more than the remaining position can be edited after its quantity is limited', () => {
  const stop = sl('95', { quantity: '2' });
  expect([stop, limitToOpenPosition(stop, long)].map((exit) => exitProblemOf(exit, long)?.code)).toEqual([
    'TOO_MUCH',
    undefined,
  ]);
});

test.each<[Exit['by'], value: string, left: string]>([
  // The amount is a profit: a quarter of the quantity earns a quarter of it at the same price.
  ['amount', '20', '5'],
  ['percent', '20', '20'],
  ['price', '120', '120'],
])('a take-profit (%s of %s) keeps its closing price when the quantity is limited: %s', (by, value, left) => {
  const exit = tp(value, { by, quantity: '2' });
  expect(limitToOpenPosition(exit, long)).toEqual({ ...exit, quantity: '0.5', value: left });
  expect(exitPriceOf(limitToOpenPosition(exit, long), long)).toBe(exitPriceOf(exit, long));
});
