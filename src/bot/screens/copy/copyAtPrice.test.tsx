import { defer, firstValueFrom, from, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import { startCopy } from '@/bot/copy/startCopy';
import { publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { OutdatedError } from '@/change/checks';
import { PricesUnavailableError } from '@/change/requireLivePrice';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { latestPrice } from '@/market/ticker/latestPrice';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn() }));
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
const { simulate } = exchangeForTests();
beforeEach(() => void vi.mocked(confirmBot).mockReset());

const choice = { amount: '900', isCompounding: false, takeProfit: '', stopLoss: '' };
/** Reads a bot that a sandbox user has published: "Calm waters" is a spot grid, "Uphill" a futures grid. */
const readPublished = async (requestedName: string) => {
  const { rows } = await firstValueFrom(getHotBotRankList());
  const listed = rows.find(({ name }) => name === requestedName);
  const bot = listed && (await firstValueFrom(from(publishedBot(listed).queryFn())));
  if (!bot) throw new Error(`${requestedName} can not be read`);
  return bot;
};

test('rejects copying a spot grid if the streamed price is outdated', async () => {
  const bot = await readPublished('Calm waters');
  const { base: b, quote: q } = bot.order;
  const price = Number(await firstValueFrom(queryCurrentPrice(b, q)));
  const copyAt = (p: number) => {
    // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
    vi.mocked(confirmBot).mockReturnValue(of(true));
    return startCopy(bot, choice, { problemOf: () => undefined, onCreated: () => {} });
  };
  // The streamed price is 10% above the current one.
  expect(await copyAt(price * 1.1)).toMatchObject({
    status: 'rejected',
    error: new PricesUnavailableError(),
  });
  expect(await copyAt(price)).toMatchObject({ status: 'accepted' });
});

test('copies a futures grid only if the price is still near that of the displayed liquidation price', async () => {
  const bot = await readPublished('Uphill');
  const { base, quote } = bot.order;
  const price = Number(await firstValueFrom(queryCurrentPrice(base, quote)));
  const setPrice = (p: number) =>
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: quote, p, u: p, c: 0 }]);
  /** Copies at the last price that was set. It changes to `priceAfter` while the user confirms. */
  const copy = (priceAfter: number) => {
    vi.mocked(confirmBot).mockImplementation(() =>
      defer(async () => {
        setPrice(priceAfter);
        return true;
      }),
    );
    return startCopy(bot, choice, { problemOf: () => undefined, onCreated: () => {} });
  };
  const displayedLiquidations = () =>
    vi
      .mocked(confirmBot)
      .mock.calls.map(([sheet]) => sheet.rows.find(({ title }) => /iquidation/.test(title))?.value);

  // Without a price, the copy is rejected before the confirmation.
  expect(latestPrice(bot.order)).toBeUndefined();
  expect(await copy(price)).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/price/) },
  });
  expect(displayedLiquidations()).toEqual([]);

  setPrice(price);
  // From now on, the ticker service returns the streamed prices, too.
  mockTickerService();
  // The price falls by 15% while the user confirms.
  expect(await copy(price * 0.85)).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/changed/) },
  });

  // The next attempt shows the current liquidation price.
  await simulate('price', { coin: base.replace('.PERP', ''), factor: 0.85 });
  // Lets the exchange react to the new price.
  await simulate('clock', { shift: 2000 });
  expect(await copy(price * 0.851)).toMatchObject({ status: 'accepted' });
  const [first, second] = displayedLiquidations();
  expect([first, second]).toEqual([expect.stringMatching(/\d/), expect.stringMatching(/\d/)]);
  expect(second).not.toBe(first);
});

// Copies a record that differs from the server's, as if the leader had changed the bot after it was loaded. Each row has what
// has changed, the name of the bot, the changed fields of its record, and those of the server's data within it.
test.each<[string, string, object, object?]>([
  ['nothing', 'Uphill', {}],
  ['the leverage', 'Uphill', { leverage: 50 }],
  ['the range', 'Uphill', { low: 1 }],
  ['nothing', 'Calm waters', {}],
  ['the range', 'Calm waters', { low: 1 }],
  ['the number of rows', 'Calm waters', { number: 3 }],
  ['the trailing range', 'Calm waters', {}, { moving_trailing_up_param: '0.005' }],
])('copies only unchanged settings (changed: %s of %s)', async (_, name, changedFields, data) => {
  const bot = await readPublished(name);
  const { base: b, quote: q } = bot.order;
  const p = Number(await firstValueFrom(queryCurrentPrice(b, q)));
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
  vi.mocked(confirmBot).mockReturnValue(of(true));
  const changedOrder: ExchangeOrder = {
    ...bot.order,
    originOrderData: { ...bot.order.originOrderData, hm_order_data: { ...botData(bot.order), ...data } },
  };
  const order: ExchangeOrder = changedOrder.exchangeGridV4FuturesOrder
    ? {
        ...changedOrder,
        exchangeGridV4FuturesOrder: { ...changedOrder.exchangeGridV4FuturesOrder, ...changedFields },
      }
    : changedOrder.exchangeGridV5Order
      ? { ...changedOrder, exchangeGridV5Order: { ...changedOrder.exchangeGridV5Order, ...changedFields } }
      : changedOrder;
  const outcome = await startCopy({ ...bot, order }, choice, {
    problemOf: () => undefined,
    onCreated: () => {},
  });
  const isSame = !Object.keys({ ...changedFields, ...data }).length;
  expect(outcome).toMatchObject(isSame ? { status: 'accepted' } : { error: new OutdatedError() });
});

test.each(['Uphill', 'Calm waters'])(
  'rejects copying %s if its running state has changed since it was loaded',
  async (name) => {
    const bot = await readPublished(name);
    const { base: b, quote: q } = bot.order;
    const p = Number(await firstValueFrom(queryCurrentPrice(b, q)));
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
    const order = { ...bot.order, isRunning: !bot.order.isRunning };
    const outcome = await startCopy({ ...bot, order }, choice, {
      problemOf: () => undefined,
      onCreated: () => {},
    });
    expect(outcome).toMatchObject({ status: 'rejected', error: new OutdatedError() });
    expect(confirmBot).not.toHaveBeenCalled();
  },
);
