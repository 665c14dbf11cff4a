/*
 * Checks the pure functions behind the trailing stop form against worked numbers: validation, the
 * price at which an existing stop closes, and the conversion between form and request in both
 * directions. Small builders make the forms, so that a table row shows just the values that decide
 * its result. No server, hook or live price is involved.
 */
import { expect, test } from 'vitest';
import { toTriggerOrder } from '@/futures/orders/triggerOrder';
import {
  checkTrailingStop,
  closePriceOfStop,
  toTrailingStopInput,
  type TrailingStopInput,
  trailingStopRequestOf,
} from './trailingStopInput';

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
/**
 * The rate of 1 % is valid by itself, so the activation price alone decides the result.
 */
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

// The reported best price is 100 and the distance 5. A long position takes the higher of peak and
// latest price, so 90 leaves 100 - 5 = 95, while 120 gives 115. A short one takes the lower, so
// 110 leaves 100 + 5 = 105, while 80 gives 85.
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
  // 1.2345 % is 0.012345 as a fraction and is cut to 0.012. A distance in the price passes through
  // as typed.
  expect([sent(rate('1.5')), sent(rate('1.2345')), sent(range('25'))]).toEqual(['0.015', '0.012', '25']);
  // The form shows one decimal.
  const kept = toTriggerOrder({ callback_type: 'CALLBACK_RATE', callback_value: '0.0125' });
  // 0.0125 is 1.25 %, which the form shows as 1.2, not 1.3. The order isn't "WAITING", so no
  // activation fields are expected.
  expect(toTrailingStopInput(kept)).toEqual(rate('1.2'));
});
