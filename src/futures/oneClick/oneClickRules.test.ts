import { expect, test } from 'vitest';
import { checkLimitPriceImpact } from '@/futures/open/manual/orderPriceChecks';
import { investErrorInfo } from '@/futures/open/oneClick/investErrorInfo';
import { calcForcedLossRatio } from '@/futures/spare/forcedLoss';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { parseLiquidationDisplayForMode } from '@/market/coinMargined/parseLiquidationDisplayForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { parseDisplayQtyToReal, parseQtyToDisplay } from './coinMarginedDisplay';
import { estimateFillTime } from './fillTime';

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

test('the return at which a new position is liquidated accounts for the maintenance margin', () => {
  const ratio = calcForcedLossRatio({
    investInfo: { invest: '100' },
    leverage: 10,
    curLeverageRow: { leverage: 100, maxNotional: '1000000', maintRate: '0.005', deduction: '0' },
  });
  // The maintenance margin is 0.5 % of the position of 1000, so 95 of the margin can be lost: 0.95 ÷ 1.005, rounded down.
  expect(ratio.toFixed(4)).toBe('-0.9452');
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

test('rejects a limit price far from the market', () => {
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
