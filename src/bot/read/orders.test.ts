/*
 * Checks how raw server records turn into the app's orders: single spot orders, bots of several
 * types, and input that can't be converted. Two builders supply a minimal spot order and a minimal
 * bot record, and the cases vary these and pass the result through the same converter. Most
 * expectations use `toMatchObject`, so fields that a case doesn't list aren't checked. `NaN`
 * stands for an amount that can't be known, and has to stay distinct from 0 throughout.
 */
import { expect, test } from 'vitest';
import { TradeUtils } from '@/bot/spare/TradeUtils';
import { feeIn } from '@/spot/orders/SpotOrder';

const convert = TradeUtils.convertToExchangeOrder;
/**
 * Base of the spot cases, which spread their differences over it. It has no `filled`, `cost` or
 * `fee` on purpose: adding one would change the cases about missing values. With `filled: '2'` and
 * no cost, for instance, the value comes from the price here: 2 × 100 = 200.
 */
const spot = {
  id: 7,
  type: 'limit',
  symbol: 'BTC/USDT',
  side: 'buy',
  price: '100',
  amount: '2',
  status: 'open',
};
/**
 * `data` holds the settings of the bot's type, `more` the fields beside them. As `more` is spread
 * last, it can replace defaults such as the pair or the outer `status`, which is separate from a
 * `status` inside `data`.
 */
const bot = (kind: string, data: object, more = {}) => ({
  hm_order_id: '1',
  hm_order_type: kind,
  base: 'BTC',
  quote: 'USDT',
  status: 'open',
  hm_order_data: data,
  ...more,
});

// Name, differences from the spot order, converted fields, and state. Cancelled orders with fills count as filled.
test.each([
  [
    'an open order',
    { filled: 0 },
    { avgDealPrice: 0, filled_amount: 0, fee: 0, feeCoin: 'USDT' },
    'submitted',
  ],
  [
    'a filled order with an unknown fee',
    { filled: '2', status: 'closed' },
    { avgDealPrice: 100, filled_value: 200, fee: Number.NaN },
    'filled',
  ],
  [
    'a filled order with a fee of 0',
    { filled: '2', status: 'closed', fee: { cost: 0, currency: 'BTC' } },
    // Without a fee, its coin is the quote coin.
    { fee: 0, feeCoin: 'USDT' },
    'filled',
  ],
  [
    'a market order by value',
    { type: 'market', amount: 0, filled: 2, cost: 190 },
    { filled_amount: 2, avgDealPrice: 95 },
    'submitted',
  ],
  [
    'an order with a higher filled than ordered amount',
    { filled: 4, cost: 380, status: 'closed' },
    { filled_amount: 2, avgDealPrice: 95 },
    'filled',
  ],
  [
    'a partly filled order that was cancelled',
    { filled: 1, status: 'canceled' },
    { filled_amount: 1 },
    'filled',
  ],
  ['a cancelled order without fills', { filled: 0, status: 'canceled' }, { filled_amount: 0 }, 'canceled'],
  [
    'a closed order without its filled amount',
    { status: 'closed' },
    { avgDealPrice: Number.NaN, filled_amount: Number.NaN, filled_value: Number.NaN },
    'filled',
  ],
  [
    'an order with a fee',
    { fee: { cost: '0.1', currency: 'btc' } },
    { fee: 0.1, feeCoin: 'BTC' },
    'submitted',
  ],
])('converts %s', (_, more, inner, state) => {
  // `toMatchObject` treats `NaN` as equal to `NaN`, so unknown amounts can be listed like others.
  // In the case with too high a filled amount, the average still uses the reported one, 380 ÷ 4 =
  // 95, while `filled_amount` is limited to the ordered 2.
  expect(convert({ ...spot, ...more })).toMatchObject({ id: '7', state, exchangeCustomOrder: inner });
});

test.each([
  [0.1, 'BTC', 0.1],
  [0.1, 'USDT', 0],
  // An unknown fee may have been taken from either coin.
  [Number.NaN, 'USDT', Number.NaN],
])('with a fee of %s %s, the fee in bitcoin is %s', (fee, feeCoin, taken) => {
  // `toBe` compares with `Object.is`, so the row with an unknown fee passes only if the result is
  // `NaN`, not 0.
  expect(feeIn('BTC', { fee, feeCoin })).toBe(taken);
});

test.each([
  ['nothing', undefined],
  ['a bot without data', bot('gridV4', {})],
  ['an unknown kind', bot('hologram', { status: 'running' })],
])('returns undefined for %s', (_, record) => {
  // Callers get `undefined` rather than an empty order, and must check for it before they read any
  // field.
  expect(convert(record)).toBeUndefined();
});

// An empty investment ("null") stands for 0, a missing one for an unknown amount.
test.each([
  ['gridV4', { quote_total_investment: '100', base_total_investment: null }, 100],
  // 100 + 2 × 50.
  ['gridV4', { quote_total_investment: '100', base_total_investment: '2', open_price: '50' }, 200],
  // A grid that hasn't started yet is valued at its trigger price: 2 × 60.
  [
    'gridV4',
    { quote_total_investment: '0', base_total_investment: '2', open_price: '0', condition: '60' },
    120,
  ],
  // In bitcoin: 2 + 100 / 50.
  [
    'gridV3',
    { quote_total_investment: '100', base_total_investment: '2', open_price: '50', earn_coin: 'BTC' },
    4,
  ],
  ['gridV4', { quote_total_investment: '100', open_price: '50' }, Number.NaN],
  ['gridV4', { quote_total_investment: '100', base_total_investment: '2' }, Number.NaN],
  ['gridV4', { quote_total_investment: '100', total_cost: '130' }, 130],
  // Margin that was added later isn't part of the cost.
  ['future_grid_v4', { quote_investment: '100', extra_margin: '20' }, 100],
])(
  'reads the cost of a %s, or calculates it from its investment if the server omits it: %j',
  (kind, data, cost) => {
    const order = convert(bot(kind, data));
    // If the conversion fails, `order` is undefined and the match fails, too, so a row can't pass
    // by accident.
    expect(order && TradeUtils.getInnerOrder(order)).toMatchObject({ totalCost: cost });
  },
);

test('returns manual perpetual orders unconverted', () => {
  // The type "post" identifies a manual order. With the type "limit", the order is converted.
  const order = { ...spot, type: 'post', symbol: 'BTC.PERP/USDT' };
  // `toEqual` ignores keys whose value is undefined, but any other converted field would make this
  // fail.
  expect(convert(order)).toEqual({ originOrderData: order });
  expect(convert({ ...order, type: 'limit' })).toMatchObject({ base: 'BTC.PERP', quote: 'USDT' });
});

test('converts the common fields of a bot, and the record of its type', () => {
  const data = { status: 'running', top: '120', bottom: '80', row: '20', loss_stop: '', reason_by: 'x' };
  const order = convert(bot('grid_v5', data, { note: '', close_time: 0, copy_from: '9', key_id: 0 }));
  expect(order).toMatchObject({
    id: '1',
    symbol: 'BTC/USDT',
    isRunning: true,
    innerStatus: 'running',
    copyFrom: '9',
  });
  // An empty note and a key id of 0 mean that there is none.
  expect(order).toMatchObject({ closeTimestamp: 0, msg: 'x', note: undefined, key_id: undefined });
  // `top`, `bottom` and `row` get other names in the app. The empty `loss_stop` becomes a stop of
  // 0, and both stop types are "price" although the record has none.
  const grid = {
    high: 120,
    low: 80,
    number: 20,
    stop: 0,
    loss_stop_type: 'price',
    profit_stop_type: 'price',
  };
  expect(order?.exchangeGridV5Order).toMatchObject(grid);
  // `toBe` requires the very same object, not an equal copy.
  expect(order && TradeUtils.getInnerOrder(order)).toBe(order?.exchangeGridV5Order);
});

test('reads the name of a portfolio from the older field', () => {
  const nameOf = (more: object) =>
    convert(bot('smart_rebalance', { user_order_name: 'Savings' }, more))?.customize_name;
  // Both records contain "Savings", so the second result shows that `customize_name` takes
  // precedence.
  expect([nameOf({}), nameOf({ customize_name: 'Later' })]).toEqual(['Savings', 'Later']);
});

test('converts a one-click position', () => {
  // `amount_long` is negative, as the purchase has cost 1,000.
  const position = { base: 'ETH.PERP', qty_long: '0.5', amount_long: '-1000' };
  const order = convert(bot('futures_lite', { quote_invest: '200', portfolio: [position] }));
  expect(order?.exchangeFSTOrder).toMatchObject({
    quote_invest: 200,
    portfolio: [{ qty_long: 0.5, amount_long: -1000 }],
  });
});

test('an earn product runs until its strategy is closed, even if its order is closed', () => {
  const data = { hm_order_id: '5', strategy_state: 'investIn' };
  // The outer record has the id "1" from `bot`, so the "5" must come from the inner data.
  expect(convert(bot('dual_auto', data, { status: 'closed' }))).toMatchObject({ id: '5', isRunning: true });
  expect(convert(bot('dual_auto', { ...data, strategy_state: 'closed' }))?.isRunning).toBe(false);
});

test('inverts prices, range and direction of a coin-margined grid for display', () => {
  const data = {
    ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
    trend: 'long',
    top: '0.00005',
    bottom: '0.00002',
    // 1 ÷ 76,000, rounded to the precision of the pair.
    loss_stop: '0.000013157895',
  };
  const order = convert(bot('future_grid_v4', data, { base: 'USDT.PERP', quote: 'BTC' }));
  // Inverting swaps the limits: the lower one gives the displayed high, 1 ÷ 0.00002 = 50,000. The
  // stop gives about 75,999.9985, which has to be rounded to 76,000. `trend` keeps the traded
  // direction.
  expect(order?.exchangeGridV4FuturesOrder).toMatchObject({
    mode: 'coin_margin',
    trend: 'long',
    trendForUI: 'short',
    highForUI: '50000',
    lowForUI: '20000',
    stop_for_ui: '76000',
  });
  const plain = convert(bot('future_grid_v4', { ...data, ui_extra_data: undefined }));
  // Without the mode in `ui_extra_data`, and with the ordinary pair, the same price stays as it
  // is, and is a number instead of a string.
  expect(plain?.exchangeGridV4FuturesOrder).toMatchObject({ mode: 'normal', highForUI: 0.00005 });
});

// A single coin with a trigger price is enough to make the whole bot wait. A price of "0" counts
// as none, and `condition_triggered` ends the wait although the price is still there.
test.each([
  ['gridPro', { condition: '9' }, true],
  ['gridPro', { condition: '9', condition_triggered: true }, false],
  ['smart_rebalance', { portfolio: [{ base: 'BTC' }, { base: 'ETH', condition: '9' }] }, true],
  ['futures_martingale', { portfolio: [{ base: 'BTC.PERP', condition: '9' }] }, true],
  ['futures_martingale', { portfolio: [{ base: 'BTC.PERP', condition: '0' }] }, false],
])('reads whether a %s with %j waits for a trigger price: %s', (kind, data, isWaiting) => {
  const order = convert(bot(kind, data));
  expect(order && TradeUtils.getInnerOrder(order)).toMatchObject({ isConditionAndNotTriggered: isWaiting });
});
