import { expect, test } from 'vitest';
import { calcAdviseParamExist, calcUserParamsAvgSellPrice } from '@/bot/change/adjust/rangeLosses';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queryGridV3MaxCount } from './allowedCount';
import { processCheckGridBalanceResult } from './balance';
import { checkCommonParamsByLocal } from './checkedRequest';
import type { GridForm } from './gridForm';
import { gridForTests } from './gridForTests';
import { checkNoTrendTpslForRunningOrder } from './neutralStopChecks';
import { checkCMPriceLimitExceeded, checkPriceErrorV2, checkPriceRangeError } from './priceRangeChecks';
import { GridTradingCalcProfitPerGrid } from './profitPerGrid';
import { convertToGridProRequestParams } from './request';
import { calculateBasePercentage, getCreateOrderRequest, maxOrderSize } from './spotGrid';
import { checkTakeProfitAndStopLost } from './stopPriceChecks';

/** Levels at 100, 150 and 200, with a price of 150. An investment of 1,000 dollars results in orders of 4 coins. */
const form = gridForTests;

test.each<[string, Partial<GridForm>, string | undefined]>([
  ['a valid form', {}, undefined],
  ['an inverted range', { top: '100' }, 'trade_bottom_need_lower_than_high'],
  ['a single level', { count: '1' }, 'grid_count_range_wrong'],
  // Each step must cover the fees of two trades at 200, which are 0.4: 100 ÷ 0.4, plus 1.
  ['more levels than the fees allow', { count: '252', fee: 0.001 }, 'grid_count_range_wrong'],
  ['as many levels as the fees allow', { count: '251', fee: 0.001 }, undefined],
  ["more levels than the user's VIP level allows", { count: '251', maxLines: 250 }, 'grid_count_range_wrong'],
  ['a range that is too narrow for two levels', { bottom: '199.9', fee: 0.001 }, 'grid_error_narrow'],
  ['an unknown fee', { fee: '' }, 'grid_error_no_fee'],
  ['an unknown price', { currentPrice: '' }, 'grid_error_no_price'],
  ['no investment', { invest: '0' }, 'grid_error_invest'],
  ['an investment above the balance', { quoteAvailable: '999.99' }, 'trade_error_balance_not_enough'],
  ['an investment of the whole balance', { quoteAvailable: '1000' }, undefined],
  ['a take-profit that the price has passed', { takeProfitPrice: '140' }, 'grid_bullish_take_profit_error_2'],
  [
    'a take-profit below the trigger price',
    { takeProfitPrice: '155', triggerPrice: '160' },
    'grid_bullish_take_profit_error_3',
  ],
  // A valid take-profit must not hide an invalid stop-loss.
  [
    'a stop-loss above the price',
    { takeProfitPrice: '300', stopLostPrice: '160' },
    'grid_bullish_stop_loss_error_2',
  ],
  ['valid stops', { takeProfitPrice: '300', stopLostPrice: '90' }, undefined],
  // With this type, `stopLostPrice` is a profit instead of a price.
  ['a profit-based stop', { stopLostPrice: '900', slStopType: 'profit_amount' }, undefined],
])('validates %s', (_what, change, problem) => {
  /** Returns the investment in the request, or the text id of the error. */
  const result = () => {
    try {
      return checkCommonParamsByLocal({ ...form, ...change }).quote_total_investment;
    } catch (error) {
      return (error as { message: string }).message;
    }
  };
  expect(result()).toBe(problem ?? '1000');
});

// A price step of 0.0000001 allows prices up to 1 ÷ 0.0000001.
test.each([
  [{ price: { min: '0.0000001' } }, '10000001', 'grid_futures_cm_max_limit_price'],
  [{ price: { min: '0.0000001' } }, '10000000', undefined],
  [undefined, '10000001', undefined],
])('limits displayed prices of coin-margined pairs by their price step: %j, %s', (limit, price, problem) => {
  // `precision` belongs to the displayed price.
  const symbolInfo = pairForTests('USDT.PERP/BTC', { precision: 1, limit });
  expect(checkCMPriceLimitExceeded({ price, symbolInfo, mode: 'coin_margin' })).toBe(problem);
});

test.each([
  ['vip0', 250],
  ['vip1', 500],
  // While the level is unknown, users with a higher one must not be limited.
  [undefined, 1000],
])('users with the level %s can choose up to %i levels', (vipLevel, maxCount) => {
  expect(queryGridV3MaxCount(vipLevel, 'grid', {}, 'gridLeverage')).toBe(maxCount);
});

test('the range of a neutral grid must contain the price, also for coin-margined pairs', () => {
  const range = { bottom: '100', top: '200', trend: 'no_trend' };
  expect(checkPriceErrorV2({ ...range, curPrice: '100' })).toBeUndefined();
  expect(checkPriceErrorV2({ ...range, curPrice: '99' })).toBe('grid_futures_low_need_lt_cur_price');
  // Coin-margined pairs are traded at 1 ÷ price, so the lower limit is displayed as the upper one.
  expect(checkPriceErrorV2({ ...range, curPrice: '99', mode: 'coin_margin' })).toBe(
    'grid_futures_high_need_gt_cur_price',
  );
  expect(checkPriceErrorV2({ ...range, trend: 'long', curPrice: '99' })).toBeUndefined();
  // The last argument is the price at which the grid started, 0 if unknown.
  expect(checkPriceRangeError('100', '200', 'no_trend', '250')).toMatch(/high_need_gt_init/);
  expect(checkPriceRangeError('100', '200', 'no_trend', '0')).toBeUndefined();
  const stops = { trend: 'no_trend', top: '200', bottom: '100', currentPrice: '150' };
  expect(checkNoTrendTpslForRunningOrder({ ...stops, stopLost: '100', stopLostHigh: '200' })).toBeUndefined();
  expect(checkNoTrendTpslForRunningOrder({ ...stops, stopLost: '101' })).toMatch(/sl_down_error/);
  expect(checkNoTrendTpslForRunningOrder({ ...stops, stopLostHigh: '199' })).toMatch(/sl_up_error/);
  // The take-profit of a neutral grid is a number of trades, at least 1, unless it has another type.
  expect(checkNoTrendTpslForRunningOrder({ ...stops, takeProfit: '0' })).toMatch(/no_trend_tp/);
  // The leader of a copy hides the range: only the current price is compared.
  const hidden = { ...stops, top: '0', bottom: '0' };
  expect(checkNoTrendTpslForRunningOrder({ ...hidden, stopLost: '90' })).toBeUndefined();
  expect(checkNoTrendTpslForRunningOrder({ ...hidden, stopLost: '160' })).toMatch(/sl_down_price/);
  expect(
    checkNoTrendTpslForRunningOrder({ ...stops, takeProfit: '0', tpStopType: 'profit_ratio' }),
  ).toBeUndefined();
});

test('the stops of a short grid are on the opposite sides', () => {
  const stops = { trend: 'short', currentPrice: 150, bottom: 100, top: 200 };
  expect(checkTakeProfitAndStopLost({ ...stops, takeProfit: 90, stopLoss: 210 })).toBeUndefined();
  expect(checkTakeProfitAndStopLost({ ...stops, takeProfit: 90, stopLoss: 120 })).toBe(
    'grid_bearish_stop_loss_error_2',
  );
  expect(checkTakeProfitAndStopLost({ ...stops, takeProfit: 160 })).toBe('grid_bearish_take_profit_error_2');
});

test('the request contains trigger price and opening limit without changing the form', () => {
  // In a closed market, the last price becomes the trigger price.
  const preset = { ...form, enableCloseMarketPreset: true };
  expect(convertToGridProRequestParams(preset)).toMatchObject({
    condition: '150',
    condition_direction: '-1',
  });
  expect(preset.triggerPrice).toBeUndefined();
  // The initial trade may deviate by 10% from the price of 150.
  const limited = { ...form, openPriceLimit: '0.1', useAllCoins: false };
  expect(convertToGridProRequestParams(limited).open_position_buy_limit).toBe('165');
  expect(convertToGridProRequestParams({ ...limited, trend: 'short' }).open_position_sell_limit).toBe('135');
  // Without an explicit `useAllCoins: false`, there is no limit.
  expect(convertToGridProRequestParams({ ...form, openPriceLimit: '0.1' }).open_position_buy_limit).toBe(
    undefined,
  );
  // With both coins, `invest` is the size of each order.
  const bothCoinsForm = { ...form, useAllCoins: true, invest: '4' };
  const request = getCreateOrderRequest({
    ...bothCoinsForm,
    baseAvailable: 4,
    quoteAvailable: 400,
    takeProfitDelay: '0.0',
    slippage: '0.005',
  });
  expect(request).toMatchObject({
    slippage: '0.005',
    per_volume: '4',
    base_total_investment: '4',
    quote_total_investment: '400',
  });
  // A delay of 0 is omitted.
  expect(request).not.toHaveProperty('profit_stop_delay');
  expect(() => getCreateOrderRequest({ ...bothCoinsForm, baseAvailable: 4, quoteAvailable: 399 })).toThrow(
    expect.objectContaining({ message: 'trade_error_balance_not_enough' }),
  );
  // An unknown balance may be sufficient, so the server decides.
  expect(getCreateOrderRequest(bothCoinsForm)).toMatchObject({ quote_total_investment: '400' });
});

test.each([
  // Each order needs one coin for the sale, and 100 dollars for the purchase.
  [3, 1000, '3'],
  [5, 250, '2.5'],
])('%s coins and %s dollars allow orders of %s', (baseAvailable, quoteAvailable, maxSize) => {
  const bothCoinsForm = { ...form, baseAvailable, quoteAvailable, useAllCoins: true, invest: maxSize };
  expect(maxOrderSize(bothCoinsForm)).toBe(maxSize);
  expect(getCreateOrderRequest(bothCoinsForm)).toMatchObject({ per_volume: maxSize });
});

test('calculates the initial share of coins, the profit per grid and the average selling price', () => {
  // 4 coins at 150 and 400 dollars.
  expect(calculateBasePercentage(form)).toBe('0.6');
  // 150 × 0.999 / 100 − 1.001 and 200 × 0.999 / 150 − 1.001.
  expect(GridTradingCalcProfitPerGrid(form, '0.001').map(Number)).toEqual([
    expect.closeTo(0.331, 9),
    expect.closeTo(0.4975, 9),
  ]);
  // Half-way between the current price and the top, or between both limits if the price is below the range.
  expect(calcUserParamsAvgSellPrice(form)?.toNumber()).toBe(175);
  expect(calcUserParamsAvgSellPrice({ ...form, currentPrice: 80 })?.toNumber()).toBe(150);
  const dense = { ...form, gridType: 'geometric', count: '232', currentPrice: 105 };
  // The average of the levels above the price.
  expect(calcUserParamsAvgSellPrice(dense)?.toNumber()).toBeCloseTo(147.6, 1);
  const running = { low: 110, number: 50, baseAmount: 1, quoteAmount: 0, cost: 150 };
  // A range is suggested if the new one starts lower, and would sell below the cost of 150 on average.
  expect(calcAdviseParamExist(dense, running)).toBe(true);
  expect(calcAdviseParamExist(dense, { ...running, low: 100 })).toBe(false);
  // Grids with the maximum number of levels get no suggestion.
  expect(calcAdviseParamExist(dense, { ...running, number: 1000 })).toBe(false);
});

test.each([
  // Without a price, only the amounts are compared. Missing coins must be bought; for missing dollars, coins must be sold.
  [{ base: 3, quote: 0 }, 'grid_balance_buy_tip'],
  [{ base: 4, quote: 399 }, 'grid_balance_sell_tip'],
  [{ base: 4, quote: 400 }, undefined],
  // At this price, the balance is worth 800 dollars, as much as the grid needs.
  [{ base: 3, quote: 500, price: 100 }, 'grid_balance_buy_tip'],
  // One dollar less results in an error instead of a tip.
  [{ base: 3, quote: 499, price: 100 }, undefined],
])('with a balance of %j, a grid that needs 4 coins and 400 dollars shows %s', (balance, tip) => {
  const check = {
    isAccepted: true,
    errMsg: '',
    needBase: 4,
    needQuote: 400,
    realNeedBase: 4,
    realNeedQuote: 400,
  };
  expect(processCheckGridBalanceResult(check, form.symbol, balance).tip).toBe(tip);
  expect(
    processCheckGridBalanceResult({ ...check, isAccepted: false }, form.symbol, balance).error,
  ).toBeDefined();
  // Without amounts, the balance must not be reported as sufficient.
  const unknown = { ...check, needBase: undefined, needQuote: undefined };
  expect(processCheckGridBalanceResult(unknown, form.symbol, balance).error).toBeDefined();
});
