import { firstValueFrom, from } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { queryMinInvest } from '@/bot/arbitrage/minInvestment';
import { type ArbitrageForm, getCreateOrderRequest, verifyOrder } from '@/bot/arbitrage/request';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { futuresMartingaleTerms, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { getMartingaleRequest, type MartingaleForm, martingaleTerms } from '@/bot/martingale/request';
import { getRecurringRequest, minPurchase, minSharedPurchase } from '@/bot/orders/recurringPurchase';
import { getSplitOrderRequest } from '@/bot/orders/splitOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { Fields } from '@/network/request/requests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { minimumWithReserve, serverMinInvestment } from './serverMinInvestment';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const btc = pairForTests('BTC/USDT');
const money = { invest: '', minInvest: '0', available: '100000' };
const roundSettings = { takeProfit: '1', priceScale: '1', safetyOrders: '4', volumeScale: '2' };
const martingale: MartingaleForm = { ...money, ...roundSettings, subType: 'normal', coins: [btc] };
const several = { ...martingale, coins: [btc, pairForTests('ETH/USDT')], maxActiveCoins: '1' };
const table = [
  { price_scale: '0', shares: '1' },
  { price_scale: '1.5', shares: '2' },
];
const customSteps: MartingaleForm = { ...martingale, table };
const futures = {
  ...money,
  ...roundSettings,
  symbol: pairForTests('BTC.PERP/USDT'),
  trend: 'long',
  leverage: 3,
  priceScaleType: 'percentage',
  currentPrice: '70000',
} as const;
const arbitrage: Omit<ArbitrageForm, 'invest'> = {
  orderType: 'fsa',
  spotSymbol: btc,
  swapSymbol: futures.symbol,
  isValidSymbol: true,
  minInvest: '0',
  balance: '100000',
  leverage: 2,
};
const basket = {
  quote: 'USDT',
  portfolio: ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' })),
  rebalance_enabled: false,
};
const range = { top: '90000', bottom: '45000', row: 40, grid_type: 'geometric', leverage: '2' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const futuresGrid = { ...range, ...perpetual, trend: 'long', type: 'future_grid_v4' };
const infinity = { base: 'BTC', quote: 'USDT', bottom: '45000', profit_per_grid: '0.006', type: 'ig' };
// Any investment will do for requesting the minimum.
const leg = { ...perpetual, ...range, open_price: '70000', quote_investment: '1' };
const hedge = { ...perpetual, type: 'future_hedge_grid', long: leg, short: leg };
const coinMargined = { spotSymbol: btc, swapSymbol: { base: 'BTC.CMSWAP', quote: 'USD' } };
const parts = { symbol: btc, side: 'buy', count: '10', interval: '60', available: '100000' } as const;

const ofMartingale = (form: MartingaleForm) => (invest: string) => ({
  gridProParam: getMartingaleRequest({ ...form, invest }),
});
/** `terms` is the request for the minimum, `request` returns the one that starts the bot with an investment. */
type Case = [what: string, type: string, terms: Fields, request: (invest: string) => OrderRequest];
const cases: Case[] = [
  ['martingale', 'martingale', martingaleTerms(martingale), ofMartingale(martingale)],
  ['martingale of two coins', 'martingale', martingaleTerms(several), ofMartingale(several)],
  ['martingale with its own steps', 'martingale', martingaleTerms(customSteps), ofMartingale(customSteps)],
  [
    'futures martingale',
    'futures_martingale',
    futuresMartingaleTerms({ ...futures }),
    (invest) => ({ gridProParam: getFuturesMartingaleRequest({ ...futures, invest }) }),
  ],
  [
    'futures grid',
    'future_grid_v4',
    futuresGrid,
    (invest) => ({ gridProParam: { ...futuresGrid, quote_investment: invest } }),
  ],
  [
    'neutral grid',
    'future_grid_v4',
    { ...futuresGrid, trend: 'no_trend' },
    (invest) => ({ gridProParam: { ...futuresGrid, trend: 'no_trend', quote_investment: invest } }),
  ],
  [
    'hedge grid',
    'future_hedge_grid',
    hedge,
    (quote_investment) => {
      const paid = { ...perpetual, ...range, quote_investment };
      return { gridProParam: { ...hedge, long: paid, short: paid } };
    },
  ],
  [
    'infinity grid',
    'ig',
    infinity,
    (invest) => ({ gridProParam: { ...infinity, quote_total_investment: invest } }),
  ],
  [
    'large order in parts',
    'twap',
    { base: 'BTC', quote: 'USDT', side: 'buy', interval: '60', total_times: '10', total_volume: '0' },
    // `amount` is that of each of the ten parts.
    (total) => ({ gridProParam: getSplitOrderRequest({ ...parts, amount: String(Number(total) / 10) }) }),
  ],
  ['basket', 'smart_rebalance', basket, (investment) => ({ smartRebalance: { ...basket, investment } })],
];

test.each(cases)(
  'a %s can be started with the minimum investment, but not with less',
  async (_what, type, terms, request) => {
    const minimum = String(await firstValueFrom(from(serverMinInvestment(type, terms).queryFn())));
    expect(Number(minimum)).toBeGreaterThan(0);
    const start = (invest: string) => firstValueFrom(createOrder(request(invest)));
    await expect(start((Number(minimum) * 0.99).toFixed(6))).rejects.toMatchObject({
      message: expect.stringContaining('at least'),
    });
    // Forms show the minimum with a reserve for price changes.
    expect(await start(minimumWithReserve(minimum))).toMatchObject({
      orderType: type,
      orderId: expect.any(String),
    });
  },
);

// The pair, the percentages of its coins if there are several, and the decimals of the paid amount.
test.each([
  ['BTC/USDT', [], 2],
  // The minimum is one dollar in bitcoin.
  ['ETH/BTC', [], 8],
  ['BTC/USDT', ['33.33', '33.33', '33.34'], 2],
])(
  'a plan that buys %s with the shares %j can be started with the minimum',
  async (key, percents, decimals) => {
    const symbol = pairForTests(key);
    const each = await firstValueFrom(from(minPurchase(symbol).queryFn()));
    const minimum = minSharedPurchase(each ?? '', percents, decimals);
    const coins = ['BTC', 'ETH', 'SOL'].map((coin, i) => ({
      key: `${coin}/USDT`,
      percent: percents[i] ?? '',
    }));
    const start = (amount: string) => {
      const plan = {
        symbol,
        amount,
        interval: '86400',
        priceLimit: '',
        coins: percents.length ? coins : undefined,
      };
      return firstValueFrom(createOrder({ gridProParam: getRecurringRequest(plan) }));
    };
    await expect(start((Number(minimum) * 0.99).toFixed(10))).rejects.toMatchObject({
      message: expect.stringContaining('at least'),
    });
    expect(await start(minimum)).toMatchObject({ orderId: expect.any(String) });
  },
);

test('rejects investments below the minimum of the form', () => {
  // Just below the minimum.
  const short = { invest: '9.99', minInvest: '10' };
  const lowCost = expect.objectContaining({ message: 'trade_error_low_cost' });
  expect(() => getMartingaleRequest({ ...martingale, ...short })).toThrow(lowCost);
  expect(() => getFuturesMartingaleRequest({ ...futures, ...short })).toThrow(lowCost);
  expect(() => getMartingaleRequest({ ...martingale, ...short, invest: '10' })).not.toThrow();
});

test.each([1, 2, 10])(
  'an arbitrage with a leverage of %s can be started with the minimum of its form',
  async (leverage) => {
    const limit = { amount: { min: '0.00001' }, cost: { min: '5' }, spending: { min: '5' } };
    const prices = { spotPrice: '70000', perpetualPrice: '70000' };
    const pairs = { spot: { ...btc, limit }, perpetual: { ...futures.symbol, limit } };
    const started = [
      { ...arbitrage, leverage, invest: queryMinInvest({ ...pairs, ...prices, leverage }) },
      // Coin-margined arbitrages have no leverage, and 200 dollars are the fixed minimum for bitcoin.
      { ...arbitrage, ...coinMargined, orderType: 'cm_fsa', leverage: 1, invest: '200' },
    ].map((form) => firstValueFrom(createOrder({ fsaParams: getCreateOrderRequest(form) })));
    for (const { orderId } of await Promise.all(started)) expect(orderId).toBeDefined();
  },
);

test('rejects an arbitrage if one of its pairs is under maintenance', async () => {
  const markets = { spotSymbol: btc, perpetual: futures.symbol };
  expect(await firstValueFrom(verifyOrder(markets))).toBe(true);
  // Each of the two markets is checked. In the sandbox, this pair is under maintenance.
  const maintained = pairForTests('DOT/BTC');
  for (const one of [{ spotSymbol: maintained }, { perpetual: maintained }])
    await expect(firstValueFrom(verifyOrder({ ...markets, ...one }))).rejects.toMatchObject({
      message: 'symbol_under_maintenance_cannot_trade',
    });
});
