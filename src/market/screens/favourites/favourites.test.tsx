/*
 * Checks how two lists of favourites are compared, and what saving them sends, shows and calls
 * afterwards. Spies replace the toasts and the request to the account. Their observables emit or
 * fail as soon as they are subscribed to, so the tests can check the results right after the call
 * without waiting.
 */
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { $st } from '@/base/texts/translate';
import * as toasts from '@/component/toast/toast';
import type { SortMethod } from '@/market/selection/sorting';
import { getSymbolListOrderChangType, saveFavourites } from './saveFavourites';

/** Each letter is a coin: "AB" stands for the pairs A/USDT and B/USDT. */
const pairs = (names: string) =>
  names
    .split('')
    .filter((name) => name !== ' ')
    .map((base) => ({ base, quote: 'USDT' }));

// From ABC to CA, the lengths 3 and 2 differ, so `del` is true. The common pairs in the longer
// list are A, C, but the shorter one starts with C, so `sort` is true too. For AC, the places
// match.
test.each([
  ['ABC', 'AC', true, false],
  ['AB', 'BA', false, true],
  ['ABC', 'CA', true, true],
  ['AB', 'CBA', true, true],
  ['AB', '', true, false],
  ['AB', 'AB', false, false],
])('from %s to %s: length changed %s, order changed %s', (before, after, del, sort) => {
  expect(getSymbolListOrderChangType(pairs(before), pairs(after))).toEqual({ del, sort });
});

test('detects no new order if a list is missing', () => {
  expect(getSymbolListOrderChangType()).toEqual({ del: false, sort: false });
  // A missing list has the length `undefined`, which differs from 1. In the line above, both are
  // `undefined` and so count as equal.
  expect(getSymbolListOrderChangType(undefined, pairs('A'))).toEqual({ del: true, sort: false });
});

const spy = () => ({
  toast: vi.spyOn(toasts, 'toast').mockReturnValue(),
  showErrorToast: vi.spyOn(toasts, 'showErrorToast').mockReturnValue(),
  send: vi.spyOn(AccountManager.shared, 'sortFavoriteSymbols').mockReturnValue(of({})),
});

const saved = /saved/;
/**
 * "Price" is the title of the column for the `sortKey` that the test passes.
 */
const rejected = /sorted by "Price"/;
/**
 * Favourites before and after the change, and how their list is sorted: "unknown" is the user's own order. Expected: the new
 * order and the removed pairs as sent, and the message.
 */
test.each<[string, string, string, SortMethod, [string, string] | undefined, RegExp]>([
  ['sends an unchanged list', 'AB', 'AB', 'unknown', ['AB', ''], saved],
  ['saves a manual order', 'AB', 'BA', 'unknown', ['BA', ''], saved],
  ['rejects a manual order while the list is sorted by a column', 'AB', 'BA', 'desc', undefined, rejected],
  ['saves only removals while the list is sorted by a column', 'ABC', 'CA', 'desc', ['', 'B'], rejected],
  ['removes all', 'AB', '', 'desc', ['', 'AB'], saved],
  ['sends nothing without favourites', '', '', 'unknown', undefined, /^$/],
])('%s', (_name, before, after, sortMethod, sent, message) => {
  const { send, toast } = spy();
  const onDone = vi.fn();
  const [originalPairs, edited] = [pairs(before), pairs(after)];
  saveFavourites({ originalPairs, edited, sortMethod, sortKey: 'price', st: $st }, onDone);
  // The two strings become the arguments of one call: the new order, then the removed pairs. An
  // empty order leaves only removals.
  expect(send.mock.calls).toEqual(sent ? [sent.map(pairs)] : []);
  // Without any toast, the joined calls are an empty string, which `/^$/` expects.
  expect(toast.mock.calls.join()).toMatch(message);
  // Also holds when the order is rejected or nothing is sent: only a failed request keeps the page
  // open.
  expect(onDone).toHaveBeenCalledOnce();
});

test('shows an error if saving fails, and stays on the page', () => {
  const { send, showErrorToast } = spy();
  const onDone = vi.fn();
  const failure = new Error('offline');
  send.mockReturnValue(throwError(() => failure));
  saveFavourites({ originalPairs: pairs('AB'), edited: pairs('BA'), st: $st }, onDone);
  expect(showErrorToast).toHaveBeenCalledWith(failure);
  expect(onDone).not.toHaveBeenCalled();
});
