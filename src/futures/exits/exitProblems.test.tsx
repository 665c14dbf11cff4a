import { expect, onTestFinished, test, vi } from 'vitest';
import { localeData } from '@/base/texts/localeData';
import type { Exit } from './exit';
import { exitProblemOf } from './exitProblems';
import type { PositionToExit } from './PositionToExit';
import { long, positionOf, short, sl, tp, withoutLeverage } from './positionToExitForTests';

const unknownText = expect.stringContaining("isn't known yet");

test.each<[exit: Exit, position: PositionToExit, code?: string, message?: string]>([
  [tp(''), long],
  // A stop-loss of 0 would be omitted from the order.
  [sl('0'), long, 'INVALID', 'Please enter a trigger price'],
  [sl('0', { by: 'percent' }), long, 'INVALID', 'At least 0.01%'],
  // Incomplete input would be sent as a price of 0.
  [tp('-'), short, 'INVALID', 'Please enter a trigger price'],
  // Prices can't fall below 0.
  [tp('1100', { by: 'percent' }), short, 'INVALID', 'No price brings this result'],
  [sl('1100', { by: 'percent' }), long, 'INVALID', 'No price brings this result'],
  // Returns can be entered before an amount.
  [tp('10', { by: 'percent' }), positionOf(true, { margin: 0, openQuantity: 0 })],
  [sl('10', { by: 'percent' }), positionOf(false, { margin: 0, openQuantity: 0 })],
  // Without the leverage, the closing price is unknown, and the exit would be omitted.
  [sl('5', { by: 'amount' }), positionOf(true, { margin: Number.NaN }), 'INVALID', unknownText],
  [sl('5', { by: 'percent' }), positionOf(true, withoutLeverage), 'INVALID', unknownText],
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
  // The message uses the unit of the input. At 91, half a coin bought at 100 has lost 4.5 USDT: 90 % of its margin of 5.
  [sl('95', { by: 'percent' }), positionOf(true, { liquidation: 90.9 }), 'LIQUIDATED', 'At most 90%'],
  [sl('5', { by: 'amount' }), positionOf(true, { liquidation: 90.9 }), 'LIQUIDATED', 'At most 4.5 USDT'],
  // A stop-loss with a negative amount locks in a profit, which messages state as a positive number.
  [sl('-2', { by: 'amount' }), positionOf(true, { prices: { LASTPRICE: 110 } })],
  [
    // The stop-loss has to be below the market, at 109.9 or less. There, half a coin bought at 100 has earned 4.95.
    sl('-6', { by: 'amount' }),
    positionOf(true, { prices: { LASTPRICE: 110 } }),
    'REACHED',
    'At most 4.95 USDT',
  ],
  // The market is still at the opening price.
  [sl('-6', { by: 'amount' }), long, 'REACHED', 'There is no profit to keep yet'],
  [sl('101', { limit: '' }), short, 'INVALID', 'Please enter the price of the limit order'],
  // The price of the limit order has to be on the same side of the market as the trigger price.
  [sl('101', { limit: '99' }), short, 'REACHED', 'At least 100.1 USDT'],
  [tp('101', { quantity: '0' }), long, 'INVALID', 'Please enter how much to close'],
  [tp('101', { quantity: '0.6' }), long, 'TOO_MUCH', "You can't close more than 0.5"],
  // `from`: return in percent at which the exit begins to follow the price.
  [
    tp('', { by: 'trailing', from: '10' }),
    long,
    'INVALID',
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
