import { defer, map, type Observable, of, switchMap, timer } from 'rxjs';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { OutdatedError } from '@/change/checks';
import { type PriceTrial, testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { Network } from '@/network/request/Network';
import { adjustGrid } from './adjust/adjustFuturesGrid';
import { adjustSpotGrid } from './adjust/adjustSpotGrid';
import { gridWithPriceInRange, priceOf, setPrice } from './botPricesForTests';
import { addFundsParams } from './position/add';
import { reducePosition } from './position/reduce';
import { runningBotForTests } from './runningBotForTests';
import { changeHedgeStop } from './stops/hedgeStops';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(mockTickerService);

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
  async (name, type, factor, expectedStatus) => {
    const bot = await gridWithPriceInRange(type);
    const outcome = await changes[name](bot, movePriceAndConfirm(bot, factor));
    expect(outcome.status).toBe(expectedStatus);
    // `done` is the number of requests that were accepted.
    const rejection = outcome.status === 'rejected' ? [outcome.done, String(outcome.error)] : [];
    expect(rejection).toEqual(expectedStatus === 'rejected' ? [0, String(new OutdatedError())] : []);
  },
);

test('does not send a new range if the price falls during a slow final check', async () => {
  const bot = await gridWithPriceInRange('grid_v5');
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
    // Ignores the outcome, instead of showing it.
    () => {},
  );
  expect(outcome).toMatchObject({ status: 'rejected', error: new OutdatedError(), done: 0 });
});

/** Bot of the current trial: loaded by `act`, which `testNothingSentAtWorsePrice` calls before it changes the price. */
let trialBot: ExchangeOrder | undefined;

/**
 * `testNothingSentAtWorsePrice` calls `act` several times. Its argument `whileReading` changes the price, or makes it fail to load, while the user
 * reads the confirmation. `worse` is a price factor that is bad for the user.
 */
const priceTrialOf = (name: keyof typeof changes, type: string, worse: PriceTrial['worse']): PriceTrial => ({
  worse,
  act: async (whileReading) => {
    trialBot = await gridWithPriceInRange(type);
    const confirmAfterReading = () => defer(() => whileReading().then(() => true));
    return changes[name](trialBot, confirmAfterReading);
  },
});
// Each change must be sent if the price hardly moves, but not if the price fails to load, never arrives, or gets 5 % worse.
testNothingSentAtWorsePrice(
  {
    addition: priceTrialOf('addition', 'future_grid_v4', 0.95),
    reduction: priceTrialOf('reduction', 'future_grid_v4', 1.05),
    'other range': priceTrialOf('other range', 'grid_v5', 0.95),
  },
  async (factor) => {
    if (trialBot) setPrice(trialBot, priceOf(trialBot) * factor);
  },
);
