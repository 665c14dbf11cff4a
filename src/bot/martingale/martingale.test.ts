import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { futuresMartingaleFormValues, martingaleFormValues } from './fromOrder';
import { checkMTGFuturesCondition, checkMTGFuturesPriceScale, MTGFuturesTradeRange } from './futuresChecks';
import { getFuturesMartingaleRequest } from './futuresRequest';
import { ladderRows, previewRows } from './ladder';
import { calcMTGDiyMinInvest, calculateMartingaleMinInvest } from './minimum';
import { plannedOrders } from './plannedOrders';
import { getMartingaleRequest } from './request';
import { roundProfitText } from './roundProfit';
import { safetyOrderRows } from './safetyOrders';
import { roundSignalName } from './signals';
import type { MartingaleForm } from './spotForm';

const pair = { precision: 2, amount: 4, precisionCost: 2, limit: { cost: { min: '5' } } };

test.each([
  // 1 + 1 + 2 + 4 shares, each of five times the pair's minimum of 5.
  [3, '2', '200'],
  [3, '1', '100'],
  // The default scale is 2.
  [3, '', '200'],
  [0, '2', '25'],
])('%s safety orders with the scale "%s" require a minimum of %s', (orders, scale, minimum) => {
  // The last argument is the price of the coin.
  expect(calculateMartingaleMinInvest(pair, orders, scale, 10)).toBe(minimum);
});

test('custom shares require 1.2 times the minimum', () => {
  // 3 shares of 5, times 1.2.
  expect(calcMTGDiyMinInvest(pair, [{ shares: 1 }, { shares: '2' }], 10)).toBe('18');
  expect(calcMTGDiyMinInvest(pair, undefined, 10)).toBe('');
});

test.each([
  ['percentage', '-1', 'small'],
  ['percentage', '0.1', 'normal'],
  ['percentage', '51', 'large'],
  ['percentage', '', 'normal'],
  ['fixed_num', '0.001', 'small'],
  ['fixed_num', '0.01', 'normal'],
] as const)('checks a price step of type %s and value "%s": %s', (kind, step, state) => {
  // The last argument is the number of price decimals.
  expect(checkMTGFuturesPriceScale(kind, step, 2).state).toBe(state);
});

test.each([
  ['', 'normal'],
  // Too close to the current price of 100.
  ['100.1', 'notEnough'],
  ['0', 'small'],
  // The highest price that can be entered is beyond the range of the bot.
  ['10000000', 'notInRange'],
  ['10000001', 'large'],
  ['79', 'notInRange'],
  ['80', 'normal'],
])('checks a trigger price of "%s": %s', (trigger, state) => {
  expect(checkMTGFuturesCondition(trigger, { currentPrice: 100, top: 200, bottom: 80 }).state).toBe(state);
});

test('returns the default price range of a futures martingale', () => {
  const range = { currentPrice: 30_000, precision: 2 };
  // Longs open up to twice the current price, shorts down to half of it.
  expect(MTGFuturesTradeRange({ ...range, trend: 'long' })).toEqual({ bottom: '0.01', top: '60000' });
  expect(MTGFuturesTradeRange({ ...range, trend: 'short' })).toMatchObject({ bottom: '15000' });
  // Without a current price, there are no defaults.
  expect(MTGFuturesTradeRange({ precision: 2, top: '5', trend: 'long' })).toEqual({ top: '5' });
});

const form: MartingaleForm = {
  subType: 'normal',
  coins: [pairForTests('BTC/USDT')],
  priceScale: '1.5',
  safetyOrders: '3',
  takeProfit: '1',
  invest: '200',
  minInvest: '200',
  available: 200,
};
test.each<[Partial<MartingaleForm>, string]>([
  [{ coins: [] }, 'martingale_choose_coin'],
  [{ priceScale: '0.09' }, 'martingale_step_small'],
  // This type waits until the price reverses, and requires larger steps.
  [{ priceScale: '0.1', subType: 'smart_trade' }, 'martingale_step_small'],
  [{ priceScale: '50.1' }, 'martingale_step_large'],
  [{ safetyOrders: '1.5' }, 'martingale_safety_orders_range'],
  [{ volumeScale: '0' }, 'martingale_volume_scale'],
  [{ takeProfit: '' }, 'martingale_take_profit_missing'],
  // Both trades of a round cost slightly more than 0.1 % together.
  [{ takeProfit: '0.1', feeRate: 0.0005 }, 'bot_profit_below_fees'],
  // The take-profit of each order in a table is checked, too.
  [
    { table: [{ price_scale: '0', shares: '1', tp: '0.01' }], takeProfit: '1', feeRate: 0.0005 },
    'bot_profit_below_fees',
  ],
  [{ feeRate: '' }, 'grid_error_no_fee'],
  [{ takeProfitTrailing: '0.05' }, 'martingale_trailing_small'],
  [{ table: [{ price_scale: '0', shares: '0' }] }, 'martingale_table_shares'],
  [{ stopScalingPrice: '5', stopScalingPriceBottom: '5' }, 'trade_bottom_need_lower_than_high'],
  [{ stopLoss: '0.05', feeRate: 0.0005 }, 'sr_stop_loss_within_fees'],
  [{ unrealizedStopLoss: '100' }, 'sr_stop_loss_all'],
  [{ invest: '199.99' }, 'trade_error_low_cost'],
  [{ invest: '200.01' }, 'trade_error_balance_not_enough'],
])('a martingale with %j is rejected: %s', (change, message) => {
  expect(() => getMartingaleRequest({ ...form, ...change })).toThrow(expect.objectContaining({ message }));
});

test('sends percentages as fractions, and omits values that are not set', () => {
  const table = [
    { price_scale: '0', shares: '1', tp: '1' },
    { price_scale: '2.5', shares: '2', tp: '0.5' },
  ];
  const request = getMartingaleRequest({ ...form, table, unrealizedStopLoss: '20', condition: '' });
  expect(request).toMatchObject({ total_invest: '200', unrealized_stop_loss_percentage: '-0.2' });
  expect(request.stop_loss_percentage).toBeUndefined();
  const [coin] = request.coins;
  // For a table, this includes the first order.
  expect(coin?.safety_orders).toBe(2);
  expect(coin?.condition).toBeUndefined();
  expect(coin?.price_scale_param).toEqual({
    data: [
      { price_scale: '0', shares: '1', tp: '0.01' },
      { price_scale: '0.025', shares: '2', tp: '0.005' },
    ],
  });
});

test('a copy contains all settings of the original', () => {
  const steps = { ...form, priceScaleType: 'fixed_num', priceScale: '250', volumeScale: '1.5' } as const;
  const table = [
    // The first order has no take-profit of its own.
    { price_scale: '0', shares: '1', tp: '0' },
    { price_scale: '1.5', shares: '2', tp: '0.7' },
  ];
  const rest = {
    takeProfit: '0.7',
    takeProfitTrailing: '0.2',
    priceScaleTrailing: '0.3',
    condition: '60000',
    stopScalingPrice: '70000',
    stopScalingPriceBottom: '50000.5',
    signal: { signal_type: 'time_lapse', signal_param: { time: '60' } },
    maxActiveCoins: '1',
    maxActiveSafetyOrders: '2',
  };
  // Orders follow either a rule or a table, and only one kind of stop-loss can be set.
  for (const own of [
    { ...steps, ...rest, stopLoss: '7' },
    { ...form, ...rest, table, unrealizedStopLoss: '0.7' },
  ]) {
    const request = getMartingaleRequest(own);
    // The pair and the amounts belong to the new form, all other values are copied from the request.
    const { coins, invest, subType, minInvest, available } = own;
    const copy = { coins, invest, subType, minInvest, available, ...martingaleFormValues(request) };
    expect(getMartingaleRequest(copy)).toEqual(request);
  }
});

test('copies the stop-loss of a martingale, unless it has secured a profit', () => {
  const stopOf = (share: string) => martingaleFormValues({ stop_loss_percentage: share }).stopLoss;
  const futuresStopOf = (loss_stop: string) =>
    futuresMartingaleFormValues({ loss_stop, loss_stop_type: 'profit_ratio' }).lossStop;
  expect([stopOf('-0.2'), futuresStopOf('-0.2')]).toEqual(['20', '20']);
  expect([stopOf('0.05'), futuresStopOf('0.05')]).toEqual(['', '']);
  expect(martingaleFormValues({ unrealized_stop_loss_percentage: '0.2' }).unrealizedStopLoss).toBe('20');
});

test('a copied futures martingale contains all settings, and is checked like a new one', () => {
  const symbol = pairForTests('BTC.PERP/USDT');
  const money = { symbol, currentPrice: 60_000, invest: '300', minInvest: '100', available: 300 };
  const request = getFuturesMartingaleRequest({
    ...money,
    trend: 'short',
    leverage: 4,
    priceScaleType: 'percentage',
    priceScale: '1.1',
    safetyOrders: '4',
    volumeScale: '1.5',
    takeProfit: '0.9',
    condition: '61000',
    stopScalingPrice: '90000',
    signal: { signal_type: 'manual', signal_param: {} },
    profitStop: '20',
    lossStop: '10.5',
  });
  expect(request).toMatchObject({ trend: 'short', leverage: '4', loss_stop: '-0.105' });
  // A take-profit of 0.01% doesn't cover the fees.
  const lossy = { ...money, ...futuresMartingaleFormValues(request), takeProfit: '0.01', feeRate: 0.0002 };
  expect(() => getFuturesMartingaleRequest(lossy)).toThrow(
    expect.objectContaining({ message: 'bot_profit_below_fees' }),
  );
  const copiedForm = { ...money, ...futuresMartingaleFormValues(request) };
  expect(getFuturesMartingaleRequest(copiedForm)).toEqual(request);
  expect(() => getFuturesMartingaleRequest({ ...copiedForm, volumeScale: '0' })).toThrow(
    expect.objectContaining({ message: 'martingale_volume_scale' }),
  );
  // A signal without its duration has to be completed by the user.
  const waiting = { ...copiedForm, signal: { signal_type: 'time_lapse', signal_param: {} } };
  expect(() => getFuturesMartingaleRequest(waiting)).toThrow(
    expect.objectContaining({ message: 'martingale_signal_no_time' }),
  );
  expect(roundSignalName(waiting.signal)).toBe('martingale_signal_wait');
  // 0 means "not set": a server could treat it as a target that is reached immediately.
  expect(getFuturesMartingaleRequest({ ...copiedForm, profitStop: '0' })).not.toHaveProperty('profit_stop');
});

test.each([
  ['manual', 'manual'],
  ['time_lapse', 'time_lapse'],
  ['next_round', 'immediately'],
  ['null', 'immediately'],
])('for futures, reads the signal "%s" as %s', (signal_type, read) => {
  expect(futuresMartingaleFormValues({ signal_type }).signal.signal_type).toBe(read);
});

test.each([
  [{}, '1%'],
  [{ price_scale_param: '0.02' }, '1%'],
  [{ price_scale_param: { data: [{ tp: '0' }, { tp: '0.03' }] } }, '1% – 3%'],
  [{ price_scale_param: { data: [{ tp: '0.03' }, { tp: '0.03' }] } }, '3%'],
])('shows the take-profit of the orders in %j as %s', (steps, text) => {
  expect(roundProfitText({ take_profit_ratio: '0.01', ...steps })).toBe(text);
});

test('calculates the planned orders of a round', () => {
  const steps = { priceScale: '10', safetyOrders: '2', volumeScale: '2', invest: '400' };
  const rows = previewRows(plannedOrders(steps, 100), 'long');
  expect(rows).toMatchObject([
    { price: 100, filled_value: 100, avgDealPrice: 100 },
    { price: 90, filled_value: 100 },
    { price: 81, filled_value: 200 },
  ]);
  // Orders with a negative price are omitted.
  expect(plannedOrders({ ...steps, priceScaleType: 'fixed_num', priceScale: '60' }, 100)).toHaveLength(2);
  // The bot buys only within its price range, and waits until the price enters it.
  const range = { stopScalingPrice: '95', stopScalingPriceBottom: '80' };
  expect(plannedOrders({ ...steps, ...range }, 100).map(({ open_price }) => open_price)).toEqual([
    '95',
    '85.5',
  ]);
  // Adds rows for the current price and the liquidation price.
  const around = { from: 'detail', currentPrice: 95, estimateLiquidationPrice: '80' } as const;
  expect(ladderRows(rows, around).map(({ price }) => price)).toEqual([100, 95, 90, 81, 80]);
});

// The risk is high if the first order invests 1/100 or more immediately. With 7 safety orders and the scale 2, it invests 1/128
// (1 + 1 + 2 + … + 64 = 128), which is medium.
test.each([
  ['2', ['1/2', '1/4', '1/8'], 'medium'],
  // The default scale.
  ['', ['1/2', '1/4', '1/8'], 'medium'],
  ['1.5', ['1/2', '1/3.5', '1/5.7'], 'high'],
  ['1', ['1/2', '1/3', '1/4'], 'high'],
])(
  'with the scale %s, the first order is %j of the investment, and 7 safety orders have a %s risk',
  (scale, parts, riskOfLast) => {
    // One row for each number of safety orders, up to 7.
    const rows = safetyOrderRows(scale, 7);
    expect(rows.slice(0, 3).map(({ initialBuy }) => initialBuy)).toEqual(parts);
    expect(rows.at(-1)?.riskLevel).toBe(riskOfLast);
  },
);
