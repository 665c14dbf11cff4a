import { firstValueFrom, interval, map, NEVER, of, throwError, timer } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { collect } from '@/network/report/collector';
import { AssetAPILib } from './AssetAPILib';
import type { FullBalanceSnapshot } from './balanceRecords';
import { combineAccountBalances, findCoin, leverageConvert } from './displayRows';
import { fullBalanceOf } from './fullBalance';
import { mergeBalanceData } from './mergeBalances';
import { mergeData, spotRowOf } from './sections';
import { amountIfUnlisted, spotRowsOf } from './spotRows';

vi.mock(import('@/network/report/collector'), () => ({ collect: vi.fn() }));

const snapshot = (timestamp: number, ...list: object[]): FullBalanceSnapshot =>
  ({
    total_in_usdt: '10',
    prices: {},
    bot_account: {
      detail: [
        { type: 'staking', list: [{}] },
        { type: 'spot', timestamp, list },
      ],
    },
  }) as FullBalanceSnapshot;
const push = (timestamp: number, ...balances: { coin: string; free?: string }[]) =>
  ({ type: 'ws_update', data: { balances, timestamp } }) as const;
/** Coins of the spot group, which is the second one of a `snapshot`. */
const coinsOf = (merged?: FullBalanceSnapshot) => merged?.bot_account?.detail?.[1]?.list;

const btc = { coin: 'BTC', free: '1', frozen: '0' };
const eth = { coin: 'ETH', free: '5', frozen: '0' };

test('replaces changed coins only, and removes those that are missing in a stream update', () => {
  const before = snapshot(10, btc, eth);
  const after = mergeBalanceData(before, push(11, { coin: 'BTC', free: '1' }, { coin: 'ETH', free: '4' }));
  expect(coinsOf(after)).toEqual([btc, { ...eth, free: '4' }]);
  // Views don't render rows again that are still the same objects.
  expect(coinsOf(after)?.[0]).toBe(coinsOf(before)?.[0]);
  expect(after?.bot_account?.detail?.[0]).toBe(before.bot_account?.detail?.[0]);
  expect(coinsOf(before)).toEqual([btc, eth]);
  expect(coinsOf(mergeBalanceData(before, push(12, { coin: 'BTC' })))).toEqual([btc]);
});

test.each([
  ['that is not newer than the list', snapshot(10, btc), push(10, { coin: 'BTC', free: '9' })],
  ['for a list without a time', snapshot(0, btc), push(10, { coin: 'BTC', free: '9' })],
])('ignores a stream update %s', (_, before, message) => {
  expect(mergeBalanceData(before, message)).toBe(before);
});

test('totals of 0 become unknown when the stream adds a coin, but not if it only repeats worthless coins', () => {
  const dust = { coin: 'DUST', assets: '5', free: '5' };
  const before = snapshot(10, dust);
  // The main account can be empty while the futures account isn't.
  for (const total of ['0', '10']) {
    const balances = {
      ...before,
      total_in_usdt: total,
      bot_account: { ...before.bot_account, total_in_usdt: '0' },
    };
    const totalsAfter = (...coins: (typeof dust)[]) => {
      const merged = mergeBalanceData(balances, push(11, ...coins));
      return [merged?.total_in_usdt, merged?.bot_account?.total_in_usdt];
    };
    expect(totalsAfter(dust)).toEqual([total, '0']);
    expect(totalsAfter(dust, { ...dust, coin: 'BTC' })).toEqual([
      total === '0' ? undefined : total,
      undefined,
    ]);
  }
});

test('keeps newer amounts from the stream when an older response arrives', () => {
  const afterUpdate = mergeBalanceData(snapshot(10, btc), push(12, { coin: 'BTC', free: '9' }));
  const afterResponse = mergeBalanceData(afterUpdate, { ...snapshot(11, btc), total_in_usdt: '20' });
  expect(afterResponse?.total_in_usdt).toBe('20');
  expect(coinsOf(afterResponse)).toEqual([{ ...btc, free: '9' }]);
  // An unchanged response doesn't replace the object.
  expect(mergeBalanceData(afterResponse, structuredClone(afterResponse as FullBalanceSnapshot))).toBe(
    afterResponse,
  );
});

test('keeps the balances of an account that is missing in the response', () => {
  const before = { ...snapshot(10, btc), trader_account: { detail: [{ type: 'position' as const }] } };
  const incompleteResponse = {
    total_in_usdt: '1',
    // Not empty, as the server couldn't load all accounts.
    circuit_breaker_tag: ['x'],
    bot_account: { detail: [] },
    prices: {},
  };
  const merged = mergeBalanceData(before, { ...incompleteResponse, trader_account: { detail: [] } });
  expect(merged).toMatchObject({ total_in_usdt: '10', circuit_breaker_tag: ['x'] });
  expect(merged?.trader_account).toBe(before.trader_account);
  expect(spotRowsOf(merged)).toEqual([btc]);
  // Without earlier balances, they and the total are unknown, not 0 or the sum of the other accounts.
  const withoutEarlier = mergeBalanceData(undefined, incompleteResponse);
  expect(spotRowsOf(withoutEarlier)).toBeUndefined();
  expect(withoutEarlier?.total_in_usdt).toBeUndefined();
});

test('loads all pages of the coins', async () => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const memes = ['WOOF', 'PURR', 'MOO'].map((coin) => ({ coin, free: '1' }));
  const first = snapshot(10, btc);
  // "snar_low" is the group of meme coins. This response contains only its first page.
  first.bot_account?.detail?.push({ type: 'snar_low', list: memes.slice(0, 1), has_more: true });
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(({ type, page_token }) => {
    const pageIndex = Number(page_token);
    const list = memes.slice(pageIndex, pageIndex + 1);
    return of({
      type: type as 'snar_low',
      list,
      has_more: pageIndex < 2,
      next_page_token: String(pageIndex + 1),
    });
  });
  // Balances are cached by language, so each test uses another one.
  const known = await firstValueFrom(fullBalanceOf('fr').values$);
  expect(spotRowsOf(known)).toEqual([btc, ...memes]);
});

test.each([
  [
    'the response lacks the token of the next page',
    () => of({ type: 'spot' as const, list: [btc], has_more: true }),
  ],
  ['the next page fails to load', () => throwError(() => ({ code: -1 }))],
])('treats coins beyond the first page as unknown, not 0, if %s', async (cacheKey, page) => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const first = snapshot(10, btc);
  first.bot_account?.detail?.forEach((group) => (group.has_more = true));
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(page);
  // Each case has its own cache, as balances are cached by language.
  const known = await firstValueFrom(fullBalanceOf(cacheKey).values$);
  expect(spotRowsOf(known)).toEqual([btc]);
  expect(amountIfUnlisted(known)).toBeNaN();
  expect(amountIfUnlisted(snapshot(10, btc))).toBe(0);
  expect([known, snapshot(10, btc)].map((balances) => mergeData(balances).isSpotComplete)).toEqual([
    false,
    true,
  ]);
});

test('starts with the stored balances of the same user', async () => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  // An unknown amount (`NaN`) must not become 0 or null by storing it.
  const unknown = { coin: 'ETH', free: Number.NaN, frozen: '0', assets: '5', debts: '0' };
  ask.mockReturnValue(of(snapshot(10, unknown)));
  await firstValueFrom(fullBalanceOf('it').values$);
  ask.mockReturnValue(NEVER);
  // Balances are cached by language, so another language behaves like a restart.
  const known = await firstValueFrom(fullBalanceOf('es').values$);
  expect(known.isStored).toBe(true);
  expect(spotRowsOf(known)).toEqual([unknown]);
  // Stored balances belong to the user in the store, not to the one from `getUserId`.
  dispatch(AccountAction.signIn, { userId: '2', isInitialized: true });
  const nextUserListener = vi.fn();
  fullBalanceOf('ro').values$.subscribe(nextUserListener).unsubscribe();
  expect(nextUserListener).not.toHaveBeenCalled();
});

test.each([
  ['the last total', '3312', undefined, '3312'],
  ['the total from before an account was missing', '0', ['trader_account'], '10'],
  ['an unknown total after a 0, as a deposit may have arrived since', '0', undefined, undefined],
])('starts with %s', async (cacheKey, total_in_usdt, circuit_breaker_tag, expected) => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const later = { ...snapshot(11, btc), total_in_usdt, circuit_breaker_tag };
  if (circuit_breaker_tag) later.bot_account = { detail: [] };
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  ask.mockReturnValueOnce(of(snapshot(10, btc))).mockReturnValue(of(later));
  // Balances are cached by language: reading them under another key below behaves like a restart.
  const subscription = fullBalanceOf(`${cacheKey}, before`).values$.subscribe();
  // Polls at least once more, which returns `later`.
  vi.advanceTimersByTime(minute);
  subscription.unsubscribe();
  vi.useRealTimers();
  expect(ask.mock.calls.length).toBeGreaterThan(1);
  ask.mockReturnValue(NEVER);
  const known = await firstValueFrom(fullBalanceOf(cacheKey).values$);
  expect(known).toMatchObject({ isStored: true });
  expect(known.total_in_usdt).toBe(expected);
});

test('ignores and reports a stream update that arrives before the first response', () => {
  expect(mergeBalanceData(undefined, push(1, { coin: 'BTC' }))).toBeUndefined();
  expect(collect).toHaveBeenCalledWith(
    expect.objectContaining({
      name: 'balance_merge_error',
      data: { is_ws_update: true, has_current: false },
    }),
  );
});

test('completes a slow request despite frequent stream updates', () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(
    interval(800).pipe(map(() => ({ balances: [], timestamp: 1 }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(timer(3000).pipe(map(() => snapshot(10, btc))));
  const balances = vi.fn();
  const subscription = fullBalanceOf('en').values$.subscribe(balances);
  vi.advanceTimersByTime(3000);
  expect(balances).toHaveBeenCalledWith(snapshot(10, btc));
  subscription.unsubscribe();
  vi.useRealTimers();
});

/** A day ago, the price was 100: `change_24h_in_usd` is a fraction here, despite its name. */
const price = { price_in_usd: '110', change_24h_in_usd: '0.1', full_name: 'Coin' };

// In the results, `price_in_usd` is the value of the whole amount, and `change_24h_in_usd` the change of that value in dollars.
test.each([
  [
    'held, with a higher price',
    { assets: '2' },
    { totalAmount: '2', price_in_usd: '220', change_24h_in_usd: '20' },
  ],
  [
    'with an unrealized loss',
    { assets: '3', unrealized_pnl: '-1' },
    { totalAmount: '2', price_in_usd: '220' },
  ],
  ['owed', { assets: '1', debts: '-2' }, { totalAmount: '-1', price_in_usd: '-110' }],
  [
    'a negligible amount',
    { assets: '0.000000001' },
    { totalAmount: '0', price_in_usd: '0', change_24h_in_usd: '0' },
  ],
])('calculates the value of a coin: %s', (_, row, expected) => {
  const [displayed] = combineAccountBalances({ A: price }, [{ coin: 'A', ...row }]);
  expect(displayed).toMatchObject(expected);
});

// With a change of -1 (-100%), the price a day ago can't be calculated.
test('returns no value without a price, and no change of the value after a fall of 100%', () => {
  const [unknown, fallen] = combineAccountBalances({ B: { ...price, change_24h_in_usd: '-1' } }, [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ]);
  expect(unknown?.price_in_usd).toBeUndefined();
  expect(fallen).toMatchObject({ price_in_usd: '110', change_24h_in_usd: undefined });
});

test('recalculates only rows with a changed balance or price', () => {
  const rows = [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ];
  const first = combineAccountBalances({ A: price, B: price }, rows);
  const second = combineAccountBalances({ A: { ...price }, B: price }, rows);
  expect(second[0]).not.toBe(first[0]);
  expect(second[1]).toBe(first[1]);
});

test('counts trial funds of earn products, but not of bots', () => {
  const group = (type: string) => ({ type, list: [{ trial_fund: '10', investment_token: 'USDT' }] });
  const { total } = mergeData({
    prices: { USDT: { price_in_usd: '1', price_in_btc: '0.00002' } },
    bot_account: { detail: [group('lending'), group('trading_bot')] },
  } as FullBalanceSnapshot);
  expect(total).toMatchObject({ trialFundInUSD: '10', trialFundInBTC: '0.0002' });
});

// Leveraged tokens: long ones end with L in balances and with P in pairs, short ones with S and M.
test.each([
  ['BTC3L', 'BTC3P'],
  ['ETH5S', 'ETH5M'],
  ['1000SATS', '1000SATS'],
  ['BTC', 'BTC'],
])('displays %s as %s', (coin, displayed) => expect(leverageConvert(coin)).toBe(displayed));

test('coins can be missing if the response lacks the list of meme coins', () => {
  const balances = snapshot(10, btc);
  balances.bot_account?.detail?.push({ type: 'snar_low' });
  expect(mergeData(balances).isSpotComplete).toBe(false);
});

test.each([
  ['a meme coin from its separate group', 'WOOF', '7'],
  ['a leveraged token by the name of its pair', 'BTC3P', '3'],
  ['a leveraged token by the name in the balances', 'BTC3L', '3'],
  ['nothing for the opposite leveraged token', 'BTC3M', undefined],
])('forms and pages find %s', (_, coin, free) => {
  const balances = snapshot(10, btc, { coin: 'BTC3L', free: '3' });
  balances.bot_account?.detail?.push({ type: 'snar_low', list: [{ coin: 'WOOF', free: '7' }] });
  // Forms search with the first function, pages with the second.
  expect(findCoin(spotRowsOf(balances), coin)?.free).toBe(free);
  expect(spotRowOf(mergeData(balances), coin)?.free).toBe(free);
});
