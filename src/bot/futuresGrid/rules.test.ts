import { beforeEach, describe, expect, test } from 'vitest';
import { closingSheetOf } from '@/bot/change/close/closingSheet';
import { stopLossWarning } from '@/bot/change/money/hedgeStopWarning';
import { checkMarginAmount, stopLossRow } from '@/bot/change/money/marginForm';
import { pauseResumeCheckAPI } from '@/bot/change/pause/pauseFuturesGrid';
import { clearedStop } from '@/bot/change/stops/futuresGridStops';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { parseInputPriceToReal } from '@/market/coinMargined/inputPrice';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { GFOrderField } from './fieldTexts';
import { num, botOf, gridOf } from './gridsForTests';
import { liquidationTip } from './hedge/hedgeWarnings';
import { chartPoints } from './records/historyChart';
import { stopEntry } from './stopEntry';
import { filterAIOptions } from './suggestions';
import { checkTradeInfoRequestFunc } from './tradeInfo';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('converts coin-margined prices in both directions with the right precision', () => {
  // 1 ÷ 50,010.
  expect(parseInputPriceToReal('50010', 16, 'coin_margin')).toBe('0.0000199960007998');
  expect(parseInputPriceToReal('0', 2)).toBeUndefined();
  const ends = { liquidationUp: '0.00004', liquidationDown: '0.00002', precision: 0 };
  expect(parseLiquidationDisplayForMode({ ...ends, mode: 'coin_margin' })).toEqual({
    up: '50000',
    down: '25000',
  });
  // The upper and the lower price change places. 0 means that the grid can't be liquidated in that direction.
  expect(parseLiquidationDisplayForMode({ mode: 'coin_margin', liquidationDown: 0 })).toEqual({
    up: '0',
    down: '',
  });
});

// Deposit or withdrawal, amount, whether it is valid, and the id of the error text.
test.each([
  [true, '', false, ''],
  [true, '-5', false, 'please_input_dw_margin'],
  [true, '0.5', false, 'grid_futures_min_deposite_error'],
  [true, '11', false, 'grid_margin_deposit_not_enough'],
  [false, '11', false, 'grid_margin_withdrawn_not_enough'],
  [false, '10.129', true, ''],
])('validates a margin change (deposit: %s) of %s', (isDeposit, amount, result, errorMessage) =>
  expect(
    checkMarginAmount({ isDeposit, amount, avail: '10.129', unit: 'USDT', precision: 2, minAmount: 1 }),
  ).toEqual({ result, errorMessage }),
);

test('shows the stop-loss when margin is withdrawn', () => {
  const upper = gridOf({ loss_stop_type: 'price_limit', loss_stop_limit_high_price: 5 });
  // The second argument is true for deposits.
  expect(stopLossRow(upper, false)).toEqual({ showStopLoss: true, stopLossHeight: 18 });
  expect(stopLossRow(upper, true).showStopLoss).toBe(false);
  // 36 pixels for the lower price, and 18 for the upper one.
  expect(stopLossRow(gridOf({ loss_stop: 5, loss_stop_high: 9 }), false).stopLossHeight).toBe(54);
});

test('sends stops as prices of the traded pair, but trade counts and profits unchanged', () => {
  const coinMarginedGrid = {
    base: 'USDT.PERP',
    quote: 'BTC',
    mode: 'coin_margin',
    trend: 'no_trend',
  } as const;
  const price = {
    stop_type: 'price_limit',
    price: '25000',
    stopLossHigh: '50000',
    limitPrice: '20000',
  } as const;
  expect(stopEntry('stop-loss', price, coinMarginedGrid)).toEqual({
    type: 'stop-loss',
    stop_type: 'price_limit',
    value: '0.00004',
    stop_high_price: '0.00002',
    limit_price: '0.00005',
    // Removes the previous one.
    limit_high_price: null,
    stop_delay: 0,
  });
  expect(stopEntry('stop-profit', { stop_type: 'price', price: '30' }, coinMarginedGrid).value).toBe('30');
  expect(stopEntry('stop-loss', { stop_type: 'profit_ratio', price: '-0.125' }, coinMarginedGrid).value).toBe(
    '-0.125',
  );
  // An omitted stop would stay unchanged.
  const removed = { value: '', stop_high_price: '' };
  expect(stopEntry('stop-loss', { stop_type: 'price', price: '' }, coinMarginedGrid)).toMatchObject(removed);
  // Only neutral grids ("no_trend") have stop-losses on both sides of their range.
  expect(clearedStop(botOf({ trend: 'no_trend' }), 'stop-loss')).toMatchObject(removed);
  expect(clearedStop(botOf({}), 'stop-loss')).not.toHaveProperty('stop_high_price');
});

describe('a hedge', () => {
  const side = { top: 200, bottom: 100, row: 5, status: 'running', loss_stop: 90, loss_stop_type: 'price' };
  const hedgeOf = (long?: Data, short?: Data) => {
    const data = { hm_order_id: '1', hm_order_type: 'future_hedge_grid', base: 'BTC.PERP', quote: 'USDT' };
    const bot = convertToExchangeOrder({ ...data, status: 'open', hm_order_data: { long, short } });
    if (!bot?.exchangeGridV4FuturesHedgeGridOrder) throw new Error('This is no hedge');
    return bot.exchangeGridV4FuturesHedgeGridOrder;
  };
  test('warns if a stop-loss would be too late', () => {
    const hedge = hedgeOf(side, { ...side, loss_stop: 210 });
    const warn = (long: string, short: string) =>
      stopLossWarning(hedge, {
        check_result: true,
        long_estimate_liquidation_price_after: long,
        short_estimate_liquidation_price_after: short,
      });
    expect(warn('90', '0')).toMatchObject({ showLongStopLoss: true, showShortStopLoss: false });
    expect(warn('80', '0').txt).toBe('');
    expect(warn('95', '205').txt).toBe('hedge_grid_profit_transfer_sl_warn');
  });
  test('warns of a liquidation inside the range of the running grids', () => {
    const hedge = hedgeOf(side, { ...side, top: 300, status: 'canceled' });
    // Liquidation prices above and below the current price.
    expect(liquidationTip(hedge, 200, 100)).toBe('');
    expect(liquidationTip(hedge, 199, 101)).toBe('hedge_grid_liquid_tips_in');
    expect(liquidationTip(hedge, 250, 101)).toBe('hedge_grid_liquid_tips_down');
    expect(liquidationTip(hedgeOf(), 150, 120)).toBe('');
  });
});

// The texts aren't loaded, so their ids are shown. The take-profit of a neutral grid is a number of trades.
test('formats stops and triggers for a card', () => {
  const bot = botOf({
    trend: 'no_trend',
    profit_stop: 30,
    loss_stop: 90,
    loss_stop_high: 210,
    invest_in_triggers: [{ condition: '95' }],
    trigger_pause_price_down: 80,
  });
  const context = { exchangeOrder: bot, $num: num };
  expect(GFOrderField.getTPOrSLDisplayInfo(context)).toEqual({
    takeProfit: '30 trade_wallet_hot_card_txs',
    stopLoss: '210 (grid_futures_sl_stop_up)\n90 (grid_futures_sl_stop_down)',
  });
  expect(GFOrderField.getTriggeredAddOrReduceDisplayInfo(context)).toMatchObject({
    waitingForOutTrigger: false,
    value: '95',
  });
  // A paused grid can't be reduced.
  const reducing = { trend: 'long', invest_out_triggers: [{ condition: '95' }] };
  const pricesOf = (data: Data) =>
    GFOrderField.getTriggeredAddOrReduceDisplayInfo({ exchangeOrder: botOf(data), $num: num }).value;
  expect([pricesOf(reducing), pricesOf({ ...reducing, status: 'paused' })]).toEqual(['95', '--']);
  expect(GFOrderField.getTriggeredPausedDisplayInfo(context).value).toBe(
    '80(trade_wallet_price_negative_share_link_title)',
  );
  expect(GFOrderField.getAvgPriceDisplay(context)).toBe('--');
});

test('shows the pause price of a coin-margined grid on the side where it was set', () => {
  // The trigger is below the traded price, so it is above the displayed one, which is 1 ÷ 0.00001.
  const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
  expect(gridOf({ ui_extra_data, trigger_pause_price_down: 0.00001 })).toMatchObject({
    trigger_pause_price_up_for_ui: '100000',
    trigger_pause_price_down_for_ui: 0,
  });
});

test('calculates returns from the investment, and in dollars for locked grids', () => {
  const point = { time_block: 1, profit: '10', balance: '110', transactions: '2', investment: '50' };
  const chart = (more: Data) =>
    ({ period_type: 1, previous_history_trx: 0, sequence: [{ ...point, ...more }] }) as never;
  const subject = { orderType: 'grid_v5', timestamp: 5999, totalCost: 7 };
  // Without a history, the chart starts with the investment. `timestamp` is in milliseconds, `time_block` in seconds.
  expect(chartPoints(undefined, subject)).toMatchObject({
    isEmpty: true,
    sequence: [{ time_block: 5, balance: '7', balancePercent: 0 }],
  });
  // `more` replaces fields of the bot, `data` fields of its chart.
  const ratio = (more: object, data: Data = {}) =>
    chartPoints(chart(data), { ...subject, ...more }).sequence[0]?.balancePercent;
  expect(ratio({})).toBe(0.2);
  // If the investment is missing, it is the balance minus the profit.
  expect(ratio({}, { investment: undefined })).toBe(0.1);
  expect(ratio({ orderType: 'future_grid_v4' })).toBe(0.2);
  // The funds of a locked grid can't be withdrawn before a date. `openQuotePrice` is the dollar price of its coin at the start.
  const locked = { orderType: 'future_grid_v4', locked_order: true, openQuotePrice: 2 };
  // 110 × 3 dollars, after an investment of (50 + 50) × 2 dollars.
  expect(ratio(locked, { quote_price: '3', extra_margin: '50' })).toBe(0.65);
  // Without that price, the return is unknown and shown as 0.
  expect(ratio({ ...locked, openQuotePrice: 0 }, { quote_price: '3' })).toBe(0);
});

test.each([
  // The price is missing.
  ['pause', 'running', undefined, -1],
  // The grid is already in the requested state.
  ['pause', 'paused', 5, -100],
  ['resume', 'running', 5, -101],
] as const)(
  'a request to %s a %s grid at %s fails locally with the code %s',
  (type, innerStatus, price, code) =>
    expect(() => pauseResumeCheckAPI({ id: '1', innerStatus }, { type }, price)).toThrow(
      expect.objectContaining({ code }),
    ),
);

test.each([
  // From a bonus of 300 on, the maximum leverage is 5. Above 100, it is 10.
  ['300', [5]],
  ['150', [5, 10]],
  ['100', [5, 10, 20]],
])('an unused bonus of %s allows the leverages %o', (bonus_amount, allowed) => {
  const options = [5, 10, 20].map((leverage) => ({ leverage, low: '1', high: '2', grid_count: 5 }));
  const filtered = filterAIOptions({ strategy_id: 'a', options }, { status: 'un_use', bonus_amount });
  expect(filtered.options.map(({ leverage }) => leverage)).toEqual(allowed);
});

test('sends no preview request for an invalid grid', () => {
  const grid = { base: 'BTC.PERP', quote: 'USDT', top: 2, bottom: 1, row: 5, grid_type: 'arithmetic' };
  const context = { ...grid, open_price: 1e-7, trend: 'long', leverage: 3 };
  expect(checkTradeInfoRequestFunc(context)).toMatchObject({
    open_price: '0.0000001',
    quote_investment: '0',
  });
  for (const wrong of [{ row: 1 }, { row: 501 }, { bottom: 2 }, { open_price: 0 }])
    expect(() => checkTradeInfoRequestFunc({ ...context, ...wrong })).toThrow(
      expect.objectContaining({ message: 'params not valid' }),
    );
});

test.each([
  ['BTC', ['TO_QUOTE', 'TO_USDT']],
  ['USDC', []],
  // The demo currency.
  ['VAVERU', []],
])('a grid that pays out %s can be closed with the options %j', (quote, expectedModes) => {
  expect(closingSheetOf({ ...botOf({}), quote }).options.map(({ key }) => key)).toEqual(expectedModes);
});
