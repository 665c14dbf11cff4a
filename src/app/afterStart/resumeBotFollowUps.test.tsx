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
import { notifyUserChange } from '@/network/user/userChange';
import { restartsForTests } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { sandbox, restart } = restartsForTests();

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
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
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
  await sandbox().movePrice('BTC', 1.08);
  await botPriceAt(1);
  await changeStop(bot, 'stop-loss', stop, () => undefined, ignoreOutcome);
  return readLatestBot(bot);
};
const stopAt = async (factor: number) => ({ stop_type: 'price', price: await botPriceAt(factor) }) as const;

/** Changes of a grid that remove its stop-loss first. */
const changesWithoutStop = {
  'Reinvest the profit': {
    path: 'adjust_params',
    start: () => startGridWithStop({ stop_type: 'profit_ratio', price: '0.005' }),
    // `true`: the user has agreed to remove the stop-loss.
    change: (bot: ExchangeOrder) => commitReinvestment(bot, true, ignoreOutcome),
  },
  'Add money': {
    path: 'adjust_params',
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

/** Closes the app during a change. `release` ends a request that a test has delayed. */
const restartDuring = async (change: Promise<unknown>, release?: () => void) => {
  notifyUserChange();
  release?.();
  // All tests have bots with the same ids, so a running change would block those of the next test.
  await change;
  restart();
};

test.each(
  Object.entries(changesWithoutStop).flatMap(([name, about]) =>
    [false, true].map((hasArrived) => ({ name, hasArrived, ...about })),
  ),
)(
  'reports after a restart that a stop-loss was removed in vain, unless the change arrived: $name (arrived: $hasArrived)',
  async ({ name, hasArrived, path, start, change }) => {
    const bot = await start();
    expect(Number(botData(bot).loss_stop)).toBeGreaterThan(0);
    const showNotice = vi.spyOn(notices, 'showPersistentNotice');
    const address = `/future_grid_v4/${bot.id}/${path}/`;
    if (!hasArrived)
      await sandbox().simulate('faults', { path: `/tradingBotApiHost${address}`, kind: 'drop', times: 1 });
    // The app is closed before it gets the response, or during the search for a lost request.
    const release = hasArrived ? holdResponse(address) : undefined;
    const changing = change(bot);
    await release?.held;
    await vi.waitFor(async () => expect(botData(await readLatestBot(bot)).loss_stop).toBeFalsy(), 5000);
    await restartDuring(changing, release);
    // Enough time for a needless notice.
    if (hasArrived) await new Promise((resolve) => setTimeout(resolve, 1500));
    const message = { title: `BTC/USDT · ${name}`, content: expect.stringContaining('was taken off') };
    const findNotice = () => {
      // Plain texts only warn of unanswered changes in earlier tests, whose bots had the same id.
      const shown = showNotice.mock.calls.flatMap(([notice]) => (typeof notice === 'string' ? [] : notice));
      expect(shown).toMatchObject(hasArrived ? [] : [message]);
    };
    await vi.waitFor(findNotice, 10_000);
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
  const changing = changeBasket(bot, { portfolio: coins('0.5', '0.5'), rule: rule('0.03') });
  const basket = async () => (await readLatestBot(bot)).exchangeSROrder;
  await vi.waitFor(async () => expect((await basket())?.rebalanceParam).toBe('0.03'), 5000);
  await restartDuring(changing);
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
