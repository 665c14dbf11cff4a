/*
 * Checks what the app does at its next start about bot changes that take two steps, of which the
 * first took effect. A test starts a bot, makes the server drop the second request or holds back
 * its response, waits until the server shows the result of the first one, and closes the app.
 * After the restart, it expects a notice about the half-done change, or none if the whole change
 * has succeeded. The server's state decides when a test goes on, so that the app isn't closed too
 * early.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { botData } from '@/bot/card/botState';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { addFundsParams } from '@/bot/change/position/add';
import { reducePosition } from '@/bot/change/position/reduce';
import { readBot } from '@/bot/change/readBot';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import * as notices from '@/component/alert/showPersistentNotice';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { restartsForTests } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

/**
 * Registers the hooks that give each test its own sandbox. `sandbox` is a function because the
 * sandbox doesn't exist yet when this line runs.
 */
const { sandbox, closeApp, restartApp } = restartsForTests();

const ignoreOutcome = () => {};
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const readLatestBot = async (reference: { id: string; orderType: string }) => {
  const bot = await firstValueFrom(readBot(reference));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
const startBot = async (request: OrderRequest) => {
  const { orderId: id = '', orderType } = await firstValueFrom(createOrder(request));
  return readLatestBot({ id, orderType });
};
/** Publishes the current price to the app, and returns it multiplied by `factor`. */
const botPriceAt = async (factor: number) => {
  const { base: b, quote: q } = perpetual;
  const p = await firstValueFrom(querySymbolTicker(b, q));
  // The price is fed in by hand, so that the app's ticker has the same value as the server.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
  // Rounded to a whole number: a price of 50,001 and a factor of 0.9 give "45001".
  return String(Math.round(p * factor));
};
/** Starts a futures grid, and sets its stop-loss after a profit. */
const startGridWithStop = async (stop: StopResult) => {
  const range = {
    top: await botPriceAt(1.4),
    bottom: await botPriceAt(0.6),
    row: 20,
    grid_type: 'geometric',
  };
  const grid = { ...perpetual, ...range, trend: 'long', leverage: '2', quote_investment: '600' };
  const bot = await startBot({ gridProParam: { type: 'future_grid_v4', ...grid } });
  // Makes the long grid gain before its stop-loss is set. `botPriceAt(1)` below is called only to
  // publish the new price.
  await sandbox().movePrice('BTC', 1.08);
  await botPriceAt(1);
  await changeStop(bot, 'stop-loss', stop, () => undefined, ignoreOutcome);
  // Read again, as `bot` was read before the stop-loss was set.
  return readLatestBot(bot);
};
const stopAt = async (factor: number) => ({ stop_type: 'price', price: await botPriceAt(factor) }) as const;

/** Changes of a grid that remove its stop-loss first, by their names in notices. `path`: where the change itself is sent. */
const changesWithoutStop = {
  'Reinvest the profit': {
    path: 'adjust_params',
    start: () => startGridWithStop({ stop_type: 'profit_ratio', price: '0.005' }),
    // `true`: the user has agreed to remove the stop-loss.
    change: (bot: ExchangeOrder) => commitReinvestment(bot, true, ignoreOutcome),
  },
  'Add money': {
    path: 'adjust_params',
    // The stop-loss price is worked out before the price moves. If BTC starts at 100, the
    // stop-loss is at 90, and the price then rises to 108. The condition below is 0.8 × 108 =
    // 86.4, which is lower than the stop-loss, so the two conflict.
    start: async () => startGridWithStop(await stopAt(0.9)),
    change: async (bot: ExchangeOrder) => {
      const addition = addFundsParams(bot, { investment: '100', condition: await botPriceAt(0.8) });
      return adjustGrid(bot, addition, ignoreOutcome, { conflictingStop: 'stop-loss' });
    },
  },
  Reduce: {
    path: 'reduce',
    start: async () => startGridWithStop(await stopAt(0.9)),
    change: async (bot: ExchangeOrder) => {
      const reduction = { amount: '0.001', condition: await botPriceAt(0.8) };
      const risks = { conflictingStop: 'stop-loss' } as const;
      return reducePosition(bot, reduction, () => of(true), ignoreOutcome, risks);
    },
  },
};

/** Closes the app, and starts it again once the running change has ended: it would block those of the next test's bot. */
const restartDuring = async (runningChange: Promise<unknown>, releaseResponse?: () => void) => {
  // Comes before the response is released, so that the response reaches an app that has already
  // been closed.
  closeApp();
  releaseResponse?.();
  await runningChange;
  restartApp();
};

/**
 * Asks the server again and again, because the app removes the stop-loss while its change is still
 * running. A missing and an empty value both pass.
 */
const waitUntilStopIsRemoved = (bot: ExchangeOrder) =>
  vi.waitFor(async () => expect(botData(await readLatestBot(bot)).loss_stop).toBeFalsy(), 5000);
/** Notices about single changes. Plain texts are about earlier tests, whose bots had the same id. */
const watchBotNotices = () => {
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  return () => showNotice.mock.calls.flatMap(([notice]) => (typeof notice === 'string' ? [] : notice));
};

test.each(Object.entries(changesWithoutStop))(
  'reports after a restart that the stop-loss is gone, if the change itself did not reach the server: %s',
  async (name, { path, start, change }) => {
    const bot = await start();
    expect(Number(botData(bot).loss_stop)).toBeGreaterThan(0);
    const shownNotices = watchBotNotices();
    const address = `/tradingBotApiHost/future_grid_v4/${bot.id}/${path}/`;
    // Drops the request of the change itself, while the removal of the stop-loss still gets
    // through.
    await sandbox().simulate('faults', { path: address, kind: 'drop', times: 1 });
    const runningChange = change(bot);
    await waitUntilStopIsRemoved(bot);
    await restartDuring(runningChange);
    const message = { title: `BTC/USDT · ${name}`, content: expect.stringContaining('was taken off') };
    // The list has to contain this one notice and no other, as `toMatchObject` also compares the
    // lengths of arrays.
    await vi.waitFor(() => expect(shownNotices()).toMatchObject([message]), 10_000);
  },
);

test.each(Object.entries(changesWithoutStop))(
  'reports nothing after a restart, if the stop-loss was removed and the change has succeeded: %s',
  async (_, { path, start, change }) => {
    const bot = await start();
    expect(Number(botData(bot).loss_stop)).toBeGreaterThan(0);
    const shownNotices = watchBotNotices();
    // The app is closed before it gets the response.
    const releaseResponse = holdResponse(`/future_grid_v4/${bot.id}/${path}/`);
    const runningChange = change(bot);
    // Goes on once the response is held back, so the app is closed with the change done but
    // unconfirmed.
    await releaseResponse.held;
    await waitUntilStopIsRemoved(bot);
    await restartDuring(runningChange, releaseResponse);
    // Enough time for a needless notice.
    await new Promise((resolve) => setTimeout(resolve, 1500));
    expect(shownNotices()).toEqual([]);
  },
);

test('offers after a restart to change the coins of a basket, if only its new rule was set', async () => {
  const coins = (bitcoin: string, ether: string) => [
    { base: 'BTC', percent: bitcoin },
    { base: 'ETH', percent: ether },
  ];
  const rule = (rebalance_param: string) => ({
    rebalance_enabled: true,
    rebalance_trigger_type: 'threshold',
    rebalance_param,
  });
  const bot = await startBot({
    smartRebalance: { quote: 'USDT', investment: '200', portfolio: coins('0.9', '0.1'), ...rule('0.01') },
  });
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/update_portfolio`;
  await sandbox().simulate('faults', { path, kind: 'drop', times: 1 });
  // The rule goes from 0.01 to 0.03, and the shares from 0.9 and 0.1 to 0.5 each. The rule
  // arrives, while the request for the coins is dropped.
  const runningChange = changeBasket(bot, { portfolio: coins('0.5', '0.5'), rule: rule('0.03') });
  const basket = async () => (await readLatestBot(bot)).exchangeSROrder;
  await vi.waitFor(async () => expect((await basket())?.rebalanceParam).toBe('0.03'), 5000);
  await restartDuring(runningChange);
  // The notice's button sends the coins again, and that request must get through.
  sandbox().faults.clear();
  await vi.waitFor(() => expect(showNotice).toHaveBeenCalledOnce(), 5000);
  const [notice] = showNotice.mock.calls[0] ?? [];
  expect(notice).toMatchObject({ title: 'BTC, ETH · Coins and shares' });
  if (typeof notice === 'object') notice.next?.open();
  await vi.waitFor(
    async () => expect((await basket())?.coins.map(({ percent }) => Number(percent))).toEqual([0.5, 0.5]),
    5000,
  );
});
