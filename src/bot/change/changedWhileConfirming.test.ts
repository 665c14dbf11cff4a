import { defer, firstValueFrom, map, type Observable, of, switchMap, timer } from 'rxjs';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { OutdatedError } from '@/change/checks';
import { type PriceTrial, tryAllPrices } from '@/change/pricesForTests';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { latestPrice } from '@/market/ticker/latestPrice';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { type Data, toRecordList } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';
import { adjustGrid, currentRangeOf } from './adjust/adjustFuturesGrid';
import { adjustSpotGrid } from './adjust/adjustSpotGrid';
import { cancelSingleOrder } from './close/closeRequest';
import { addFundsParams } from './position/add';
import { reducePosition } from './position/reduce';
import { readBot } from './readBot';
import { runningBotForTests } from './runningBotForTests';
import { openRound } from './start/openRound';
import { changeHedgeStop } from './stops/hedgeStops';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

const ignoreOutcome = () => {};
/** Pushes the price of a pair. `WireTicker` explains the field names. */
const setPrice = ({ base: b, quote: q }: ExchangeOrder, price: number) =>
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
const priceOf = (bot: ExchangeOrder) => Number(latestPrice(bot));

/** Stands for a user who confirms after the price has changed by `factor`. */
const movePriceAndConfirm = (bot: ExchangeOrder, factor: number) => () =>
  defer(() => {
    setPrice(bot, priceOf(bot) * factor);
    return of(true);
  });

/** `confirmed` stands for the user's answer to the last question before the request is sent. It moves the price first. */
type Run = (bot: ExchangeOrder, confirmed: () => Observable<boolean>) => Promise<ChangeOutcome>;

const at = (bot: ExchangeOrder, factor: number) => (priceOf(bot) * factor).toFixed(2);
const changes = {
  /** Waits for a price that is 3 % lower. Outdated once the price has fallen further. */
  addition: (bot, confirmed) =>
    adjustGrid(bot, addFundsParams(bot, { investment: '100', condition: at(bot, 0.97) }), undefined, {
      confirmStopRemoval: confirmed,
    }),
  /** Waits for a price that is 3 % higher. Outdated once the price has risen further. */
  reduction: (bot, confirmed) => {
    const amount = String(Math.abs(bot.exchangeGridV4FuturesOrder?.position ?? 0) / 2);
    const reduction = { amount, condition: at(bot, 1.03) };
    // `() => of(true)`: the user accepts that nothing is paid out.
    return reducePosition(bot, reduction, () => of(true), undefined, { confirmStopRemoval: confirmed });
  },
  /** Outdated after a price change of more than 1 %, as its amounts are calculated from the price. */
  'other range': (bot, confirmed) => {
    const grid = runningGridOf(bot);
    if (!grid) throw new Error('This is no grid');
    const range = { top: String(grid.high * 1.02), bottom: String(grid.low), row: String(grid.number) };
    const symbol = pairForTests(bot.symbol, { amount: 6 });
    // The last argument is the fee rate.
    const formNow = () => rangeFormOf(bot, grid, symbol, range, priceOf(bot), '0.001');
    const confirm = () => confirmed().pipe(map(() => range));
    // `askPrice`: the user accepts a range that is far from the market.
    return adjustSpotGrid(bot, formNow, grid, { askPrice: () => of(true), confirm }, reportOutcome());
  },
} satisfies Record<string, Run>;

/** Returns a grid after moving the price to the middle of its range. */
const withPriceInRange = async (type: string) => {
  const bot = await runningBotForTests(type);
  const grid = runningGridOf(bot) ?? bot.exchangeGridV4FuturesOrder;
  setPrice(bot, ((grid?.high ?? 0) + (grid?.low ?? 0)) / 2);
  return bot;
};

test.each<[keyof typeof changes, string, number, ChangeOutcome['status']]>([
  ['addition', 'future_grid_v4', 0.99, 'accepted'],
  ['addition', 'future_grid_v4', 0.95, 'rejected'],
  ['reduction', 'future_grid_v4', 0.95, 'accepted'],
  ['reduction', 'future_grid_v4', 1.05, 'rejected'],
  ['other range', 'grid_v5', 1.001, 'accepted'],
  ['other range', 'grid_v5', 0.95, 'rejected'],
  ['other range', 'grid_v5', 1.05, 'rejected'],
])(
  '%s for %s, with a price change by the factor %d before the confirmation: %s',
  async (name, type, factor, end) => {
    const bot = await withPriceInRange(type);
    const outcome = await changes[name](bot, movePriceAndConfirm(bot, factor));
    expect(outcome.status).toBe(end);
    // `done` is the number of requests that were accepted.
    const rejection = outcome.status === 'rejected' ? [outcome.done, String(outcome.error)] : [];
    expect(rejection).toEqual(end === 'rejected' ? [0, String(new OutdatedError())] : []);
  },
);

test('does not send a new range if the price falls during a slow final check', async () => {
  const bot = await withPriceInRange('grid_v5');
  const { post } = Network;
  onTestFinished(() => void Object.assign(Network, { post }));
  let isDelayed = false;
  const outcome = await changes['other range'](bot, () =>
    defer(() => {
      // Delays the final check, which loads the latest prices.
      Network.post = (options) => {
        if (isDelayed || !options.url.endsWith('/get_tickers_index')) return post(options);
        isDelayed = true;
        return timer(2500).pipe(switchMap(() => post(options)));
      };
      // The price falls before that response arrives.
      setTimeout(() => setPrice(bot, priceOf(bot) * 0.9), 1500);
      return of(true);
    }),
  );
  expect([isDelayed, outcome]).toMatchObject([
    true,
    { status: 'rejected', error: new OutdatedError(), done: 0 },
  ]);
});

test('does not set a stop of a hedge if the price passes it during a slow final check', async () => {
  const bot = await runningBotForTests('future_hedge_grid');
  setPrice(bot, 70_000);
  const { get } = Network;
  onTestFinished(() => void Object.assign(Network, { get }));
  // The price passes the stop while the final check loads the bot. As that takes over a second, the price check runs again.
  Network.get = (options) => {
    setPrice(bot, 80_000);
    return timer(1100).pipe(switchMap(() => get(options)));
  };
  const stop = { stop_type: 'price', price: '75000' } as const;
  const outcome = await changeHedgeStop(
    bot,
    { name: 'stop-profit', part: 'all' },
    stop,
    () => undefined,
    ignoreOutcome,
  );
  expect(outcome).toMatchObject({ status: 'rejected', error: new OutdatedError(), done: 0 });
});

test('adding funds does not restore a range that another device has changed', async () => {
  const add = (bot: ExchangeOrder) =>
    adjustGrid(bot, addFundsParams(bot, { investment: '100' }), ignoreOutcome);
  expect(await add(await withPriceInRange('future_grid_v4'))).toMatchObject({ status: 'accepted' });
  const bot = await runningBotForTests('future_grid_v4');
  const range = {
    ...currentRangeOf(bot),
    top: String(Number(currentRangeOf(bot).top) * 1.1),
    is_reinvest: false,
  };
  const otherDeviceChange = { type: 'adjust_params', quote_investment: '100', ...range } as const;
  expect(await adjustGrid(bot, otherDeviceChange, ignoreOutcome)).toMatchObject({ status: 'accepted' });
  expect(await add(bot)).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError), done: 0 });
});

test('does not close a loan that was renewed while the user read when it ends', async () => {
  const loan = await runningBotForTests('bitfinex_certificate');
  const data = botData(loan);
  const hm_order_data = { ...data, next_recur_timestamp: Number(data.next_recur_timestamp) - 86_400 };
  const beforeRenewal = { ...loan, originOrderData: { ...loan.originOrderData, hm_order_data } };
  const options = { onOutcome: ignoreOutcome };
  const rejected = { status: 'rejected', error: expect.any(OutdatedError), done: 0 };
  expect(await cancelSingleOrder(beforeRenewal, options)).toMatchObject(rejected);
  expect(await cancelSingleOrder(loan, options)).toMatchObject({ status: 'accepted' });
});

/** Bot of the current trial, whose price `tryAllPrices` changes. */
const currentTrial: { bot?: ExchangeOrder } = {};
/** For `tryAllPrices`, which passes `whileReading`: that changes the price while the confirmation is open. */
const priceTrialOf = (name: keyof typeof changes, type: string, worse: PriceTrial['worse']): PriceTrial => ({
  worse,
  act: async (whileReading) => {
    currentTrial.bot = await withPriceInRange(type);
    return changes[name](currentTrial.bot, () => defer(() => whileReading().then(() => true)));
  },
});
/** Loads a futures martingale, and changes values of its coin in all responses. */
const martingaleWith = async (fields: Data) => {
  const { get } = Network;
  onTestFinished(() => void Object.assign(Network, { get }));
  const addFields = (name: string, value: unknown) =>
    name === 'portfolio' ? toRecordList(value).map((coin) => ({ ...coin, ...fields })) : value;
  Network.get = (options) =>
    get(options).pipe(map((response) => JSON.parse(JSON.stringify(response ?? null), addFields)));
  const bot = await firstValueFrom(readBot(await runningBotForTests('futures_martingale')));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
// Each change must be sent if the price hardly moves, but not if the price fails to load, never arrives, or gets 5 % worse.
tryAllPrices(
  {
    addition: priceTrialOf('addition', 'future_grid_v4', 0.95),
    reduction: priceTrialOf('reduction', 'future_grid_v4', 1.05),
    'other range': priceTrialOf('other range', 'grid_v5', 0.95),
    'opening a round': {
      worse: 1.05,
      act: async (whileReading) => {
        // The bot opens no rounds above this price. The trial raises it to 105.
        currentTrial.bot = await martingaleWith({ stop_scaling_price: '103' });
        setPrice(currentTrial.bot, 100);
        await whileReading();
        return openRound(currentTrial.bot);
      },
    },
  },
  async (factor) => {
    if (currentTrial.bot) setPrice(currentTrial.bot, priceOf(currentTrial.bot) * factor);
  },
);

test.each([
  // The app sends the request, and the sandbox rejects it.
  ['inside', {}, 'no round waits'],
  ['above', { stop_scaling_price: '90' }, 'bot.futures.grid.move.check.title'],
  ['below', { stop_scaling_price_bottom: '110' }, 'bot.futures.grid.move.check.title'],
])('opens a round only inside the price range: the price is %s it', async (_, range, rejection) => {
  const bot = await martingaleWith(range);
  setPrice(bot, 100);
  const message = expect.stringContaining(rejection);
  expect(await openRound(bot)).toMatchObject({ status: 'rejected', error: { message } });
});
