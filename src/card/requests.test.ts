/*
 * Checks how replies of the servers become the values that the card pages use, mostly by running
 * queries of `payCardApi` with `Network.get` replaced. The cases concentrate on replies that are
 * incomplete or contain unknown values. Some converters are called directly, and the last test
 * covers the stored responses across a change of user.
 */
import { firstValueFrom, of, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { paymentSignOf } from './issuers';
import { payCardApi } from './requests';
import { emitStoredFirst } from './storedCards';
import { toApproval, toCard, toVerifyMethod } from './terms';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));
// Each test replaces `Network.get` in its own way, so the original must be back before the next
// one.
afterEach(() => vi.restoreAllMocks());
const mockResponse = (data: unknown) => vi.spyOn(Network, 'get').mockReturnValue(of(data));

test('recognizes 0 as the end of a list, and uses the field names of Mastercard payments', async () => {
  // `R` is translated in both directions: the filter `REFUND` is sent as `txn_type: 'R'`, and the
  // `R` in the reply is read as `REFUND`.
  const get = mockResponse({
    records: [{ txn_id: '9', txn_type: 'R', related_txn_id: '7' }],
    page_cursor: '0',
  });
  const { rows, next } = await firstValueFrom(
    payCardApi.getPayments({ card_id: '5', issuer: 'MASTER' }, { kind: 'REFUND' }).queryFn(),
  );
  // A cursor of `'0'` must not be passed on, or the list would ask for yet another page.
  expect(next).toBeUndefined();
  expect(rows).toMatchObject([{ id: '9', related_id: '7', kind: 'REFUND', issuer: 'MASTER' }]);
  expect(get.mock.calls[0]?.[0].data).toMatchObject({ card_id: '5', txn_type: 'R' });
  expect(rows.map(paymentSignOf)).toEqual(['+']);
});

test('keeps only four digits of a card number, and drops an unknown status', () => {
  const card = toCard('VISA')({
    card_id: 1,
    status: 'MELTED',
    card_info: { card_number: '9999888877776666' },
  });
  expect(card).toMatchObject({ card_id: '1', card_type: 'NORMAL', is_owner: true });
  // 9999888877776666 is cut to 6666 during conversion, so the full number never gets into the card
  // object.
  expect([card.status, card.card_info.card_number]).toEqual([undefined, '6666']);
});

test('finds the kinds of cards in the lists of shared balances if the list of cards omits them', async () => {
  // The list of cards has only ids here. Card 2 is in the `FAMILY` list and card 3 in the other
  // one; card 1 is in neither and therefore counts as `NORMAL`.
  vi.spyOn(Network, 'get').mockImplementation(({ url, data }) => {
    if (url.endsWith('/card/list')) return of({ list: [1, 2, 3].map((card_id) => ({ card_id })) }) as never;
    const { share_card_type: type } = data as { share_card_type: string };
    return of([{ card_id: type === 'FAMILY' ? 2 : 3 }]) as never;
  });
  const cards = await firstValueFrom(payCardApi.getCards('VISA').queryFn());
  expect(cards.map(({ card_type }) => card_type)).toEqual(['NORMAL', 'FAMILY', 'CORPORATE']);
});

test.each([
  ['the only card', [1], ['1']],
  ['neither of two cards', [1, 2], ['']],
])('assigns a balance without a card id to %s', async (_, ids, expected) => {
  // With one card, the balance can only belong to it and gets the id `'1'`. With two, the owner is
  // ambiguous, so the id stays empty and no card shows money that may not be its own.
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    if (url.endsWith('/card/balance')) return of({ list: [{ free: '5' }] }) as never;
    return of(url.endsWith('/card/list') ? { list: ids.map((card_id) => ({ card_id })) } : []) as never;
  });
  const balances = await firstValueFrom(payCardApi.getBalances('VISA').queryFn());
  expect(balances.map(({ card_id }) => card_id)).toEqual(expected);
});

test('distinguishes an unknown verification method from none', () => {
  // `FACE` has no known meaning, but `hasMethod` still records that something was set.
  expect([{}, { method: 'OOB' }, { method: 'FACE' }].map(toVerifyMethod)).toEqual([
    { method: undefined, hasMethod: false },
    { method: 'OOB', hasMethod: true },
    { method: undefined, hasMethod: true },
  ]);
});

test('a shared card without a balance has 0; an approval is pending if it has no field for the status', async () => {
  mockResponse([{ card_id: '5' }]);
  const [balance] = await firstValueFrom(payCardApi.getSharedBalances('FAMILY').queryFn());
  expect(balance).toMatchObject({ coin: 'USDT', free: '0', assets: '0' });
  // Null and unknown values are no known status.
  expect([{}, { status: null }, { status: 'LATER' }].map((data) => toApproval(data).status)).toEqual([
    'PENDING',
    undefined,
    undefined,
  ]);
});

test('does not store a response that arrives after the user has signed out', async () => {
  const responses = new Subject<string>();
  const watching = emitStoredFirst('cards/VISA', responses).subscribe();
  responses.next('in time');
  notifyUserChange();
  responses.next('too late');
  // Ends the first subscription, so that the next line reads only what was stored. `'too late'`
  // would come out there if it had been saved.
  watching.unsubscribe();
  // The stored response is still there, as only the app's start adds the listener that deletes it after a sign-out.
  expect(await firstValueFrom(emitStoredFirst('cards/VISA', of('new')))).toBe('in time');
});
