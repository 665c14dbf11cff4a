// @vitest-environment happy-dom -- Node can't load Expo's packages.
import { afterEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { LocalStorage } from '@/base/store/LocalStorage';
import type { KlineData } from '@/market/chart/candles/Candle';
import { KlineDataLoader } from '@/market/chart/candles/KlineDataLoader';
import { mergeKlineData } from '@/market/chart/candles/mergeKlineData';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { initTrelmKlineInterval } from './chosenInterval';
import { cleanKlineData, getPrecision, tokenFeed } from './tokenCandles';
import { socialLinksOf } from './tokenLinks';
import { tokenShareTitle } from './tokenShare';

afterEach(() => vi.restoreAllMocks());

// Prices below 0.1 have four significant digits, all others two decimals.
test.each([
  ['123.4', 2],
  ['0.5', 2],
  ['0.05', 5],
  ['0.0012', 6],
  ['0.00012', 7],
  ['0', 2],
])('returns the decimals for a price of %s: %i', (price, decimals) =>
  expect(getPrecision(price)).toBe(decimals),
);

test('uses the lowest price for the decimals, and omits candles without a price', () => {
  const candle = { time: 1500, open: '1', high: '2', low: '0.001', close: '1.5', volume: '7' };
  const { data, precision } = cleanKlineData([
    candle,
    { ...candle, close: '0.0012' },
    { ...candle, open: '' },
  ]);
  expect(data.map(({ close }) => close)).toEqual([1.5, 0.0012]);
  expect(precision).toBe(6);
  expect(cleanKlineData([])).toEqual({ data: [], precision: 2 });
});

test('loads the whole chart of a new token without gaps', async () => {
  const sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  const newToken = '0x84e83a1504a76ae78c10e889cc9e927452d6d6c5';
  const onPrecision = vi.fn();
  let chartData: KlineData | undefined;
  const loader = new KlineDataLoader();
  loader.setView({
    update: (page) => (chartData = chartData ? mergeKlineData(chartData, page) : page),
    push: () => {},
    clearData: () => {},
  });
  const interval = toKlineInterval(Interval.minute_5);
  const feed = tokenFeed(newToken, onPrecision);
  const market = { exchange: '', base: newToken, quote: 'USD', isInverted: false, precision: 0 };
  const close = loader.open({ ...market, interval, needLargeValue: false, feed });
  await vi.waitFor(() => expect(loader.getStatus().loading).toBe(false));
  const count = chartData?.data.length ?? 0;
  expect(count).toBeGreaterThan(5);
  expect(onPrecision.mock.lastCall?.[0]).toBeGreaterThan(5);
  // The first page contained the whole chart, so there is nothing to add.
  loader.loadMore();
  await vi.waitFor(() => expect(loader.getStatus().moreLoading).toBe(false));
  const times = chartData?.data.map(({ time }) => time) ?? [];
  // All candles are five minutes apart.
  expect(new Set(times.slice(1).map((time, i) => time - (times[i] ?? 0)))).toEqual(new Set([300_000]));
  expect(times).toHaveLength(count);
  close();
  await sandbox.close();
});

// Without a stored interval, the default is 15 minutes. One that isn't available is replaced by an hour.
test.each([
  [undefined, Interval.minute_15],
  ['', Interval.hour],
  ['a fortnight', Interval.hour],
  ['4h', Interval.hour_4],
])('restores the stored interval %s as %s', (stored, interval) => {
  const key = 'KEY_TRELM_KLINE_INTERVAL';
  if (stored === undefined) LocalStorage.removeItem(key);
  else LocalStorage.set(key, stored);
  expect(initTrelmKlineInterval()).toBe(interval);
  LocalStorage.removeItem(key);
});

test("opens links of a token's creator unchanged, and only if they lead to the web", () => {
  const token_address = '0x5cdbf79e44c92e26b28196a07125f9f4227bbcd2';
  const links = socialLinksOf({
    token_address,
    social_links: {
      // Not a valid user name.
      twitter_username: 'a/../b',
      telegram: 'javascript:alert(1)',
      website: 'http://Token.test/?a=b c',
    },
    tracker_link: undefined,
  });
  expect(links).toMatchObject([
    { network: 'website', url: 'http://Token.test/?a=b c' },
    // Without a `tracker_link`, a link to the block explorer.
    { network: 'tracker', url: expect.stringContaining(token_address) },
  ]);
  // The placeholder address of ETH has nothing to show there.
  expect(
    socialLinksOf({ token_address: ETH_ADDRESS, social_links: undefined, tracker_link: undefined }),
  ).toEqual([]);
});

// `price_24h` is the price change within a day, in percent.
test.each([
  [{ smart_buy_24h: 2, smart_sell_24h: 3, price: '0.5' }, 'trade_wallet_coin_share_link_title 5 up +12.50%'],
  // The number of trades is missing, which leaves two spaces.
  [{ price: '0.5', price_24h: '-1' }, 'trade_wallet_coin_share_link_title_txs  down -1.00%'],
  // A change of 0 is formatted without a sign, so the message adds the "+".
  [{ price: '0.5', price_24h: '0' }, 'trade_wallet_coin_share_link_title_txs  up +0.00%'],
  [{ price: '0.5', price_24h: 'NaN' }, 'trade_wallet_coin_share_link_title_no_data '],
  [{ smart_buy_24h: 1, smart_sell_24h: 0 }, 'trade_wallet_coin_share_link_title_no_price 1'],
  [{ smart_buy_24h: 12 }, 'trade_wallet_coin_share_link_title_no_price 12'],
  [{}, 'trade_wallet_coin_share_link_title_no_data '],
])('creates a message about %j with known data only', (knownFields, title) => {
  const defaults = {
    symbol: 'ANY',
    price: 'NaN',
    price_24h: '12.5',
    smart_buy_24h: NaN,
    smart_sell_24h: NaN,
  };
  const st = (id: string, values?: Record<string, unknown>) => {
    // Only "onchain_price_up" and "onchain_price_down" have no values. They are shortened to "up" and "down".
    if (!values) return id.replace('onchain_price_', '');
    const { txs = '', side, change } = values;
    const message = `${id} ${txs}`;
    return side ? `${message} ${side} ${change}` : message;
  };
  const format = {
    price: String,
    percent: (value: unknown) => `${Number(value) > 0 ? '+' : ''}${Number(value).toFixed(2)}%`,
  };
  expect(tokenShareTitle({ ...defaults, ...knownFields }, st as never, format as never)).toBe(title);
});
