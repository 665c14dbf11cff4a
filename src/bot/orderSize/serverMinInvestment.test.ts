/*
 * Checks against a sandbox server that the minimum investment it reports is really the border
 * between refusal and acceptance. A case pairs the terms that ask for the minimum with a function
 * that builds the creation request for a given sum. The tests fetch the minimum first, then try 99
 * % of it, which must be refused, and finally a sum that must be accepted. Recurring purchases go
 * through the same steps with their own functions for the minimum. The last test sends nothing: it
 * covers the check that the martingale forms make themselves.
 */
import { firstValueFrom, from } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { futuresMartingaleTerms, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { getMartingaleRequest, martingaleTerms } from '@/bot/martingale/request';
import type { MartingaleForm } from '@/bot/martingale/spotForm';
import { getRecurringRequest, minPurchase, minSharedPurchase } from '@/bot/orders/recurringPurchase';
import { getSplitOrderRequest } from '@/bot/orders/splitOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { Fields } from '@/network/request/requests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { minimumWithReserve, serverMinInvestment } from './serverMinInvestment';

/**
 * Assigned only in `beforeAll`, whereas the cases below are built while the module loads. They may
 * therefore hold plain data and functions, but must not read the sandbox.
 */
let sandbox: Sandbox;
beforeAll(async () => {
  // `Date.UTC` counts months from 0, so 5 is the sixth month.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // Needs the origin of the running sandbox, so it has to follow the start.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

/** `terms` is the request for the minimum, `request` returns the one that starts the bot with an investment. */
type Case = [what: string, type: string, terms: Fields, request: (invest: string) => OrderRequest];

const btc = pairForTests('BTC/USDT');
/**
 * A `minInvest` of 0 keeps the form's own check from throwing, so that a sum that is too small
 * reaches the server. With a real minimum here, the request builder would throw before there is a
 * promise to reject.
 */
const emptyInvestment = { invest: '', minInvest: '0', available: '100000' };
const roundSettings = { takeProfit: '1', priceScale: '1', safetyOrders: '4', volumeScale: '2' };
const martingale: MartingaleForm = { ...emptyInvestment, ...roundSettings, subType: 'normal', coins: [btc] };
const futuresMartingale = {
  ...emptyInvestment,
  ...roundSettings,
  symbol: pairForTests('BTC.PERP/USDT'),
  trend: 'long',
  leverage: 3,
  priceScaleType: 'percentage',
  currentPrice: '70000',
} as const;

/**
 * The terms come from the form with its empty investment. `invest` is spread in last, so it
 * replaces that empty text only when the bot is started.
 */
const martingaleCase = (what: string, form: MartingaleForm): Case => [
  what,
  'martingale',
  martingaleTerms(form),
  (invest) => ({ gridProParam: getMartingaleRequest({ ...form, invest }) }),
];
const customSteps = [
  { price_scale: '0', shares: '1' },
  { price_scale: '1.5', shares: '2' },
];
const martingales: Case[] = [
  martingaleCase('martingale', martingale),
  martingaleCase('martingale of two coins', {
    ...martingale,
    coins: [btc, pairForTests('ETH/USDT')],
    maxActiveCoins: '1',
  }),
  martingaleCase('martingale with its own steps', { ...martingale, table: customSteps }),
  [
    'futures martingale',
    'futures_martingale',
    futuresMartingaleTerms(futuresMartingale),
    (invest) => ({ gridProParam: getFuturesMartingaleRequest({ ...futuresMartingale, invest }) }),
  ],
];

const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const range = { top: '90000', bottom: '45000', row: 40, grid_type: 'geometric', leverage: '2' };
const futuresGridCase = (what: string, trend: string): Case => {
  // Serves as terms without any investment; `quote_investment` is added only for the start.
  const grid = { ...range, ...perpetual, trend, type: 'future_grid_v4' };
  return [what, grid.type, grid, (invest) => ({ gridProParam: { ...grid, quote_investment: invest } })];
};
/** A hedge grid consists of a long and a short grid, here with the same settings. */
const hedgeGrid = (grid: Fields) => ({ ...perpetual, type: 'future_hedge_grid', long: grid, short: grid });
/**
 * Takes its sum as `quote_total_investment`, unlike the futures grids with `quote_investment`.
 */
const infinityGrid = { base: 'BTC', quote: 'USDT', bottom: '45000', profit_per_grid: '0.006', type: 'ig' };
const grids: Case[] = [
  futuresGridCase('futures grid', 'long'),
  futuresGridCase('neutral grid', 'no_trend'),
  [
    'hedge grid',
    'future_hedge_grid',
    // Any investment will do for requesting the minimum.
    hedgeGrid({ ...perpetual, ...range, open_price: '70000', quote_investment: '1' }),
    (invest) => ({ gridProParam: hedgeGrid({ ...perpetual, ...range, quote_investment: invest }) }),
  ],
  [
    'infinity grid',
    'ig',
    infinityGrid,
    (invest) => ({ gridProParam: { ...infinityGrid, quote_total_investment: invest } }),
  ],
];

/**
 * `count` has to agree with `total_times` in the terms and with the divisor in the case below. A
 * total of 110 becomes ten parts of 11.
 */
const splitOrder = { symbol: btc, side: 'buy', count: '10', interval: '60', available: '100000' } as const;
/**
 * These percentages are fractions that add up to 1, whereas the shares of recurring purchases
 * below add up to 100.
 */
const basket = {
  quote: 'USDT',
  portfolio: ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' })),
  rebalance_enabled: false,
};
const otherBots: Case[] = [
  [
    'large order in parts',
    'twap',
    { base: 'BTC', quote: 'USDT', side: 'buy', interval: '60', total_times: '10', total_volume: '0' },
    // `amount` is that of each of the ten parts.
    (total) => ({
      gridProParam: getSplitOrderRequest({ ...splitOrder, amount: String(Number(total) / 10) }),
    }),
  ],
  ['basket', 'smart_rebalance', basket, (investment) => ({ smartRebalance: { ...basket, investment } })],
];

test.each([...martingales, ...grids, ...otherBots])(
  'a %s can be started with the minimum investment, but not with less',
  async (_what, type, terms, request) => {
    // A missing minimum becomes the text "undefined", which turns into NaN and fails the next
    // expectation.
    const minimum = String(await firstValueFrom(from(serverMinInvestment(type, terms).queryFn())));
    expect(Number(minimum)).toBeGreaterThan(0);
    // Builds a new request for each attempt, as the investment is part of it.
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
    // The minimum of a single purchase, before it is adapted to the shares and decimals.
    const each = await firstValueFrom(from(minPurchase(symbol).queryFn()));
    const minimum = minSharedPurchase(each ?? '', percents, decimals);
    // Without percentages this list is still built, with empty shares, but the plan leaves it out.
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
    // Ten decimals, as amounts in bitcoin are tiny: 0.00002 × 0.99 = 0.0000198 would become
    // 0.000020 with six, which is the minimum again.
    await expect(start((Number(minimum) * 0.99).toFixed(10))).rejects.toMatchObject({
      message: expect.stringContaining('at least'),
    });
    // Sent without a reserve, unlike the bots above, so the rounding in `minSharedPurchase` alone
    // must keep the amount high enough.
    expect(await start(minimum)).toMatchObject({ orderId: expect.any(String) });
  },
);

test('rejects investments below the minimum of the form', () => {
  // Just below the minimum.
  const short = { invest: '9.99', minInvest: '10' };
  const lowCost = expect.objectContaining({ message: 'trade_error_low_cost' });
  // The error is thrown while the request is built, hence the wrapping function instead of a
  // rejected promise.
  expect(() => getMartingaleRequest({ ...martingale, ...short })).toThrow(lowCost);
  expect(() => getFuturesMartingaleRequest({ ...futuresMartingale, ...short })).toThrow(lowCost);
  // The later `invest` overrides the one in `short`: exactly the minimum is accepted.
  expect(() => getMartingaleRequest({ ...martingale, ...short, invest: '10' })).not.toThrow();
});
