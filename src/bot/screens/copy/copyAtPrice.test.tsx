import { defer, firstValueFrom, from, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import { startCopy } from '@/bot/copy/startCopy';
import { type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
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

/** Streams a price of the bot's pair. */
const streamPrice = ({ order }: PublishedBot, price: number) =>
  // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
  getTickerSocket().handleTickerData([
    { e: 'velkor.v2', b: order.base, q: order.quote, p: price, u: price, c: 0 },
  ]);
/** Current price on the server. */
const requestPrice = async ({ order }: PublishedBot) =>
  Number(await firstValueFrom(queryCurrentPrice(order.base, order.quote)));
const copy = (bot: PublishedBot) =>
  startCopy(bot, choice, { problemOf: () => undefined, onCreated: () => {} });

test('rejects copying a spot grid if the streamed price is outdated', async () => {
  const bot = await readPublished('Calm waters');
  const price = await requestPrice(bot);
  vi.mocked(confirmBot).mockReturnValue(of(true));
  // The streamed price is 10% above the current one.
  streamPrice(bot, price * 1.1);
  expect(await copy(bot)).toMatchObject({ status: 'rejected', error: new PricesUnavailableError() });
  streamPrice(bot, price);
  expect(await copy(bot)).toMatchObject({ status: 'accepted' });
});

test('rejects copying a futures grid without a price before the user confirms it', async () => {
  const bot = await readPublished('Uphill');
  expect(latestPrice(bot.order)).toBeUndefined();
  expect(await copy(bot)).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/price/) },
  });
  expect(confirmBot).not.toHaveBeenCalled();
});

test('rejects copying a futures grid if the price falls by 15% while the user confirms its liquidation price', async () => {
  const bot = await readPublished('Uphill');
  const price = await requestPrice(bot);
  const confirmWhilePriceChangesTo = (newPrice: number) =>
    vi.mocked(confirmBot).mockImplementation(() =>
      defer(async () => {
        streamPrice(bot, newPrice);
        return true;
      }),
    );
  streamPrice(bot, price);
  // From now on, the ticker service returns the streamed prices, too.
  mockTickerService();
  confirmWhilePriceChangesTo(price * 0.85);
  expect(await copy(bot)).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringMatching(/changed/) },
  });

  // The next attempt shows the current liquidation price.
  await simulate('price', { coin: bot.order.base.replace('.PERP', ''), factor: 0.85 });
  // Lets the exchange react to the new price.
  await simulate('clock', { shift: 2000 });
  confirmWhilePriceChangesTo(price * 0.851);
  expect(await copy(bot)).toMatchObject({ status: 'accepted' });
  const [first, second] = vi
    .mocked(confirmBot)
    .mock.calls.map(([sheet]) => sheet.rows.find(({ title }) => /iquidation/.test(title))?.value);
  expect([first, second]).toEqual([expect.stringMatching(/\d/), expect.stringMatching(/\d/)]);
  expect(second).not.toBe(first);
});

test.each(['Uphill', 'Calm waters'])('copies %s if its settings are unchanged', async (name) => {
  const bot = await readPublished(name);
  streamPrice(bot, await requestPrice(bot));
  vi.mocked(confirmBot).mockReturnValue(of(true));
  expect(await copy(bot)).toMatchObject({ status: 'accepted' });
});

// Each function returns a bot whose settings differ from those on the server, as if its owner had changed them since it was loaded.

const withFuturesGrid =
  (changes: object) =>
  (order: ExchangeOrder): ExchangeOrder => {
    if (!order.exchangeGridV4FuturesOrder) throw new Error('This is no futures grid');
    return { ...order, exchangeGridV4FuturesOrder: { ...order.exchangeGridV4FuturesOrder, ...changes } };
  };
const withSpotGrid =
  (changes: object) =>
  (order: ExchangeOrder): ExchangeOrder => {
    if (!order.exchangeGridV5Order) throw new Error('This is no spot grid');
    return { ...order, exchangeGridV5Order: { ...order.exchangeGridV5Order, ...changes } };
  };
/** Changes settings that only the server's data contains, not the record that is parsed from it. */
const withServerData =
  (changes: object) =>
  (order: ExchangeOrder): ExchangeOrder => ({
    ...order,
    originOrderData: { ...order.originOrderData, hm_order_data: { ...botData(order), ...changes } },
  });

test.each([
  ['the leverage', 'Uphill', withFuturesGrid({ leverage: 50 })],
  ['the range', 'Uphill', withFuturesGrid({ low: 1 })],
  ['the range', 'Calm waters', withSpotGrid({ low: 1 })],
  ['the number of rows', 'Calm waters', withSpotGrid({ number: 3 })],
  ['the trailing range', 'Calm waters', withServerData({ moving_trailing_up_param: '0.005' })],
])('rejects the copy if %s of %s has changed since it was loaded', async (_, name, change) => {
  const bot = await readPublished(name);
  streamPrice(bot, await requestPrice(bot));
  vi.mocked(confirmBot).mockReturnValue(of(true));
  expect(await copy({ ...bot, order: change(bot.order) })).toMatchObject({ error: new OutdatedError() });
});

test.each(['Uphill', 'Calm waters'])(
  'rejects copying %s if its running state has changed since it was loaded',
  async (name) => {
    const bot = await readPublished(name);
    streamPrice(bot, await requestPrice(bot));
    const order = { ...bot.order, isRunning: !bot.order.isRunning };
    expect(await copy({ ...bot, order })).toMatchObject({ status: 'rejected', error: new OutdatedError() });
    expect(confirmBot).not.toHaveBeenCalled();
  },
);
