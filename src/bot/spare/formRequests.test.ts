/*
 * Checks the answers to requests for setting up a bot: suggested pairs and ranges, balance checks,
 * order limits, and the simulation of a savings plan. The constants hold input and expected parts
 * that several rows share, and the table passed to `testResponses` pairs a request with its
 * expected answer. Exact values stand where the input determines the result, and matchers such as
 * `anyNumber` elsewhere.
 */
import { expect } from 'vitest';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import {
  anyNumber,
  btc,
  listWith,
  numericText,
  ownMarket,
  testResponses,
  tradeApiForTests,
} from './tradeApiForTests';

/**
 * Awaited at the top level, so `api` is ready before the table below is registered.
 */
const { api } = await tradeApiForTests();

/**
 * The two minimums differ on purpose: at a price of 50,000, the smallest amount of 0.00001 is
 * worth only 0.5, so the minimum cost of 5 decides. The cast turns off type checking, so a field
 * that the requests begin to read must be added here by hand.
 */
const pair = {
  ...btc,
  precision: 2,
  amount: 5,
  limit: { amount: { min: '0.00001', max: '100' }, cost: { min: '5', max: '2000000' } },
} as unknown as ExchangeSymbol;
/**
 * Rows add `per_volume` to this form. With 0.001, 20 orders at no more than 80,000 cost at most
 * 1600, which the balance of 5000 covers. With 0.00001, an order is worth at most 0.8, below the
 * minimum cost of 5.
 */
const range = {
  ...btc,
  top: '80000',
  bottom: '60000',
  row_cnt: '20',
  market: ownMarket,
  // The user's available balances.
  got_base_amount: '1',
  got_quote_amount: '5000',
  ...toPairLimits(pair),
};
/**
 * Expected part of a suggested grid, shared by four rows. The row that also asks for "bybit" still
 * looks for an entry of `ownMarket`.
 */
const suggestion = { market: ownMarket, quote: 'USDT', annualized: anyNumber, volatility: anyNumber };

// Each row has a name, a function and the expected answer. The function delays the call until the
// row is run.
testResponses([
  [
    'suggests grids for the most traded pairs',
    () => api.requireTopGridAIStrategy(ownMarket),
    listWith(suggestion),
  ],
  [
    'suggests grids for the most traded pairs of several markets',
    () => api.requireTopGridAIStrategyBatch([ownMarket, 'bybit']),
    listWith(suggestion),
  ],
  [
    'suggests grids for stable pairs',
    () => api.requireStableAIStrategyBatch([ownMarket]),
    listWith(suggestion),
  ],
  [
    'suggests grids for well-known pairs',
    () => api.requireMainStreamAIStrategyBatch([ownMarket]),
    listWith(suggestion),
  ],
  ['suggests pairs', () => api.requireAITradePairWithMarket(ownMarket), expect.arrayContaining([btc])],
  [
    'returns the annual profit rates of suggested pairs',
    () => api.requireAITradePairDetailWithMarket(ownMarket),
    listWith({ ...btc, volume: anyNumber }),
  ],
  [
    'suggests an infinity grid',
    () => api.requireIGAIStrategy(ownMarket, 'BTC', 'USDT'),
    { low: numericText, annualized: anyNumber },
  ],
  [
    'suggests a range',
    () => api.requireAIStrategyWithSymbol(ownMarket, 'BTC', 'USDT'),
    { ...btc, high: numericText, low: numericText, grid_count: anyNumber, options: [{}, {}, {}] },
  ],
  [
    'validates a grid',
    () => api.checkGridRequireBalance({ ...range, per_volume: '0.001' }),
    { enough: true, needBase: anyNumber, needQuote: anyNumber },
  ],
  [
    'rejects a grid with too little investment',
    () => api.checkGridRequireBalance({ ...range, per_volume: '0.00001' }),
    { enough: false, needQuote: anyNumber },
  ],
  [
    'splits the investment of an infinity grid',
    () => api.checkIGBalanceEnough({ ...btc, bottom: '50000', profit_per_grid: '0.006', invest: '9000' }),
    { invest: '9000', base_allocate: numericText, quote_allocate: numericText },
  ],
  [
    'returns the order size for a balance',
    () => api.requireGridPervolume({ ...range, balance_percent: 1 }),
    anyNumber,
  ],
  [
    'returns the limits of an order',
    () => api.queryTradeLimit('50000', '60000', pair),
    // At 50,000, the minimum cost of 5 requires 0.0001 BTC, which costs 6 at 60,000.
    { amount: { min: '0.0001' }, cost: { min: '6' } },
  ],
  ['returns the minimum of a savings plan', () => api.queryAipLimit(pair, ownMarket), { min: '1' }],
  [
    'simulates a savings plan for a year',
    () => api.queryAipBackTest('BTC', 'USDT', ownMarket),
    // 10 dollars a day.
    { total_invest: '3650', total_profit: numericText },
  ],
  [
    'returns the share of falling hours',
    () => api.requestGridProPairsBearishRatio('BTC', 'USDT'),
    { bearish_ratio: anyNumber },
  ],
  [
    'ranks pairs by volatility',
    () => api.queryVolatilityRank({ exchange: ownMarket }),
    listWith({ ...btc, volatility: anyNumber }),
  ],
  [
    'returns the possible leverages',
    () => api.requestBinanceLeverageConfigures('binance'),
    { leverage_levels: listWith({ symbols: ['BTC_USDT'] }) },
  ],
]);
