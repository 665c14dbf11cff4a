import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as questions from '@/component/alert/showQuestion';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { toDisplayedExit, toTradedExit } from '@/futures/exits/displayedExits';
import { noExits } from '@/futures/exits/exit';
import { exitProblemOf } from '@/futures/exits/exitProblems';
import { exitProfitOf } from '@/futures/exits/exitValues';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import { setPartExit } from '@/futures/exits/setOneClickExits';
import { SimpleFuturesTPSLUtils } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { checkLimitPriceImpact } from '@/futures/open/manual/verifyFuturesOrder';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { investErrorInfo } from '@/futures/open/oneClick/investErrorInfo';
import { calcForcedLossRatio } from '@/futures/spare/forcedLoss';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import * as tickers from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import { parseDisplayQtyToReal, parseQtyToDisplay } from './coinMarginedDisplay';
import {
  getClosePositionAVGPrice,
  getTotalProfit,
  payoutAtBalance,
  profitAfterLeaderShare,
  profitsByCoin,
  returnRateOf,
} from './figures';
import { estimateFillTime } from './fillTime';
import * as oneClickRequests from './OneClickAPI';
import { OneClickAPI } from './OneClickAPI';
import { type OneClickOrder, transferOrderAPIToUI, transferWSSOrderAPIToUI } from './OneClickOrder';
import { mergeOrderDataToList, type OrderListKind } from './orderLists';

/** By default, a long position of 1 coin, opened at 500 with a margin of 100. */
const order = (more: Partial<OneClickOrder> = {}): OneClickOrder => ({
  hm_order_id: '1',
  status: 'open',
  create_time: 1,
  base: 'BTC.PERP',
  quote: 'USDT',
  side: 'BUY',
  sideForUI: 'BUY',
  symbolMode: 'normal',
  symbolForUI: { base: 'BTC.PERP', quote: 'USDT', precision: 2 },
  leverage: '5',
  quote_invest: '100',
  quote_amount: '100',
  transfer_in: '0',
  transfer_out: '0',
  qty_long: '1',
  qty_short: '0',
  active_position_avg_price: '500',
  ...more,
});
const btc = pairForTests('BTC.PERP/USDT');
const noPosition = { qty_long: '0', qty_short: '0', active_position_avg_price: undefined };

test('a position that was liquidated after a part was closed has no closing price', () => {
  const closedPart = order({ status: 'closed', qty_short: '-0.5', amount_short: '300' });
  expect(getClosePositionAVGPrice(closedPart)).toBe('600');
  expect(getClosePositionAVGPrice({ ...closedPart, reason_by: 'TAKEOVER' })).toBeUndefined();
});

// 5 coins are offered within 0.5 % of the best price, and again each second. Times are rounded up.
test.each([
  ['BUY', '0.005', 240, '48s'],
  ['BUY', '0.005', 1000, '4min'],
  ['BUY', '0.005', 40_000, '3h'],
  // A slippage of 0 means no limit: the order is filled at once.
  ['BUY', '0', 1000, undefined],
  // The book has no bids.
  ['SELL', '0.005', 1000, undefined],
])('a %s order with slippage %s and %s coins left takes %s', (side, slippage, left, time) => {
  const asks = [
    { price: 100, quantity: 2 },
    { price: 100.4, quantity: 3 },
    { price: 101, quantity: 5 },
  ].map((level) => ({ ...level, volume: level.quantity }));
  expect(estimateFillTime({ isBuying: side === 'BUY', slippage, left }, { asks, bids: [] })).toBe(time);
});

// From 500 to 550, one coin gains 50. The closing fee is 0.05 % of 550.
test.each([
  ['an open position', order(), '49.725', '550'],
  ['a pending order', order({ ...noPosition, is_waiting_limit: true, price: '500' }), '49.725', '550'],
  [
    'an ended position with a profit of 50',
    order({
      status: 'closed',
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
  const feeRate = { taker: '0.0005' };
  expect(SimpleFuturesTPSLUtils.tpslProfitToPrice({ order: position, tpslProfit, feeRate }).toFixed(2)).toBe(
    Number(price).toFixed(2),
  );
});

// The price rises by 10 %. Both fees of 0.05 % are deducted, and the result is multiplied by the leverage of 10.
test.each([
  ['BUY', undefined, '0.99'],
  ['SELL', undefined, '-1.01'],
  // In the coin itself, the same profit is worth less.
  ['BUY', GridFuturesMode.coin_m, '0.899090909090909'],
] as const)('%s %s: the return of a new position from 100 to 110 is %s', (side, mode, rate) => {
  const openingTerms = { side, triggerPrice: 100, leverage: 10 };
  const result = SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({
    ...openingTerms,
    price: 110,
    feeRate: 0.0005,
    mode,
  });
  expect(result.toNumber()).toBeCloseTo(Number(rate), 10);
});

test('converts a return back to its price', () => {
  const openingTerms = { side: 'BUY', triggerPrice: 100, leverage: 10 } as const;
  const price = SimpleFuturesTPSLUtils.tpslProfitRateToPrice2({
    ...openingTerms,
    rate: '0.99',
    feeRate: 0.0005,
  });
  expect(price.toNumber()).toBeCloseTo(110, 10);
});

/** Changes the position of `order()` into a short one. */
const short = { side: 'SELL', sideForUI: 'SELL', qty_long: '0', qty_short: '-1' } as const;

type Stop = [price: string, problem?: string];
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

test('the return at which a new position is liquidated accounts for the maintenance margin', () => {
  const ratio = calcForcedLossRatio({
    investInfo: { invest: '100' },
    leverage: 10,
    curLeverageRow: { leverage: 100, maxNotional: '1000000', maintRate: '0.005', deduction: '0' },
  });
  // The maintenance margin is 0.5 % of the position of 1000, so 95 of the margin can be lost: 0.95 ÷ 1.005, rounded down.
  expect(ratio.toFixed(4)).toBe('-0.9452');
});

test('a push with empty exits removes them, a push without the field keeps them', () => {
  const known = order({ exits: [noExits[0], { mode: 'sl', by: 'price', value: '400' }] });
  const commonFields = { hm_order_id: '1', status: 'open', base: 'BTC.PERP', quote: 'USDT' };
  const after = (message: object) =>
    mergeOrderDataToList({
      oldList: [known],
      order: transferOrderAPIToUI({ ...commonFields, ...message }),
    })[0]?.exits;
  expect(after({})).toEqual(known.exits);
  expect(after({ tp_sl_params: '' })).toEqual(noExits);
  expect(after({ tp_sl_params: null })).toEqual(noExits);
});

test('applies a side that arrives with a later push', () => {
  const last = order({ isSideUnknown: true });
  const now = transferWSSOrderAPIToUI({ hm_order_data: { portfolio: [{ side: 'SELL' }] } }, last);
  expect(mergeOrderDataToList({ oldList: [last], order: now })).toMatchObject([
    { side: 'SELL', isSideUnknown: false },
  ]);
});

test.each([
  ['adds a new order at the top', 'running', { hm_order_id: '9', create_time: 9 }, '9 3 2'],
  ['ignores an older order that is not in the list', 'running', { hm_order_id: '9', create_time: 1 }, '3 2'],
  ['removes an ended order', 'running', { hm_order_id: '3', status: 'closed' }, '2'],
  [
    'does not list a pending order as a position',
    'running',
    { hm_order_id: '9', create_time: 9, is_waiting_limit: true },
    '3 2',
  ],
  // Orders are filled by default. `waiting_trigger` is the list of pending orders.
  ['removes a filled order from the pending ones', 'waiting_trigger', { hm_order_id: '2' }, '3'],
] as const)('%s', (_name, subStatus: OrderListKind, change, ids) => {
  const oldList = [order({ hm_order_id: '3', create_time: 3 }), order({ hm_order_id: '2', create_time: 2 })];
  const list = mergeOrderDataToList({ oldList, order: order(change), subStatus });
  expect(list.map(({ hm_order_id }) => hm_order_id).join(' ')).toBe(ids);
});

test.each([
  [{ invest: '100' }, '100', '10', '1000', undefined],
  // `reverseMargin` is a reserve that the balance must cover as well.
  [{ invest: '100', reverseMargin: '1' }, '100', '10', '1000', 'SF_BALANCE_NOT_ENOUGH'],
  // The codes name the broken rule: the investment must be greater than the minimum.
  [{ invest: '5' }, '100', '10', '1000', 'SF_INVEST_GREATER_THAN'],
  // The balance doesn't cover the minimum.
  [{ invest: '5' }, '9', '10', '1000', 'SF_BALANCE_NOT_ENOUGH'],
  [{ invest: '1001' }, '5000', '10', '1000', 'SF_INVEST_LESS_THAN'],
])(
  'an investment of %o with a balance of %s and limits of %s and %s: %s',
  (investInfo, available, investMin, investMax, code) => {
    const { isValid, error } = investErrorInfo({
      investInfo,
      available,
      investMin,
      investMax,
      quote: 'USDT',
    });
    expect([isValid, error?.code]).toEqual([code === undefined, code]);
  },
);

// The user can only change the leverage, as a bonus is invested as a whole.
test.each([
  ['small', { investMin: '10' }, 'TRADE_CHANGED_LEVERAGED_LOW_MARGIN'],
  ['large', { investMax: '4' }, 'TRADE_NOTIONAL_EXCEED_COST'],
])('a bonus can be too %s for the leverage', (_, limits, code) => {
  const bonus = { investInfo: { invest: '5' }, available: '5', quote: 'USDT', isBonus: true };
  expect(investErrorInfo({ ...bonus, ...limits }).error?.code).toBe(code);
});

test('rounds a minimum with many decimals up to a valid amount in the message', () => {
  const investMin = '0.00002345678901234';
  const { error } = investErrorInfo({
    investInfo: { invest: '0.00001' },
    available: '1',
    investMin,
    quote: 'BTC',
  });
  // Amounts in BTC have 6 decimals.
  expect(error?.data).toEqual({ min: '0.000024', quote: 'BTC' });
});

test('limits the loss of an ended position to the investment, and rejects a limit price far from the market', () => {
  // Without the limit, the loss would be 120. The price of 1 makes no difference.
  expect(getTotalProfit(order({ status: 'closed', quote_amount: '-20' }), 1).toNumber()).toBe(-100);
  const symbol = pairForTests('BTC.PERP/USDT', { originData: { max_impact_limit: '0.1' } });
  const check = (price: string, markPrice: string) => () =>
    checkLimitPriceImpact({ symbol, orderType: 'LIMIT', side: 'BUY', price, markPrice });
  // The highest price is 100 ÷ (1 - 0.1).
  expect(check('111.11', '100')).not.toThrow();
  // A mark price of 0 is unknown.
  expect(check('111.12', '0')).not.toThrow();
  expect(check('111.12', '100')).toThrow(expect.objectContaining({ code: 'TRADE_LIMIT_PRICE_HIGH' }));
  // Coin-margined pairs are displayed inverted: the user has entered a price that is too low.
  const inverted = { ...symbol, options: { futuresMode: GridFuturesMode.coin_m } };
  expect(() =>
    checkLimitPriceImpact({
      symbol: inverted,
      orderType: 'LIMIT',
      side: 'BUY',
      price: '112',
      markPrice: '100',
    }),
  ).toThrow(expect.objectContaining({ code: 'TRADE_LIMIT_PRICE_LOW' }));
});

// The price falls by 10. `position_qty` has no sign, so the side decides whether that is a profit.
test.each([
  ['BUY', false, -10],
  ['SELL', false, 10],
  ['BUY', true, Number.NaN],
] as const)(
  'without separate quantities, a %s position (unknown: %s) earns %d',
  (side, isSideUnknown, profit) => {
    const quantities = { qty_long: undefined, qty_short: undefined, position_qty: '1' };
    const position = order({ ...quantities, side, isSideUnknown });
    expect(getTotalProfit(position, 490).toNumber()).toBe(profit);
  },
);

test('displays coin-margined values inverted, and converts them back', () => {
  const mode = GridFuturesMode.coin_m;
  expect(
    parseLiquidationDisplayForMode({
      mode,
      liquidationDown: '0.00002',
      liquidationUp: '0.00004',
      precision: 1,
    }),
  ).toEqual({ up: '50000', down: '25000' });
  // Rounded towards each other, so that the displayed range is safe.
  expect(
    parseLiquidationDisplayForMode({
      mode: 'normal',
      liquidationDown: '100.001',
      liquidationUp: '123.456789',
      precision: 2,
    }),
  ).toEqual({ up: '123.45', down: '100.01' });
  // Quantities are multiplied by the traded price. It is unrealistically high here, which keeps the numbers simple.
  expect(parseQtyToDisplay({ qty: '-2', avgPrice: 30_000, mode, precision: 0 })).toBe('60000');
  expect(parseQtyToDisplay({ qty: '2', avgPrice: '0.0', mode })).toBe('0');
  expect(parseDisplayQtyToReal({ qtyUi: '60000', avgPrice: 30_000, mode, precision: 0 })).toBe('2');
});

test('does not mistake an equal partial exit for the one whose change got no response', async () => {
  const part = { mode: 'simple_rate', amount: '0.5' };
  const parts = [
    { ...part, id: 'one', value: '-0.2' },
    { ...part, id: 'other', value: '-0.1' },
  ];
  const commonFields = { hm_order_id: '1', status: 'open', base: 'BTC.PERP', quote: 'USDT' };
  const position = transferOrderAPIToUI({ ...commonFields, tp_sl_params_v3: { loss_conf_list: parts } });
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(position));
  vi.spyOn(OneClickAPI, 'editPartExit').mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  // Would change `other` to the value that `one` already has.
  const requestedExit = { mode: 'sl', by: 'percent', value: '20', quantity: '0.5', id: 'other' } as const;
  const pendingOutcome = setPartExit(position, requestedExit, () => {});
  // Includes all searches for the result of the failed request. The last one starts after 8.5 seconds.
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  vi.restoreAllMocks();
});

test('does not mistake an earlier partial close for one that never arrived', async () => {
  // The displayed position still has a quantity of 1.
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order({ qty_long: '0.8' })));
  const reduce = vi.spyOn(OneClickAPI, 'reduce').mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  const pendingOutcome = closeOneClickPart(order(), '0.5', () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(reduce).toHaveBeenCalledOnce();
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  vi.restoreAllMocks();
});

test('asks before adding money again after a lost response and a restart', async () => {
  // The position before the first request. After that request, the app can't check whether it has succeeded.
  const read = vi
    .spyOn(OneClickAPI, 'getOrder')
    .mockImplementation(() => (add.mock.calls.length ? throwError(() => new Error('offline')) : of(order())));
  vi.spyOn(oneClickRequests, 'precheckAddPosition').mockReturnValue(of({}));
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(of(500));
  const add = vi
    .spyOn(oneClickRequests, 'addPosition')
    .mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  const first = addToOneClickPosition(order(), '70', () => {}, { slippage: '0.01' });
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(await first).toMatchObject({ status: 'unknown' });
  // Simulates a restart: only stored data is left.
  notifyUserChange();
  // The server has accepted the first request: the investment has grown by 70.
  read.mockReturnValue(of(order({ quote_invest: '170' })));
  const asked = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  const again = await addToOneClickPosition(order({ quote_invest: '170' }), '70', () => {}, {
    slippage: '0.01',
  });
  expect(again).toMatchObject({ status: 'stopped' });
  expect(asked).toHaveBeenCalledOnce();
  expect(add).toHaveBeenCalledOnce();
  vi.restoreAllMocks();
});

test('sends the exit price of a coin-margined position inverted, and displays it as entered', () => {
  const position = order({ symbolMode: GridFuturesMode.coin_m, base: 'USDT.PERP', quote: 'BTC' });
  const stop = { mode: 'sl', by: 'price', value: '61234.5' } as const;
  const traded = toTradedExit(position, stop);
  expect(Number(traded.value)).toBeCloseTo(1 / 61234.5, 11);
  expect(toDisplayedExit(position, traded)).toEqual(stop);
});

test('displays the quantity of an exit in the coin after its coin-margined position has ended', () => {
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

test('sums profits per coin, and returns undefined if a price is missing', () => {
  const orders = [
    // At a price of 510, the long position has a profit of 10, the short one a loss of 10.
    order(),
    order({ ...short }),
    // The demo currency, which is added up separately.
    order({ quote: 'VAVERU' }),
    // A loss of the bonus doesn't affect the user.
    order({ is_bonus: true, active_position_avg_price: '530' }),
    order({ quote: 'BTC' }),
    // Has no price, so the sum in BTC is unknown.
    order({ base: 'ETH.PERP', quote: 'BTC' }),
  ];
  const profits = profitsByCoin(orders, ({ base }) => (base === 'ETH.PERP' ? undefined : 510));
  expect(profits.map(({ coin, profit }) => [coin, profit?.toFixed()])).toEqual([
    ['USDT', '0'],
    ['VAVERU', '10'],
    ['BTC', undefined],
  ]);
});

const copied = { copy_type: 'copy_trade', share_ratio: '0.1' };
const paidByBonus = { is_bonus: true };
// All positions have an investment of 100, which belongs to the exchange if it is a bonus.
test.each([
  ['with own money', {}, 20, 20, 120],
  ['with own money', {}, -20, -20, 80],
  ['that copies', copied, 20, 18, 118],
  ['that copies', copied, -20, -20, 80],
  // The share paid for an earlier profit isn't refunded.
  ['that copies, after a gain', { ...copied, given_share_profit: '3' }, 20, 17, 117],
  ['of a bonus', paidByBonus, 20, 20, 20],
  ['of a bonus', paidByBonus, -20, 0, 0],
  ['of a bonus, with margin of its own', { ...paidByBonus, transfer_in: '15' }, -10, -10, 5],
  ['of a bonus, with margin of its own', { ...paidByBonus, transfer_in: '15' }, -40, -15, 0],
])(
  'a position %s (%o) that ends with %d: the user keeps %d and receives %d',
  (_, more, profit, userProfit, payout) => {
    const position = order(more);
    expect(profitAfterLeaderShare(position, new SafeDecimal(profit)).toNumber()).toBe(userProfit);
    const amount = 100 + Number(position.transfer_in) + profit;
    expect(payoutAtBalance(position, amount).toNumber()).toBe(payout);
    expect(
      getTotalProfit(order({ ...more, status: 'closed', quote_amount: String(amount) }), 0).toNumber(),
    ).toBe(userProfit);
  },
);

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
