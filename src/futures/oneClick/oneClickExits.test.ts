/*
 * Checks the calculations behind the take-profit and stop-loss of one-click positions: conversions
 * between price, profit and return, validation against the liquidation price, and the translation
 * between displayed and traded exits. The positions are built by `order`, whose argument replaces
 * single fields of a default position. Several tests convert a value there and back, so both
 * directions must agree on the fees and on the invested amount.
 */
import { expect, test } from 'vitest';
import { toDisplayedExit, toTradedExit } from '@/futures/exits/displayedExits';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitProfitOf } from '@/futures/exits/exitValues';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { plannedReturnAt, priceAtPlannedReturn } from '@/futures/exits/plannedReturn';
import { SimpleFuturesTPSLUtils } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type OneClickOrder } from './OneClickOrder';
import { order, short } from './oneClickOrderForTests';
import { getTotalProfit, returnRateOf } from './profits';

const btc = pairForTests('BTC.PERP/USDT');
const noPosition = { qty_long: '0', qty_short: '0', active_position_avg_price: undefined };

// From 500 to 550, one coin gains 50. The closing fee is 0.05 % of 550.
test.each([
  ['an open position', order(), '49.725', '550'],
  ['a pending order', order({ ...noPosition, is_waiting_limit: true, price: '500' }), '49.725', '550'],
  [
    'an ended position with a profit of 50',
    order({
      status: 'closed',
      // Investment and final balance.
      quote_invest: '100',
      quote_amount: '150',
      history_position_avg_price: '500',
      close_position: { total_qty: '1' },
    }),
    '49.725',
    '550',
  ],
  // 0: no price results in this profit.
  ['no position', order({ ...noPosition }), '10', '0'],
])('%s: converts a profit to its closing price', (_name, position, tpslProfit, price) => {
  // Solving (p - 500) - 0.0005 * p = 49.725 gives p = 549.725 / 0.9995 = 550. The fee depends on
  // the price that is sought, so it can't simply be added to the profit.
  const feeRate = { taker: '0.0005' };
  expect(SimpleFuturesTPSLUtils.tpslProfitToPrice({ order: position, tpslProfit, feeRate }).toFixed(2)).toBe(
    Number(price).toFixed(2),
  );
});

/** A position that is yet to be opened, at a price of 100. */
const openingTerms = { triggerPrice: 100, leverage: 10, feeRate: 0.0005 };
/** Return lost by the fees for opening and closing. */
const feeReturn = 10 * 2 * 0.0005;
// `feeReturn` is 0.01, so the rows expect 0.99, -1.01 and about 0.899.
test.each([
  ['BUY', undefined, 10 * 0.1 - feeReturn],
  ['SELL', undefined, 10 * -0.1 - feeReturn],
  // The profit is paid in the coin, which is worth more by then.
  ['BUY', GridFuturesMode.coin_m, (10 * 0.1) / 1.1 - feeReturn],
] as const)('%s %s: the return of a new position from 100 to 110 is %d', (side, mode, expectedReturn) => {
  const result = plannedReturnAt({ ...openingTerms, side, price: 110, mode });
  expect(result.toNumber()).toBeCloseTo(expectedReturn, 10);
});

test('converts a return back to its price', () => {
  // (0.99 + 0.01) / 10 is a price change of 0.1, which leads from 100 to 110.
  const price = priceAtPlannedReturn({ ...openingTerms, side: 'BUY', rate: '0.99' });
  expect(price.toNumber()).toBeCloseTo(110, 10);
});

type Stop = [price: string, problem?: string];
// With a distance of 0.05, the bounds are 100 * 1.05 = 105 for a long position and 140 * 0.95 =
// 133 for a short one. The bound itself is still rejected, and so is a stop-loss equal to the last
// price.
test.each<['BUY' | 'SELL', string, string, ...Stop[]]>([
  // A stop-loss must be more than 5 % away from the liquidation price.
  ['BUY', '100', '120', ['105', 'LIQUIDATED'], ['105.01', undefined], ['120', 'REACHED']],
  ['SELL', '140', '120', ['133', 'LIQUIDATED'], ['132.99', undefined], ['120', 'REACHED']],
  // Without a liquidation price, any stop-loss is valid.
  ['BUY', '0', '50000', ['1', undefined], ['50000', 'REACHED']],
])(
  'validates a stop-loss: %s, liquidation at %s, price %s: %o',
  (side, maint_price_for_ui, LASTPRICE, ...stops) => {
    const position = order({ maint_price_for_ui, ...(side === 'SELL' && short) });
    // Sets the price and the distance here, so that the cases don't depend on those of the pair.
    const positionToExit = {
      ...oneClickPositionToExit(position, btc, 0),
      prices: { LASTPRICE },
      minStopDistance: 0.05,
    };
    const result = stops.map(([value]) => [
      value,
      exitProblemOf({ mode: 'sl', by: 'price', value }, positionToExit)?.code,
    ]);
    expect(result).toEqual(stops);
  },
);

// A leader's share of 0.1 reduces a gain of 0.5 to 0.45, but leaves a loss as it is. A bonus takes
// over the whole loss.
test.each<[string, Partial<OneClickOrder>, gain: number, loss: number]>([
  ['own', {}, 0.5, -0.5],
  ['copied', { copy_type: 'copy_trade', share_ratio: '0.1' }, 0.45, -0.5],
  ['paid with a bonus', { is_bonus: true }, 0.5, 0],
])('estimates what the user gets from the exits of a position (%s)', (_, terms, gain, loss) => {
  const positionToExit = oneClickPositionToExit(order(terms), btc, 0);
  const returnOf = (mode: 'tp' | 'sl') =>
    exitProfitOf({ mode, by: 'percent', value: '50' }, positionToExit)?.rate.toNumber();
  expect([returnOf('tp'), returnOf('sl')]).toEqual([gain, loss]);
});

test('sends the exit price of a coin-margined position inverted, and displays it as entered', () => {
  const position = order({ symbolMode: GridFuturesMode.coin_m, base: 'USDT.PERP', quote: 'BTC' });
  const stop = { mode: 'sl', by: 'price', value: '61234.5' } as const;
  const traded = toTradedExit(position, stop);
  expect(Number(traded.value)).toBeCloseTo(1 / 61234.5, 11);
  // The inverse is only about 0.00001633, so digits lost in it would show up here as a different
  // price.
  expect(toDisplayedExit(position, traded)).toEqual(stop);
});

test('displays the quantity of an exit in the coin after its coin-margined position has ended', () => {
  // The average price of the open position is 0 by now, so the conversion needs the amounts: 0.2 /
  // 10000 = 0.00002 BTC for a dollar, and 2500 * 0.00002 = 0.05 BTC.
  const position = order({
    symbolMode: GridFuturesMode.coin_m,
    status: 'canceled',
    side: 'SELL',
    active_position_avg_price: '0',
    // Opened at 0.00002 BTC for a dollar, which is 50000 dollars for a BTC.
    amount_short: '0.2',
    qty_short: '-10000',
  });
  const stop = { mode: 'sl', by: 'percent', value: '20', quantity: '2500' } as const;
  expect(toDisplayedExit(position, stop)).toMatchObject({ quantity: '0.05' });
});

// If only one of the two calculations counted the added margin of 100 as invested, next to the
// original 100, the position would show 20 % or 5 % instead of 10 %.
test.each([
  ['as it was opened', {}],
  ['with margin that was added later', { transfer_in: '100', quote_amount: '200', transfer_out: undefined }],
])('a position %s shows +10 % when its take-profit of 10 % closes it', (_, more) => {
  const position = order(more);
  const price = SimpleFuturesTPSLUtils.tpslProfitRateToPrice({
    order: position,
    tpslProfitRate: '0.1',
    feeRate: { taker: 0 },
  });
  expect(returnRateOf(position, getTotalProfit(position, price))?.toFixed()).toBe('0.1');
});
