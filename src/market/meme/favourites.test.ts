/*
 * Tests the favourite meme coins of signed-in users, whose list is on the server, and of guests,
 * whose list is on the device. Changes show at once, while lists are loaded by delayed refreshes,
 * so most tests arrange a certain order of saving, loading and failing. `SnarlowManager` is shared
 * by all tests and keeps its list, which is why each one starts as a guest with nothing stored.
 */
import { of, Subject, throwError } from 'rxjs';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { SnarlowManager } from '@/market/spare/SnarlowManager';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { demoAccount } from '../../../sandbox/core/demoAccount';

// Importing the module schedules the first refresh, so that fake timers must be active before.
vi.hoisted(() => vi.useFakeTimers());

const pair = (base: string) => ({ base, quote: 'USDT' });
// `SnarlowManager` manages a separate list of favourite meme coins, which the app's pages currently don't use.
const [a, b, c] = [pair('A'), pair('B'), pair('C')];
/**
 * Joins the coins in list order, so "CBA" checks both the content and the order.
 */
const displayedCoins = () => SnarlowManager.collectListCache.map(({ base }) => base).join('');
/**
 * Another `userId` switches the account, although the token stays the same.
 */
const signIn = (userId = 'first') =>
  setDependenciesForTests('http://127.0.0.1', {
    getAccessToken: () => of(demoAccount.awsToken),
    getUserId: () => of(userId),
  });
const mockList = (...list: unknown[]) => vi.spyOn(Network, 'get').mockReturnValue(of({ list }));
/** Lists are loaded 200 ms after a refresh is requested. */
const refresh = () => {
  SnarlowManager.refreshMemeCollectList();
  vi.advanceTimersByTime(200);
};

// Storage is cleared and the guest set before the refresh, as it would otherwise load the previous
// test's list again.
beforeEach(() => {
  StorageUtils.remove('MEME_FAVOR_LIST');
  setDependenciesForTests('http://127.0.0.1');
  refresh();
});
afterAll(() => {
  vi.useRealTimers();
});

test('shows a change immediately, and ignores lists loaded while it is being saved', () => {
  signIn();
  mockList(a);
  refresh();
  // Saving lasts until this subject completes, which leaves time for a refresh in between.
  const response = new Subject<unknown>();
  const post = vi.spyOn(Network, 'post').mockReturnValue(response);
  const onComplete = vi.fn<(isDone: boolean) => void>();
  SnarlowManager.addCollect({ pairs: [a, b, c] }).subscribe(onComplete);
  // Latest first.
  expect(displayedCoins()).toBe('CBA');
  // The server still answers with A alone. Applying that would drop B and C from the display.
  refresh();
  expect(displayedCoins()).toBe('CBA');
  expect(onComplete).not.toHaveBeenCalled();

  // The server stores some coins in lower case.
  mockList(pair('b'), a);
  response.next({});
  response.complete();
  // The test requests no refresh here: the finished change leads to one by itself. C disappears,
  // as the server's list now replaces the displayed one.
  vi.advanceTimersByTime(200);
  expect(onComplete).toHaveBeenCalledExactlyOnceWith(true);
  expect(displayedCoins()).toBe('BA');
  expect(post.mock.lastCall).toMatchObject([{ data: { list: [a, b, c] } }]);
});

test('ignores the response of a list request that was sent before a change', () => {
  signIn();
  const older = new Subject<unknown>();
  vi.spyOn(Network, 'get').mockReturnValue(older);
  refresh();
  vi.spyOn(Network, 'post').mockReturnValue(of({}));
  SnarlowManager.addCollect({ pairs: a }).subscribe();
  // Saving is already finished here, so the empty list must be dropped because its request is
  // older than the change, not because a change is still running.
  older.next({ list: [] });
  expect(displayedCoins()).toBe('A');
});

test('shows the last confirmed list while requests fail', () => {
  signIn();
  mockList(a);
  refresh();
  // Only the saving of B succeeds. `addCollect` uses up this response before the failing mocks are
  // set, so the last confirmed list is B and A.
  vi.spyOn(Network, 'post').mockReturnValueOnce(of({}));
  SnarlowManager.addCollect({ pairs: b }).subscribe();
  vi.spyOn(Network, 'get').mockReturnValue(throwError(() => 'offline'));
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => 'offline'));
  const failed = vi.fn<(error: unknown) => void>();
  SnarlowManager.removeCollect({ pairs: [a] }).subscribe({ error: failed });
  expect(failed).toHaveBeenCalledWith('offline');
  // The failed removal stays visible at first, since no list could be loaded since then.
  expect(displayedCoins()).toBe('B');
  // Until all retries have failed.
  vi.advanceTimersByTime(10_000);
  // The coin that could not be removed is shown again: the server has confirmed both.
  expect(displayedCoins()).toBe('BA');

  // The next user doesn't see the list, although requests still fail.
  signIn('second');
  refresh();
  vi.advanceTimersByTime(10_000);
  expect(displayedCoins()).toBe('');
});

test('continues to refresh after a change was unsubscribed', () => {
  signIn();
  vi.spyOn(Network, 'post').mockReturnValue(new Subject());
  mockList(c);
  // The post never answers, so only unsubscribing can end this change. If it still counted as
  // being saved, the loaded list with C would be ignored.
  SnarlowManager.addCollect({ pairs: a }).subscribe().unsubscribe();
  vi.advanceTimersByTime(200);
  expect([SnarlowManager.writingCount, displayedCoins()]).toEqual([0, 'C']);
});

test("stores a guest's favourites on the device, and adds to those stored before", () => {
  // Written after the refresh in `beforeEach`, so the manager's cache doesn't contain A yet.
  // Adding B must read the stored list, or A would be lost.
  StorageUtils.setObject('MEME_FAVOR_LIST', [a]);
  SnarlowManager.addCollect({ pairs: b }).subscribe();
  SnarlowManager.addCollect({ pairs: c }).subscribe();
  vi.advanceTimersByTime(200);
  expect(displayedCoins()).toBe('CBA');
  SnarlowManager.removeCollect({ pairs: [b] }).subscribe();
  expect(StorageUtils.getObject('MEME_FAVOR_LIST')).toEqual([c, a]);
});

// The texts are valid JSON that isn't a list, JSON that is cut off, and a list whose entries are
// not complete pairs.
test.each(['{"list":[]}', '{"a":', '[1,{"base":"X"}]'])('ignores a damaged list of a guest: %s', (text) => {
  StorageUtils.setString('MEME_FAVOR_LIST', text);
  refresh();
  expect(SnarlowManager.collectListCache).toEqual([]);
});

test('does not send a change with `updateCacheOnly`', () => {
  const post = vi.spyOn(Network, 'post');
  SnarlowManager.addCollect({ pairs: a, updateCacheOnly: true }).subscribe();
  expect(displayedCoins()).toBe('A');
  expect(post).not.toHaveBeenCalled();
});
