/*
 * Checks that a bot is only requested if the price the user agreed to still holds when the request
 * is about to leave. The tests open the real form, move the ticker price while the mocked
 * confirmation or a delayed check is pending, and count the calls of the mocked `createOrder`.
 * Most cases go through `startAfter`, which fills in the form and submits it. The stop-limit test
 * has no confirmation and drives the page itself.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import { defer, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { createOrder } from '@/bot/create/createOrder';
import { newBotLockKey } from '@/bot/create/startBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { isBusy } from '@/change/busy';
import { testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { botKinds, type FormKey } from './botKinds';
import { confirmBot } from './confirmBot';
import CreateBotDetails from './CreateBotDetails';

// Only `createOrder` is replaced; the other exports of the module keep their real behaviour.
vi.mock('@/bot/create/createOrder', async (load) => ({
  ...(await load<object>()),
  createOrder: vi.fn(),
}));
// Replaced so that each test decides what happens between the opening of the confirmation and its
// answer.
vi.mock('./confirmBot', () => ({ confirmBot: vi.fn() }));
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
const { simulate } = exchangeForTests();

// Decimals of amounts and costs.
const decimals = { amount: 6, precisionCost: 2 };
const spot = pairForTests('BTC/USDT', decimals);
const perpetual = pairForTests('BTC.PERP/USDT', decimals);
const ether = pairForTests('ETH/USDT', decimals);
const pairs = [spot, perpetual, ether];

/** Tickers in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change. */
const setPrice = (price: number) =>
  getTickerSocket().handleTickerData(
    pairs.map(({ base: b, quote: q }) => ({ e: 'velkor.v2', b, q, p: price, u: price, c: 0 })),
  );

beforeEach(() => {
  vi.mocked(confirmBot).mockReset();
  // Only users with a trading key count as signed in.
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  // Has to run before a page opens, because the button of the form asks guests to sign in instead
  // of submitting.
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  vi.mocked(createOrder)
    .mockReset()
    .mockReturnValue(of({ status: 'open', orderId: '7', orderType: 'grid_v5', orderData: {} }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  // Each test starts at this price, so 63,000 is a rise of 5% and 57,000 a fall of 5%.
  setPrice(60_000);
  mockTickerService();
});

const waitLimit = { timeout: 15_000 };

/** Fills in the form of a kind with the given settings, and runs `whileReading` while the user reads the confirmation. */
const startAfter = async (key: FormKey, data: object | undefined, whileReading: () => Promise<unknown>) => {
  const kind = botKinds.find((candidate) => candidate.key === key);
  if (!kind) throw new Error(`${key} has no form`);
  const { base, quote } = kind.pair === 'spot' ? spot : perpetual;
  const record = { hm_order_id: '1', hm_order_type: kind.type, base, quote };
  // Without settings there is no order to copy, and the form opens with its own defaults.
  const order = data && convertToExchangeOrder({ ...record, hm_order_data: { base, quote, ...data } });
  // The empty page below the form.
  const Start = () => null;
  const user = await openPageForTests({ Start, CreateBotDetails }, 'CreateBotDetails', {
    botType: key,
    params: order && { type: kind.type, value: { order } },
  });
  // `defer` runs the callback on subscription, and the user's "yes" follows only after
  // `whileReading` has finished. So the price changes after the confirmation got its rows, but
  // before the checks that come after it.
  vi.mocked(confirmBot).mockImplementation(() =>
    defer(async () => {
      await whileReading();
      return true;
    }),
  );
  // The investment of a hedge grid comes from the given settings.
  const amount = key === 'future_hedge_grid' ? undefined : /^(Investment|Each purchase|Each part buys for)$/;
  if (amount) await user.type(await screen.findByRole('textbox', { name: amount }, waitLimit), '2000');
  /** Repeats the tap until fee rate and minimum investment have loaded. */
  const submit = () => {
    // Counted anew for each submission, so that a second one isn't satisfied by the confirmation
    // of the first.
    const previousCalls = vi.mocked(confirmBot).mock.calls.length;
    return waitFor(async () => {
      await user.click(screen.getByText(/^(Create the bot|Buy for|Invest \d)/));
      // The lock is held until the attempt has ended, including the checks after the confirmation.
      // Looking at the calls earlier could lead to another tap during a running attempt.
      await waitFor(() => expect(isBusy(newBotLockKey)).toBe(false), waitLimit);
      // A tap that was stopped before the confirmation leaves the count unchanged, so this fails
      // and `waitFor` taps again. Once the confirmation has opened, the loop ends, whether or not
      // a request followed.
      expect(vi.mocked(confirmBot).mock.calls).toHaveLength(previousCalls + 1);
    }, waitLimit);
  };
  await submit();
  // The number of requests is fixed here; calling `submit` again doesn't change it.
  return { requestCount: vi.mocked(createOrder).mock.calls.length, submit };
};

const range = { top: '90000', bottom: '40000', row: 20, grid_type: 'arithmetic', trend: 'long' };
/** One of the two grids of a hedge. */
const leg = { ...range, quote_investment: '2000', leverage: '2', status: 'running' };
const hedge = { long: leg, short: { ...leg, trend: 'short' } };
const twapOrder = { side: 'buy', total_times: 2, interval: 600, total_volume: '0' };
/**
 * The lower limit is just below the starting price: 60,000 is inside the grid, 59,600 is outside.
 */
const infinityGrid = { bottom: '59700', profit_per_grid: '0.01', grid_type: 'geometric' };

// Name, kind, settings, price at the confirmation, and whether the request is sent. The price is 60,000 before.
test.each<[string, FormKey, object | undefined, number, 'sent' | 'not sent']>([
  ['a grid with a similar price', 'grid_v5', range, 60_100, 'sent'],
  ['a grid that would start at another price', 'grid_v5', range, 63_000, 'not sent'],
  ['a grid beyond its stop-loss', 'grid_v5', { ...range, loss_stop: '59700' }, 59_600, 'not sent'],
  ['a grid with a trigger price', 'grid_v5', { ...range, condition: '66000' }, 63_000, 'sent'],
  ['a grid whose trigger price was passed', 'grid_v5', { ...range, condition: '62000' }, 63_000, 'not sent'],
  ['a grid outside its range', 'ig', infinityGrid, 59_600, 'not sent'],
  ['a changed liquidation price', 'future_grid_v4', { ...range, leverage: '2' }, 57_000, 'not sent'],
  ['two changed liquidation prices', 'future_hedge_grid', hedge, 63_000, 'not sent'],
  ['a futures martingale', 'futures_martingale', undefined, 57_000, 'not sent'],
  ['a martingale without fixed prices', 'martingale_single', undefined, 57_000, 'sent'],
  ['recurring purchases at any price', 'aip', undefined, 63_000, 'sent'],
  ['an order in parts at any price', 'twap', twapOrder, 63_000, 'sent'],
  ['an arbitrage with a similar price', 'fsa', undefined, 60_100, 'sent'],
  ['an arbitrage with a changed liquidation price', 'fsa', undefined, 57_000, 'not sent'],
])('validates the price again after the confirmation: %s', async (_, key, data, price, expected) => {
  // For example, a trigger of 62,000 lies above the starting price of 60,000 but below 63,000, so
  // it was passed while the user was reading, and no request is expected. A trigger of 66,000 is
  // still ahead, and the request is sent.
  const { requestCount } = await startAfter(key, data, async () => setPrice(price));
  expect(requestCount).toBe(expected === 'sent' ? 1 : 0);
});

test.each<[FormKey, object | undefined]>([
  ['future_grid_v4', { ...range, leverage: '2' }],
  ['future_hedge_grid', hedge],
  ['futures_martingale', undefined],
])('after an outdated confirmation, %s shows the current liquidation price', async (key, data) => {
  // Moves the simulated exchange and the ticker together, as the form may use figures from either.
  // A factor of 1.05 sets the ticker to 63,000.
  const movePrice = async (factor: number) => {
    await simulate('price', { coin: 'BTC', factor });
    // Lets the exchange react to the new price.
    await simulate('clock', { shift: 2000 });
    setPrice(60_000 * factor);
  };
  const { requestCount, submit } = await startAfter(key, data, () => movePrice(1.05));
  expect(requestCount).toBe(0);
  await submit();
  // The mock keeps the rows of both confirmations: the first was built at 60,000, the second after
  // the price had moved.
  const [first, second] = vi
    .mocked(confirmBot)
    .mock.calls.map(([{ rows }]) => rows.find(({ title }) => title === 'Liquidation price')?.value);
  // Without a digit in both values, a placeholder next to a real price would pass as a change.
  expect(first).toMatch(/\d/);
  expect(second).toMatch(/\d/);
  expect(second).not.toBe(first);
  // Restores the exchange's price for the next case.
  await simulate('price', { coin: 'BTC', factor: 1 / 1.05 });
});

test.each<[FormKey, object]>([
  ['grid_v5', range],
  ['future_grid_v4', { ...range, leverage: '2' }],
])(
  '%s: sends nothing if the price falls while a check after the confirmation is pending',
  async (key, data) => {
    const { requestCount } = await startAfter(key, data, async () => {
      const delayedResponse = {
        path: '/publicApiHost/symbol_status/',
        kind: 'lateAnswer',
        delay: 2500,
        times: 1,
      } as const;
      await simulate('faults', delayedResponse);
      // Not awaited, so the confirmation is answered at once and the check starts. The price falls
      // after 1.5 seconds, while the answer is held back for 2.5 seconds, so only a look at the
      // price after that check can notice it.
      setTimeout(() => setPrice(54_000), 1500);
    });
    expect(requestCount).toBe(0);
  },
);

// There is no confirmation: the price changes while a check is pending.
test.each([
  [60_100, 1],
  [61_500, 0],
])(
  'a stop-limit order with a trigger of 61,000 at a price of %d: %d requests',
  async (price, requestCount) => {
    const record = { hm_order_id: '1', hm_order_type: 'stopLimit', base: spot.base, quote: spot.quote };
    const order = convertToExchangeOrder({
      ...record,
      hm_order_data: { side: 'buy', stop: '61000', limit: '62000' },
    });
    if (!order) throw new Error('no order');
    const Start = () => null;
    const user = await openPageForTests({ Start, CreateBotDetails }, 'CreateBotDetails', {
      botType: 'stopLimit',
      params: { type: 'stopLimit', value: { order } },
    });
    await user.type(await screen.findByRole('textbox', { name: 'Amount' }, waitLimit), '0.01');
    const delayedResponse = {
      path: '/publicApiHost/symbol_status/',
      kind: 'lateAnswer',
      delay: 1500,
      times: 1,
    };
    // Set before the tap, so that the check it triggers is the one that is delayed.
    await simulate('faults', delayedResponse);
    const button = await screen.findByText(/^Buy 0.01/, undefined, waitLimit);
    // Taps until the lock is taken, which shows that an attempt is running. Only then may the
    // price change, or it would already apply when the checks begin.
    await waitFor(async () => {
      await user.click(button);
      expect(isBusy(newBotLockKey)).toBe(true);
    }, waitLimit);
    // At 60,100 the trigger of 61,000 is still ahead, so one request is expected. At 61,500 it has
    // been passed, so none is.
    setPrice(price);
    await waitFor(() => expect(isBusy(newBotLockKey)).toBe(false), waitLimit);
    expect(createOrder).toHaveBeenCalledTimes(requestCount);
  },
);

/**
 * Carries the price from one change to the next, as the factors are relative: 0.95 turns 60,000
 * into 57,000, which is below the stop-loss of 58,000.
 */
let price = 60_000;
// Expects no request if the price can't be loaded or falls by 5%, below the stop-loss, before the confirmation.
testNothingSentAtWorsePrice(
  {
    'a grid beyond its stop-loss': {
      worse: 0.95,
      act: async (whileReading) => {
        // Runs several times in one test.
        cleanup();
        // Clears the calls of the previous run; `startAfter` then sets the answer again.
        vi.mocked(confirmBot).mockReset();
        // The actual function, as `testNothingSentAtWorsePrice` counts the sent requests.
        const { createOrder: send } =
          await vi.importActual<typeof import('@/bot/create/createOrder')>('@/bot/create/createOrder');
        // Replaces the fixed answer from `beforeEach`, and has to do so before the form is
        // submitted.
        vi.mocked(createOrder).mockImplementation(send);
        await startAfter('grid_v5', { ...range, loss_stop: '58000' }, whileReading);
      },
    },
  },
  async (factor) => {
    price *= factor;
    setPrice(price);
  },
);
