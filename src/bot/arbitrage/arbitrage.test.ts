import { expect, test } from 'vitest';
import { calcLiquidatePriceAfterMargin, queryMaxProfitWithDrawn } from '@/bot/change/money/arbitrageMargin';
import { maxReduciblePercent, maxReduciblePercentInCoin } from '@/bot/change/money/reducible';
import { maxInvestmentFor } from '@/bot/orderSize/useMaxInvestment';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { day } from '@/network/clock/spans';
import { queryMinInvest } from './minInvestment';
import { positionChange } from './positionChange';
import { priceGapText } from './priceGap';
import { type ArbitrageForm, getCreateOrderRequest } from './request';
import { weekRateOf } from './weekRate';

test('limits withdrawals to the earned profit and the free margin, and calculates the price gap of two markets', () => {
  const position = {
    swapInitMargin: 100,
    swapPosition: -1,
    swapOpenPrice: 100,
    leverage: 2,
    totalFundingFee: 30,
    profitWithdrawn: 10,
  };
  // Free margin: 100 − 50 for the position at 2x. Earned: 30 − 10.
  expect(queryMaxProfitWithDrawn(position, 100)).toBe('20');
  // Free margin: 100 − a loss of 20 − 60 for the position.
  expect(queryMaxProfitWithDrawn({ ...position, totalFundingFee: 90 }, 120)).toBe('20');
  // The short has lost its whole margin.
  expect(queryMaxProfitWithDrawn(position, 200)).toBe('0');
  expect(queryMaxProfitWithDrawn({ ...position, totalFundingFee: NaN }, 100)).toBe('NaN');
  // Bought for 100 in the first market, and sold for 100.5 in the second.
  expect(priceGapText({ ask: 100, bid: 99 }, { ask: 101, bid: 100.5 })).toBe('0.5%');
  expect(priceGapText({ ask: 100 }, {})).toBe('--%');
});

test.each([
  // The app chooses the reading that is clearly nearer to the yearly rate since the start, which is 10 %.
  ['a fraction', 0.11, 11],
  ['percent', 11, 11],
  ['the fraction of a loss', -0.02, -2],
  ['percent of a better week', 40, 40],
  ['an ambiguous value', 1.6, undefined],
  ['a lower ambiguous value', 0.9, undefined],
])('converts the rate of the last 7 days to percent if the server sends %s', (_, received, percent) => {
  const start = Date.UTC(2026, 0, 1);
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'fsa',
    base: 'BTC',
    quote: 'USDT',
    status: 'canceled',
    create_time: start,
    close_time: start + 73 * day,
    // A profit of 2 % in a fifth of a year.
    hm_order_data: { investment: 1000, grid_profit: 20, annualized_return_7days: received },
  });
  const rate = bot && weekRateOf(bot);
  expect(rate && Number(rate.toFixed(6))).toBe(percent);
});

test.each([
  [{ adding_position: 1 }, 'adding'],
  [{ adding_position: false, reducing_position: 'true' }, 'reducing'],
  [{ adding_position: 0 }, undefined],
])('reads the position change of an arbitrage with %j as %s', (data, direction) => {
  const bot = convertToExchangeOrder({ hm_order_id: '7', hm_order_type: 'fsa', hm_order_data: data });
  expect(bot && positionChange(bot)).toBe(direction);
});

test('limits the investment to the largest position that it may open', () => {
  // At 2x, 2/3 of the investment buy the coin, and as much of the perpetual is sold: 150 for a position of 100. The last argument
  // is the number of decimals.
  expect(maxInvestmentFor('100', 2 / 3, 2)).toBe('150');
  expect(maxInvestmentFor('100', 3, 2)).toBe('33.33');
});

test.each([
  // The server's current price includes a maintenance margin of 0.4%.
  ['a short', -1, 110 / 1.004, 30, 130 / 1.004],
  ['a long', 1, 90 / 0.996, 30, 70 / 0.996],
  ['a long that can lose all', 1, 90 / 0.996, 100, 0],
])('added margin moves the liquidation price of %s', (_, swapPosition, now, newMargin, after) => {
  const position = { swapPosition, swapOpenPrice: 100, swapInitMargin: 10, liquidatedPrice: now };
  // The second argument is the total margin after the change. With 10, it stays as it was.
  expect(Number(calcLiquidatePriceAfterMargin(position, 10))).toBeCloseTo(now, 9);
  expect(Number(calcLiquidatePriceAfterMargin(position, newMargin))).toBeCloseTo(after, 9);
});

const form: ArbitrageForm = {
  orderType: 'fsa',
  spotSymbol: { base: 'BTC', quote: 'USDT' },
  swapSymbol: { base: 'BTC.PERP', quote: 'USDT' },
  isValidSymbol: true,
  invest: '100',
  minInvest: '100',
  maxInvest: '100',
  balance: '100',
  leverage: 2,
};
test.each<[Partial<ArbitrageForm>, string]>([
  // The default limit for the price difference.
  [{}, '-0.001'],
  [{ priceDiffLimit: '-0.5' }, '-0.5'],
  [{ priceDiffLimit: '-0.51' }, 'fsa_create_order_price_diff_too_low'],
  [{ invest: '' }, 'trade_params_not_fill_enough'],
  [{ invest: '99.99' }, 'trade_error_low_amount'],
  [{ invest: '100.01' }, 'trade_error_balance_not_enough'],
  [{ invest: '100.01', balance: 200 }, 'trade_error_high_cost'],
  [{ isValidSymbol: false }, 'trade_choose_symbol_support_fsa'],
])('a form with %j results in %s', (change, expected) => {
  const resultOf = () => {
    try {
      return getCreateOrderRequest({ ...form, ...change }).price_diff_limit;
    } catch (error) {
      return (error as { message: string }).message;
    }
  };
  expect(resultOf()).toBe(expected);
});

// At 2x, the minimum investment of 300 buys two coins for 100 each. The rest is the margin of the perpetual.
test.each([
  [10, 80],
  [2.2, 9],
  // Limited to 90%.
  [40, 90],
  [1.5, 0],
  [0, 0],
  // An unknown position is not an empty one.
  [NaN, NaN],
])('a position of %s can be reduced by %s %, which leaves the minimum of two coins', (position, percent) => {
  expect(maxReduciblePercent({ position, leverage: 2, minInvestment: 300, price: 100 })).toBe(percent);
});

test.each([
  // Two contracts must remain: 200 dollars, at a price of 30,000. At most 90% can be reduced.
  ['BTC', -0.5, 90],
  ['BTC', -0.01, 100 / 3],
  ['BTC', -0.005, 0],
  // There is no coin-margined arbitrage with this coin, and so no minimum.
  ['XRP', -1, 100],
])('a coin-margined %s position of %s coins can be reduced by %s %', (coin, position, percent) => {
  expect(maxReduciblePercentInCoin(coin, position, 30_000)).toBeCloseTo(percent, 9);
});

test.each([
  // At least 200 dollars must be sold in the perpetual: 0.003 coins at 70,000. A reserve of 20% for price changes is added, and
  // half as much again for the margin at 2x.
  [{}, '378'],
  [{ leverage: 1 }, '504'],
  // The minimum of the spot market can be higher. It gets no reserve.
  [{ spot: pairForTests('BTC/USDT', { limit: { cost: { min: '400' } } }) }, '600'],
  [{ perpetualPrice: '' }, ''],
  // In BTC, only the limits of the pair apply: 0.0001 BTC in the perpetual, with the same reserve and margin.
  [
    {
      spot: pairForTests('ETH/BTC', { precision: 5 }),
      perpetual: pairForTests('ETH.PERP/BTC', { precision: 5, limit: { spending: { min: '0.0001' } } }),
      spotPrice: '0.03',
      perpetualPrice: '0.03',
    },
    '0.00018',
  ],
])('with %j, the minimum investment is %s', (part, minInvestment) => {
  const start = {
    spot: pairForTests('BTC/USDT', { limit: { cost: { min: '5' } } }),
    perpetual: pairForTests('BTC.PERP/USDT', { amount: 3, limit: { spending: { min: '5' } } }),
    spotPrice: '70000',
    perpetualPrice: '70000',
    leverage: 2,
  };
  expect(queryMinInvest({ ...start, ...part })).toBe(minInvestment);
});
