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
import { fullBalanceOf } from './fullBalance';
import { mergeBalanceData } from './mergeBalances';
import { combineAccountBalances, findCoin, leverageConvert, mergeData, spotRowOf } from './sections';
import { spotRowsOf, unlistedAmount } from './spotRows';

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
const coinsOf = (merged?: FullBalanceSnapshot) => merged?.bot_account?.detail?.[1]?.list;

const btc = { coin: 'BTC', free: '1', frozen: '0' };
const eth = { coin: 'ETH', free: '5', frozen: '0' };

test('a message changes only the coins that it changes; coins that it lacks are gone', () => {
  const before = snapshot(10, btc, eth);
  const after = mergeBalanceData(before, push(11, { coin: 'BTC', free: '1' }, { coin: 'ETH', free: '4' }));
  expect(coinsOf(after)).toEqual([btc, { ...eth, free: '4' }]);
  expect(coinsOf(after)?.[0]).toBe(coinsOf(before)?.[0]);
  expect(after?.bot_account?.detail?.[0]).toBe(before.bot_account?.detail?.[0]);
  expect(coinsOf(before)).toEqual([btc, eth]);
  expect(coinsOf(mergeBalanceData(before, push(12, { coin: 'BTC' })))).toEqual([btc]);
});

test.each([
  ['older than the list', snapshot(10, btc), push(10, { coin: 'BTC', free: '9' })],
  ['onto a list without a time', snapshot(0, btc), push(10, { coin: 'BTC', free: '9' })],
])('a message %s changes nothing', (_, before, message) => {
  expect(mergeBalanceData(before, message)).toBe(before);
});

test('a total of nothing is unknown once coins have come, not for those that were there and are worth nothing', () => {
  const dust = { coin: 'DUST', assets: '5', free: '5' };
  const poor = { ...snapshot(10, dust), total_in_usdt: '0' };
  expect(mergeBalanceData(poor, push(11, dust))?.total_in_usdt).toBe('0');
  expect(mergeBalanceData(poor, push(11, dust, { ...dust, coin: 'BTC' }))?.total_in_usdt).toBeUndefined();
});

test('an answer that was written before the last message keeps what that has told', () => {
  const told = mergeBalanceData(snapshot(10, btc), push(12, { coin: 'BTC', free: '9' }));
  const answered = mergeBalanceData(told, { ...snapshot(11, btc), total_in_usdt: '20' });
  expect(answered?.total_in_usdt).toBe('20');
  expect(coinsOf(answered)).toEqual([{ ...btc, free: '9' }]);
  expect(mergeBalanceData(answered, structuredClone(answered as FullBalanceSnapshot))).toBe(answered);
});

test('the money of an account that answers late stays as it was known', () => {
  const before = { ...snapshot(10, btc), trader_account: { detail: [{ type: 'position' as const }] } };
  const late = { total_in_usdt: '1', circuit_breaker_tag: ['x'], bot_account: { detail: [] }, prices: {} };
  const merged = mergeBalanceData(before, { ...late, trader_account: { detail: [] } });
  expect(merged).toMatchObject({ total_in_usdt: '10', circuit_breaker_tag: ['x'] });
  expect(merged?.trader_account).toBe(before.trader_account);
  expect(spotRowsOf(merged)).toEqual([btc]);
  // Before anything was known, it isn't 0 either.
  expect(spotRowsOf(mergeBalanceData(undefined, late))).toBeUndefined();
});

test('coins beyond the first page of their group are there like the others', async () => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const memes = ['WOOF', 'PURR', 'MOO'].map((coin) => ({ coin, free: '1' }));
  const first = snapshot(10, btc);
  first.bot_account?.detail?.push({ type: 'snar_low', list: memes.slice(0, 1), has_more: true });
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(({ type, page_token }) => {
    const place = Number(page_token);
    const list = memes.slice(place, place + 1);
    return of({ type: type as 'snar_low', list, has_more: place < 2, next_page_token: String(place + 1) });
  });
  const known = await firstValueFrom(fullBalanceOf('fr').values$);
  expect(spotRowsOf(known)).toEqual([btc, ...memes]);
});

test.each([
  ['nobody tells how it goes on', () => of({ type: 'spot' as const, list: [btc], has_more: true })],
  ['its next page is refused', () => throwError(() => ({ code: -1 }))],
])('of a group whose first page is known, further coins are unknown, not 0, where %s', async (why, page) => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const first = snapshot(10, btc);
  first.bot_account?.detail?.forEach((group) => (group.has_more = true));
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(first));
  vi.spyOn(AssetAPILib, 'getBalancesFullDetail').mockImplementation(page);
  const known = await firstValueFrom(fullBalanceOf(why).values$);
  expect(spotRowsOf(known)).toEqual([btc]);
  expect(unlistedAmount(known)).toBeNaN();
  expect(unlistedAmount(snapshot(10, btc))).toBe(0);
});

test('the balances of the last run are there at once, for their own user only', async () => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  const unknown = { coin: 'ETH', free: Number.NaN, frozen: '0', assets: '5', debts: '0' };
  ask.mockReturnValue(of(snapshot(10, unknown)));
  await firstValueFrom(fullBalanceOf('it').values$);
  ask.mockReturnValue(NEVER);
  // As after a start: nothing is known in this language yet.
  const known = await firstValueFrom(fullBalanceOf('es').values$);
  expect(known.isStored).toBe(true);
  expect(spotRowsOf(known)).toEqual([unknown]);
  dispatch(AccountAction.signIn, { userId: '2', isInitialized: true });
  const others = vi.fn();
  fullBalanceOf('ro').values$.subscribe(others).unsubscribe();
  expect(others).not.toHaveBeenCalled();
});

test.each([
  ['what was told last', '3312', undefined, '3312'],
  ['what was known before an account came late', '0', ['trader_account'], '10'],
  ['no total of nothing, as money may have come in since', '0', undefined, undefined],
])('a start begins with %s', async (why, total_in_usdt, circuit_breaker_tag, expected) => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  dispatch(AccountAction.signIn, { userId: '1', isInitialized: true });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  const later = { ...snapshot(11, btc), total_in_usdt, circuit_breaker_tag };
  if (circuit_breaker_tag) later.bot_account = { detail: [] };
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull');
  ask.mockReturnValueOnce(of(snapshot(10, btc))).mockReturnValue(of(later));
  const following = fullBalanceOf(`${why}, before`).values$.subscribe();
  vi.advanceTimersByTime(minute);
  following.unsubscribe();
  vi.useRealTimers();
  expect(ask.mock.calls.length).toBeGreaterThan(1);
  ask.mockReturnValue(NEVER);
  const known = await firstValueFrom(fullBalanceOf(why).values$);
  expect(known).toMatchObject({ isStored: true });
  expect(known.total_in_usdt).toBe(expected);
});

test('a message before any answer is dropped, and reported', () => {
  expect(mergeBalanceData(undefined, push(1, { coin: 'BTC' }))).toBeUndefined();
  expect(collect).toHaveBeenCalledWith(
    expect.objectContaining({
      name: 'balance_merge_error',
      data: { is_ws_update: true, has_current: false },
    }),
  );
});

test('news of a busy account never keep a slow answer from coming', () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(
    interval(800).pipe(map(() => ({ balances: [], timestamp: 1 }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(timer(3000).pipe(map(() => snapshot(10, btc))));
  const balances = vi.fn();
  const following = fullBalanceOf('en').values$.subscribe(balances);
  vi.advanceTimersByTime(3000);
  expect(balances).toHaveBeenCalledWith(snapshot(10, btc));
  following.unsubscribe();
  vi.useRealTimers();
});

const price = { price_in_usd: '110', change_24h_in_usd: '0.1', full_name: 'Coin' };

test.each([
  ['held and risen', { assets: '2' }, { totalAmount: '2', price_in_usd: '220', change_24h_in_usd: '20' }],
  ['with a running loss', { assets: '3', unrealized_pnl: '-1' }, { totalAmount: '2', price_in_usd: '220' }],
  ['owed', { assets: '1', debts: '-2' }, { totalAmount: '-1', price_in_usd: '-110' }],
  ['a speck', { assets: '0.000000001' }, { totalAmount: '0', price_in_usd: '0', change_24h_in_usd: '0' }],
])('the value of a coin: %s', (_, row, expected) => {
  const [shown] = combineAccountBalances({ A: price }, [{ coin: 'A', ...row }]);
  expect(shown).toMatchObject(expected);
});

test('a coin without a price has no value; one whose price was lost in a day has no change', () => {
  const [unknown, fallen] = combineAccountBalances({ B: { ...price, change_24h_in_usd: '-1' } }, [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ]);
  expect(unknown?.price_in_usd).toBeUndefined();
  expect(fallen).toMatchObject({ price_in_usd: '110', change_24h_in_usd: undefined });
});

test('rows are worked out anew only for a changed coin or price', () => {
  const rows = [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ];
  const first = combineAccountBalances({ A: price, B: price }, rows);
  const second = combineAccountBalances({ A: { ...price }, B: price }, rows);
  expect(second[0]).not.toBe(first[0]);
  expect(second[1]).toBe(first[1]);
});

test('trial funds in earn products count, those of bots do not', () => {
  const group = (type: string) => ({ type, list: [{ trial_fund: '10', investment_token: 'USDT' }] });
  const { total } = mergeData({
    prices: { USDT: { price_in_usd: '1', price_in_btc: '0.00002' } },
    bot_account: { detail: [group('lending'), group('trading_bot')] },
  } as FullBalanceSnapshot);
  expect(total).toMatchObject({ trialFundInUSD: '10', trialFundInBTC: '0.0002' });
});

test.each([
  ['BTC3L', 'BTC3P'],
  ['ETH5S', 'ETH5M'],
  ['1000SATS', '1000SATS'],
  ['BTC', 'BTC'],
])('%s is listed as %s', (coin, shown) => expect(leverageConvert(coin)).toBe(shown));

test.each([
  ['a meme coin, which lies in a group of its own', 'WOOF', '7'],
  ['a leveraged token by the name of its pair', 'BTC3P', '3'],
  ['a leveraged token by the name of the balances', 'BTC3L', '3'],
  ['the other side of that token', 'BTC3M', undefined],
])('forms and pages find %s', (_, coin, free) => {
  const balances = snapshot(10, btc, { coin: 'BTC3L', free: '3' });
  balances.bot_account?.detail?.push({ type: 'snar_low', list: [{ coin: 'WOOF', free: '7' }] });
  expect(findCoin(spotRowsOf(balances), coin)?.free).toBe(free);
  expect(spotRowOf(mergeData(balances), coin)?.free).toBe(free);
});
