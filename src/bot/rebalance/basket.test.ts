/*
 * Tests the way of a rebalancing portfolio from the form to the request: how shares are split and
 * kept in percent, how the form's values become fractions, and which input is rejected. A rule is
 * also sent and read back to prove that nothing is lost in between. The last two tests cover the
 * suggested portfolios and their past performance, with a mocked pair catalogue and handmade
 * candles instead of server data.
 */
import { expect, test, vi } from 'vitest';
import { SlippageType } from '@/bot/terms';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { indexCurve, indexesOf } from './coinIndexes';
import { type Basket, getRebalanceRequest } from './request';
import { noRule, type RebalanceRule, ruleOf, ruleRequest } from './rule';
import { equalShares, sharesAfterChange } from './shares';

test('typed shares stay when coins are added, and keep their ratio when coins are removed', () => {
  // 100 / 3 doesn't fit into two decimals, so the last coin takes the remainder and the sum stays
  // exactly 100.
  expect(equalShares(3)).toEqual(['33.33', '33.33', '33.34']);
  const coins = [
    { key: 'BTC/USDT', percent: '60' },
    { key: 'ETH/USDT', percent: '20' },
    { key: 'SOL/USDT', percent: '20' },
  ];
  // Without SOL, the typed shares add up to 80: BTC gets 60 / 80 = 75% and ETH 20 / 80 = 25%.
  const percentsOf = (keys: string[]) => sharesAfterChange(keys, coins).map(({ percent }) => percent);
  // If coins are only removed, the others keep their ratio. New coins get what the typed shares leave.
  expect(percentsOf(['BTC/USDT', 'ETH/USDT'])).toEqual(['75', '25']);
  // BTC keeps its 60, and the other 40 are split among the three new coins, again with the
  // remainder in the last one.
  expect(percentsOf(['BTC/USDT', 'BNB/USDT', 'XRP/USDT', 'ADA/USDT'])).toEqual([
    '60',
    '13.33',
    '13.33',
    '13.34',
  ]);
  // The typed shares already add up to 100, which leaves nothing for BNB.
  expect(percentsOf([...coins.map(({ key }) => key), 'BNB/USDT'])).toEqual(['60', '20', '20', '']);
  // Equal shares don't count as typed, so they are split anew: four coins get 25 each. If both 50s
  // were kept, nothing would be left for the added coins.
  const equal = ['BTC/USDT', 'ETH/USDT'].map((key) => ({ key, percent: '50' }));
  expect(sharesAfterChange(['BTC/USDT', 'ETH/USDT', 'SOL/USDT', 'BNB/USDT'], equal)[3]?.percent).toBe('25');
});

/**
 * A valid form whose shares add up to 100. The rejection cases below each replace one field of it,
 * so the error can only come from that field.
 */
const basket: Basket = {
  subType: 'multi_coins',
  symbol: { base: 'BTC', quote: 'USDT' },
  coins: [
    { key: 'BTC/USDT', percent: '60' },
    { key: 'ETH/USDT', percent: '40' },
  ],
  // The bot buys ETH once the price has fallen to 2000.
  startPrices: { 'ETH/USDT': { price: '2000', direction: '-1' } },
  rule: { ...noRule, mode: 'threshold', threshold: '0.02' },
  takeProfit: '10',
  stopLoss: '5',
  // Requests ignore `min` and `max`.
  slippage: { min: 0, max: 0, type: SlippageType.AI, enable: true },
  recommendValue: [{ base: 'BTC', slippage: '0.003' }],
  invest: '500',
};

test('sends rates as fractions', () => {
  // Percentages are divided by 100, and the stop-loss also becomes negative: 5 is sent as -0.05.
  // The threshold is a fraction already and stays as it is. BTC has no start price, hence no
  // condition.
  expect(getRebalanceRequest(basket)).toMatchObject({
    investment: '500',
    portfolio: [
      { base: 'BTC', percent: '0.6', slippage: '0.003', condition: undefined },
      // The default slippage, as none is recommended for this coin.
      { base: 'ETH', percent: '0.4', slippage: '0.001', condition: '2000', condition_direction: '-1' },
    ],
    rebalance_trigger_type: 'threshold',
    rebalance_param: '0.02',
    stop_profit_percent: '0.1',
    stop_loss_percent: '-0.05',
  });
});

test.each<[string, Partial<Basket>, string]>([
  ['with a single coin', { coins: [{ key: 'BTC/USDT', percent: '100' }] }, 'rebalance_few_coins'],
  [
    'with shares below 100%',
    { coins: basket.coins.map(({ key }) => ({ key, percent: '40' })) },
    'rebalance_not_whole',
  ],
  [
    // Each of the two coins needs a rank.
    'with an incomplete momentum rule',
    { rule: { ...noRule, mode: 'momentum', ranks: ['100'] } },
    'rebalance_not_whole',
  ],
  ['with a stop-loss of 100%', { stopLoss: '100' }, 'sr_stop_loss_all'],
])('rejects a portfolio %s', (_what, change, message) => {
  expect(() => getRebalanceRequest({ ...basket, ...change })).toThrow(expect.objectContaining({ message }));
});

/** Shares in percent: 70% for the coin that has risen most, 30% for the other one. */
const ranks = ['70', '30'];
// `period` is in seconds, and `ror` is the required return as a fraction.
test.each<RebalanceRule>([
  noRule,
  { ...noRule, mode: 'periodic', period: '3600' },
  { ...noRule, mode: 'momentum', ranks, isForProfit: true, ror: '0.1' },
  { ...noRule, mode: 'momentum', momentum: 'momentum_threshold', ranks, ror: '0.2' },
])('copies the rule of a bot to a new form: $mode $momentum', (rule) => {
  // The request uses snake_case and `ruleOf` expects the camelCase names of a bot's record, so the
  // fields are mapped by hand. Comparing the whole rule also shows that unused fields return to
  // their values in `noRule`.
  const sent = ruleRequest(rule);
  expect(
    ruleOf({
      rebalanceEnabled: sent.rebalance_enabled,
      rebalanceTriggerType: sent.rebalance_trigger_type,
      rebalanceParam: sent.rebalance_param,
    }),
  ).toEqual(rule);
});

test('suggests portfolios of the most valuable available coins, weighted by market value', () => {
  const pairs = new Map(
    ['BTC', 'DAI', 'ETH', 'SOL'].map((base) => [
      `${base}/USDT`,
      pairForTests(`${base}/USDT`, { tags: base === 'DAI' ? ['stablecoin'] : [] }),
    ]),
  );
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((key) => pairs.get(key));
  // USDC and OTHER have no pair with USDT, and DAI is a stablecoin.
  const caps = { BTC: 60, USDC: 50, DAI: 40, ETH: 30, OTHER: 20, SOL: 10 };
  // `indexesOf` doesn't sort, so `caps` must list the highest value first. The remaining values
  // 60, 30 and 10 add up to 100 and therefore equal the expected percentages.
  const { byValue, equal } = indexesOf(
    Object.entries(caps).map(([coin, market_cap]) => ({ coin, market_cap })),
    'USDT',
  );
  // Portfolios with equal shares need at least 5 coins.
  expect(equal).toEqual([]);
  // Three coins remain, enough for the portfolio of 3 but not for those of 5 and 10, which are
  // left out.
  expect(byValue.map(({ coins }) => coins)).toEqual([
    [
      { key: 'BTC/USDT', percent: '60' },
      { key: 'ETH/USDT', percent: '30' },
      { key: 'SOL/USDT', percent: '10' },
    ],
  ]);
});

test('calculates the past performance of a portfolio only if all coins have prices for the whole period', () => {
  const candles = (start: number, ...closes: number[]) =>
    closes.map((close, i) => ({ time: start + i, open: 0, high: 0, low: 0, close, volume: 0 }));
  // At the second candle: 0.5 * 20 / 10 + 0.5 * 100 / 100 = 1.5. At the third: 0.5 * 30 / 10 + 0.5
  // * 50 / 100 = 1.75.
  expect(indexCurve([0.5, 0.5], [candles(1, 10, 20, 30), candles(1, 100, 100, 50)])).toEqual([1, 1.5, 1.75]);
  // The second coin starts at time 2, so the first common time is 2, while the first coin's
  // history begins at 1. This mismatch gives an empty curve.
  expect(indexCurve([0.5, 0.5], [candles(1, 10, 20, 30), candles(2, 100, 50)])).toEqual([]);
});
