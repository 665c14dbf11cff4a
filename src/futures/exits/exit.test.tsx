import { expect, onTestFinished, test, vi } from 'vitest';
import { localeData } from '@/base/texts/localeData';
import { toTriggerOrder } from '@/futures/orders/triggerOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Exit } from './exit';
import { toExit } from './exitOrders';
import { exitProblemOf } from './exitProblems';
import {
  convertExitValue,
  displayedTurnOf,
  exitPriceOf,
  exitProfitOf,
  limitToOpenPosition,
} from './exitValues';
import { areStopsTooLate, isCloseToLiquidation, isStopPastLiquidation } from './liquidationChecks';
import type { PositionToExit } from './PositionToExit';
import { priceAtReturn, returnAtPrice } from './returnAtPrice';
import {
  checkTrailingStop,
  closePriceOfStop,
  toTrailingStopInput,
  type TrailingStopInput,
  trailingStopRequestOf,
} from './trailingStopInput';

/** Position of half a coin, opened at 100 with a leverage of 10. */
const positionOf = (isLong: boolean, more: Partial<PositionToExit> = {}, fee = '0'): PositionToExit => ({
  symbol: pairForTests('BTC.PERP/USDT', { amount: 3, precision: 1 }),
  coin: 'USDT',
  margin: 5,
  isLong,
  openQuantity: 0.5,
  prices: { LASTPRICE: 100, MARKPRICE: 104 },
  returnAt: (price) => returnAtPrice({ isLong, price: 100, leverage: 10, fee }, price),
  priceAt: (rate) => priceAtReturn({ isLong, price: 100, leverage: 10, fee }, rate),
  ...more,
});
const [long, short] = [positionOf(true), positionOf(false)];
const tp = (value: string, more: Partial<Exit> = {}): Exit => ({ mode: 'tp', by: 'price', value, ...more });
const sl = (value: string, more: Partial<Exit> = {}): Exit => ({ ...tp(value, more), mode: 'sl' });

test.each<[Exit, boolean, number | undefined, boolean]>([
  [sl('89.9'), true, 90, true],
  [sl('90'), true, 90, true],
  [sl('90.1'), true, 90, false],
  [sl('110'), false, 110, true],
  [sl('109.9'), false, 110, false],
  // Only applies to stop-losses with a price, and only if the liquidation price is known.
  [sl('80'), true, undefined, false],
  [sl('80'), true, 0, false],
  [sl(''), true, 90, false],
  [tp('80'), true, 90, false],
  [sl('5', { by: 'trailing' }), true, 90, false],
])(
  '%o of a position (long: %s) with liquidation price %s triggers too late: %s',
  (exit, isLong, liquidation, expected) => {
    expect(isStopPastLiquidation(exit, { isLong, liquidation })).toBe(expected);
  },
);

// The position of 2 coins is liquidated at 90.
test.each<[string, Exit[], boolean]>([
  ['one for all of it is in time', [sl('95'), sl('80')], false],
  [
    'parts in time close all of it',
    [sl('95', { quantity: '1.5' }), sl('92', { quantity: '0.5' }), sl('80')],
    false,
  ],
  ['a part is closed in time', [sl('95', { quantity: '1' }), sl('80')], true],
])('with a late stop-loss, %s: warns %s', (_, stops, expected) => {
  expect(areStopsTooLate(stops, { isLong: true, liquidation: 90 }, '-2')).toBe(expected);
});

test.each<[string | undefined, Partial<PositionToExit>, string | undefined]>([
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

/** Position with an unknown leverage. */
const withoutLeverage = {
  margin: Number.NaN,
  returnAt: () => new SafeDecimal(Number.NaN),
  priceAt: () => new SafeDecimal(Number.NaN),
};
const unknownText = expect.stringContaining("isn't known yet");

test.each<[Exit, PositionToExit, code?: string, message?: string]>([
  [tp(''), long],
  // A stop-loss of 0 would be omitted from the order.
  [sl('0'), long, 'MISSING', 'Please enter a trigger price'],
  [sl('0', { by: 'percent' }), long, 'MISSING', 'At least 0.01%'],
  // Incomplete input would be sent as a price of 0.
  [tp('-'), short, 'MISSING', 'Please enter a trigger price'],
  // Prices can't fall below 0.
  [tp('1100', { by: 'percent' }), short, 'MISSING', 'No price brings this result'],
  [sl('1100', { by: 'percent' }), long, 'MISSING', 'No price brings this result'],
  // Returns can be entered before an amount.
  [tp('10', { by: 'percent' }), positionOf(true, { margin: 0, openQuantity: 0 })],
  [sl('10', { by: 'percent' }), positionOf(false, { margin: 0, openQuantity: 0 })],
  // Without the leverage, the closing price is unknown, and the exit would be omitted.
  [sl('5', { by: 'amount' }), positionOf(true, { margin: Number.NaN }), 'MISSING', unknownText],
  [sl('5', { by: 'percent' }), positionOf(true, withoutLeverage), 'MISSING', unknownText],
  [sl('99'), positionOf(true, withoutLeverage)],
  [tp('101'), long],
  // Limits are one tick, here 0.1, away from the price.
  [tp('100'), long, 'REACHED', 'At least 100.1 USDT'],
  [tp('101', { watched: 'MARKPRICE' }), long, 'REACHED', 'At least 104.1 USDT'],
  [sl('101'), long, 'REACHED', 'At most 99.9 USDT'],
  [tp('101'), short, 'REACHED', 'At most 99.9 USDT'],
  [sl('90.9'), positionOf(true, { liquidation: 90.9 }), 'LIQUIDATED', 'At least 91 USDT'],
  // With a minimum distance of 1 % from the liquidation price, 90.9 is the limit.
  [sl('91'), positionOf(true, { liquidation: 90, minStopDistance: '0.01' })],
  [sl('111'), positionOf(false, { liquidation: 110 }), 'LIQUIDATED', 'At most 109.9 USDT'],
  // The message uses the unit of the input.
  [sl('95', { by: 'percent' }), positionOf(true, { liquidation: 90.9 }), 'LIQUIDATED', 'At most 90%'],
  [sl('5', { by: 'amount' }), positionOf(true, { liquidation: 90.9 }), 'LIQUIDATED', 'At most 4.5 USDT'],
  // A stop-loss with a negative amount locks in a profit, which messages state as a positive number.
  [sl('-2', { by: 'amount' }), positionOf(true, { prices: { LASTPRICE: 110 } })],
  [
    // At most 109.9, one tick below the market: a profit of 9.9 for half a coin.
    sl('-6', { by: 'amount' }),
    positionOf(true, { prices: { LASTPRICE: 110 } }),
    'REACHED',
    'At most 4.95 USDT',
  ],
  [sl('-6', { by: 'amount' }), long, 'REACHED', 'There is no profit to keep yet'],
  [sl('101', { limit: '' }), short, 'MISSING', 'Please enter the price of the limit order'],
  // The price of the limit order has to be on the same side of the market as the trigger price.
  [sl('101', { limit: '99' }), short, 'REACHED', 'At least 100.1 USDT'],
  [tp('101', { quantity: '0' }), long, 'MISSING', 'Please enter how much to close'],
  [tp('101', { quantity: '0.6' }), long, 'TOO_MUCH', "You can't close more than 0.5"],
  // `from`: return in percent at which the exit begins to follow the price.
  [
    tp('', { by: 'trailing', from: '10' }),
    long,
    'MISSING',
    'Please enter how far the price has to turn back',
  ],
  [tp('2', { by: 'trailing', from: '10' }), long],
  [tp('2', { by: 'trailing', from: '100001' }), long, 'TOO_MUCH', 'At most 100,000%'],
])('returns the first problem of an exit: %o (case %#)', (exit, position, code, message) => {
  expect(exitProblemOf(exit, position)).toEqual(code && { code, message });
});

test('formats limits in messages for the locale, as 1.234 means a thousand in German', () => {
  const german = vi.spyOn(localeData, 'read').mockReturnValue({ ...localeData.read(), locale: 'de' });
  onTestFinished(() => german.mockRestore());
  expect([
    exitProblemOf(tp('101', { quantity: '2' }), positionOf(true, { openQuantity: '1.234' }))?.message,
    exitProblemOf(tp('100'), positionOf(true, { prices: { LASTPRICE: 1234.5 } }))?.message,
  ]).toEqual(["You can't close more than 1,234", 'At least 1.234,6 USDT']);
});

test('ignores the quantity of an order that closes the whole position', () => {
  const waiting = { position_side: 'LONG', trigger_type: 'LESS_EQUAL', trigger_price: '90', amount: '0' };
  expect(toExit(toTriggerOrder({ ...waiting, type: 'close' }))).toMatchObject({
    value: '90',
    quantity: undefined,
  });
});

test('does not mistake a trailing stop for a stop-loss with the same trigger type', () => {
  const trailing = { position_side: 'LONG', trigger_type: 'LESS_EQUAL', callback_type: 'CALLBACK_RATE' };
  expect(toExit(toTriggerOrder(trailing))).toBeUndefined();
});

test('warns only about a stop-loss close to the liquidation price', () => {
  const position = positionOf(true, { liquidation: 90, minStopDistance: '0.01' });
  // 2 % above the liquidation price is 91.8.
  expect(['91.7', '91.9'].map((price) => isCloseToLiquidation(sl(price), position, '0.02'))).toEqual([
    true,
    false,
  ]);
});

test.each([
  [true, 110, '95'],
  [false, 90, '105'],
])(
  'ignores a liquidation price on the winning side, which a larger opposite position causes (long: %s)',
  (isLong, liquidation, value) => {
    const position = positionOf(isLong, { liquidation, minStopDistance: '0.01' });
    expect(exitProblemOf(sl(value), position)).toBeUndefined();
    expect([
      isStopPastLiquidation(sl(value), position),
      isCloseToLiquidation(sl(value), position, '0.2'),
    ]).toEqual([false, false]);
  },
);

test('converts each unit to a price and a profit', () => {
  // Percentages refer to the margin: with a leverage of 10, a loss of 10% is a price change of 1%.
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

test.each([
  ['falls by 20% when its inverse rises by 25%', '25', { isLong: true, isInverted: true }, '0.2'],
  ['rises by 25% when its inverse falls by 20%', '20', { isLong: false, isInverted: true }, '0.25'],
  ['turns back by the distance of the exit unless the pair is inverted', '20', { isLong: false }, '0.2'],
])('the displayed price %s', (_, value, side, turn) => {
  const exit = tp(value, { by: 'trailing' });
  expect(displayedTurnOf(exit, { ...long, ...side }).toFixed()).toBe(turn);
});

test('rounds profits down and losses up', () => {
  const percentages = [
    convertExitValue(tp('100.0077'), 'percent', long),
    convertExitValue(sl('99.9923'), 'percent', long),
    convertExitValue(tp('99.9923'), 'percent', short),
    convertExitValue(sl('100.0077'), 'percent', short),
  ];
  expect(percentages).toEqual(['0.07', '0.08', '0.07', '0.08']);
  // 2.5, less fees of 0.0125 each for opening and closing.
  expect(
    exitProfitOf(tp('90', { quantity: '0.25' }), positionOf(false, {}, '0.0005'))?.amount.toFixed(),
  ).toBe('2.475');
});

/** Distance of a trailing stop from the price, in percent. For one in USDT, see `range`. */
const rate = (callbackValue: string, more: Partial<TrailingStopInput> = {}): TrailingStopInput => ({
  callbackType: 'CALLBACK_RATE',
  callbackValue,
  ...more,
});
const range = (callbackValue: string): TrailingStopInput => ({
  callbackType: 'CALLBACK_RANGE',
  callbackValue,
});
const from = (activationPrice: string) => rate('1', { toggleActivation: true, activationPrice });

test.each<[TrailingStopInput, 'LONG' | 'SHORT', error: string | undefined]>([
  [rate('1'), 'LONG', undefined],
  [rate(''), 'LONG', 'input_callback_rate'],
  [range(''), 'LONG', 'input_callback_range'],
  [rate('0'), 'LONG', 'input_callback_eq_0'],
  // Rates are sent as fractions with three decimals, so this one would become 0.
  [rate('0.05'), 'LONG', 'input_callback_value_eq_0'],
  [rate('101'), 'SHORT', 'input_callback_gt_100'],
  // A price of 100 can't fall by 100, but it can rise by 100.
  [range('100'), 'LONG', 'input_callback_range'],
  [range('100'), 'SHORT', undefined],
  [from('99'), 'LONG', 'active_price_lt_latest'],
  [from('101'), 'LONG', undefined],
  [from('101'), 'SHORT', 'active_price_gt_latest'],
  [from(''), 'SHORT', 'active_price_gt_latest'],
])('validates a trailing stop of %o for a %s position: %s', (form, position_side, error) => {
  // The latest price is 100.
  expect(checkTrailingStop(form, { position_side }, 100)).toBe(error);
});

test.each([
  ['LONG', 90, '95'],
  ['LONG', 120, '115'],
  ['SHORT', 110, '105'],
  ['SHORT', 80, '85'],
] as const)(
  'a trailing stop of a %s position follows a latest price of %s only if it is better than the reported one',
  (position_side, latestPrice, closePrice) => {
    const stop = toTriggerOrder({
      trigger_id: '1',
      callback_type: 'CALLBACK_RANGE',
      callback_value: '5',
      trailing_peak: '100',
    });
    expect(closePriceOfStop(stop, { position_side }, latestPrice)?.toFixed()).toBe(closePrice);
  },
);

test('sends a rate as a fraction of the price with three decimals', () => {
  const position = { symbol: 'BTC.PERP/USDT', position_id: '1', position_side: 'SHORT' } as const;
  const sent = (form: TrailingStopInput) => trailingStopRequestOf(form, position).callback_value;
  expect([sent(rate('1.5')), sent(rate('1.2345')), sent(range('25'))]).toEqual(['0.015', '0.012', '25']);
  // The form shows one decimal.
  const kept = toTriggerOrder({ callback_type: 'CALLBACK_RATE', callback_value: '0.0125' });
  expect(toTrailingStopInput(kept)).toEqual(rate('1.2'));
});
