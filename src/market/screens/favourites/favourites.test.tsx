import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { $st } from '@/base/texts/translate';
import * as toasts from '@/component/toast/toast';
import type { SortMethod } from '@/market/selection/sorting';
import { getSymbolListOrderChangType, saveFavourites } from './saveFavourites';

const pairs = (names: string) =>
  names
    .split('')
    .filter((name) => name !== ' ')
    .map((base) => ({ base, quote: 'USDT' }));

test.each([
  ['ABC', 'AC', true, false],
  ['AB', 'BA', false, true],
  ['ABC', 'CA', true, true],
  ['AB', 'CBA', true, true],
  ['AB', '', true, false],
  ['AB', 'AB', false, false],
])('from %s to %s: some are gone %s, sorted %s', (before, after, del, sort) => {
  expect(getSymbolListOrderChangType(pairs(before), pairs(after))).toEqual({ del, sort });
});

test('without lists nothing has changed', () => {
  expect(getSymbolListOrderChangType()).toEqual({ del: false, sort: false });
  expect(getSymbolListOrderChangType(undefined, pairs('A'))).toEqual({ del: true, sort: false });
});

const spy = () => ({
  toast: vi.spyOn(toasts, 'toast').mockReturnValue(),
  showErrorToast: vi.spyOn(toasts, 'showErrorToast').mockReturnValue(),
  send: vi.spyOn(AccountManager.shared, 'sortFavoriteSymbols').mockReturnValue(of({})),
});

const saved = /saved/;
const refused = /sorted by "Price"/;
test.each<[string, string, string, SortMethod, [string, string] | undefined, RegExp]>([
  ['an unchanged list is sent all the same', 'AB', 'AB', 'unknown', ['AB', ''], saved],
  ['an order by hand is kept', 'AB', 'BA', 'unknown', ['BA', ''], saved],
  ['but not while a column sorts the list', 'AB', 'BA', 'desc', undefined, refused],
  ['then only removals are', 'ABC', 'CA', 'desc', ['', 'B'], refused],
  ['all can go', 'AB', '', 'desc', ['', 'AB'], saved],
  ['where there was nothing, nothing is sent', '', '', 'unknown', undefined, /^$/],
])('%s', (_name, before, after, sortMethod, sent, told) => {
  const { send, toast } = spy();
  const onDone = vi.fn();
  const [opening, edited] = [pairs(before), pairs(after)];
  saveFavourites({ opening, edited, sortMethod, sortKey: 'price', st: $st }, onDone);
  expect(send.mock.calls).toEqual(sent ? [sent.map(pairs)] : []);
  expect(toast.mock.calls.join()).toMatch(told);
  expect(onDone).toHaveBeenCalledOnce();
});

test('a failure is told, and the page stays', () => {
  const { send, showErrorToast } = spy();
  const onDone = vi.fn();
  const failure = new Error('offline');
  send.mockReturnValue(throwError(() => failure));
  saveFavourites({ opening: pairs('AB'), edited: pairs('BA'), st: $st }, onDone);
  expect(showErrorToast).toHaveBeenCalledWith(failure);
  expect(onDone).not.toHaveBeenCalled();
});
