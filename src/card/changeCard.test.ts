import { defer, EMPTY, NEVER, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { OutdatedError } from '@/change/checks';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { Fields } from '@/network/request/requests';
import * as screenLock from '@/platform/proof/screenLock';
import type { CardChangeName, CardChoices } from './cardChoices';
import { changeCard } from './changeCard';
import { toDelivery } from './terms';
import { verifyCardAction } from './verification/verifyCardAction';

vi.mock('./verification/verifyCardAction', () => ({ verifyCardAction: vi.fn() }));
const verifyMock = vi.mocked(verifyCardAction);
/** Request data that the user was asked to verify. */
const verifiedData: Fields[] = [];

const post = () => vi.spyOn(Network, 'post').mockReturnValue(of({}));
const get = () => vi.spyOn(Network, 'get').mockReturnValue(of({}));
let postMock: ReturnType<typeof post>;
let getMock: ReturnType<typeof get>;
const noResponse = { code: -1, message: 'lost', isUnknown: true };

beforeEach(() => {
  // There is no server: all requests are mocked.
  setDependenciesForTests('http://127.0.0.1:9');
  dispatch(AccountAction.signIn, { userId: '1' });
  verifiedData.length = 0;
  postMock = post();
  getMock = get();
  // The user passes each verification at once. Its id is "proof".
  verifyMock.mockReset().mockImplementation((_action, requestData, sendAction) => {
    verifiedData.push(requestData);
    return sendAction('proof');
  });
});

/** A change with its input, followed by what the test expects. */
type ChangeCase<Expected extends unknown[]> = {
  [Name in CardChangeName]: [Name, CardChoices[Name], ...Expected];
}[CardChangeName];

const card = { card_id: '5', issuer: 'MASTER' } as const;
const limits = { TRANSACTION: 1, DAY: 2, MONTH: 3 };
/** Response to the query for the card's limits. */
const currentLimits = (amounts: Partial<typeof limits> = {}) =>
  Object.fromEntries(
    Object.entries({ ...limits, ...amounts }).map(([name, amount_limit]) => [name, { amount_limit }]),
  );
const delivery = toDelivery({ city: 'Ulm' });
const applicant = {
  cardholder_first_name: 'Mira',
  cardholder_surname: 'Tides',
  contact_number: '+491511',
  email: 'm@t',
};

test.each<ChangeCase<[path: string, needsVerification: boolean, storesRequestId: boolean]>>([
  ['setStatus', { card, status: 'FROZEN' }, 'master_card/status', true, false],
  // Product "0" is the spot account.
  ['moveIn', { card, coin: 'USDT', amount: '100', product_id: '0' }, 'master_card/transfer', true, true],
  ['moveOut', { card, coin: 'USDT', amount: '100' }, 'master_card/transfer', false, true],
  ['order', { card_type: 'FAMILY', applicant }, 'card/create', true, true],
  ['order', { card_type: 'MASTER', applicant }, 'master_card/create', false, true],
  // The limits that the form displayed must still be the current ones.
  ['setLimits', { card, ...limits, displayed: limits }, 'card/spending_limit', false, false],
  // `isFirst`: choosing a card's first method needs no verification, replacing it does.
  ['setVerifyMethod', { card, method: 'OOB', isFirst: true }, 'card/verify/method_no2fa', false, false],
  ['setVerifyMethod', { card, method: 'OOB', isFirst: false }, 'card/verify/method', true, false],
])(
  '%s %o is sent to %s with exactly the verified data',
  async (name, choice, path, needsVerification, storesRequestId) => {
    getMock.mockReturnValue(of(currentLimits()));
    await expect(changeCard(name, choice as never, { onOutcome: () => {} })).resolves.toMatchObject({
      status: 'accepted',
    });
    expect(postMock).toHaveBeenCalledOnce();
    const { url, data, once: requestId } = postMock.mock.calls[0]![0];
    expect(url).toMatch(new RegExp(`/${path}$`));
    const { txn_id, ...otherFields } = data as Data;
    expect(txn_id).toBe(needsVerification ? 'proof' : undefined);
    expect(verifiedData).toEqual(needsVerification ? [otherFields] : []);
    // `once` is the request's id, or `true` if the service stores none.
    expect(typeof requestId).toBe(storesRequestId ? 'string' : 'boolean');
  },
);

// Somebody who has borrowed the phone must not be able to spend the user's money. The service verifies none of these changes.
test.each<ChangeCase<[needsLock: boolean]>>([
  // Approves a payment.
  ['decide', { issuer: 'VISA', id: '1', status: 'PASS' }, true],
  ['decide', { issuer: 'VISA', id: '1', status: 'REJECT' }, false],
  // Another person pays with a corporate card, from the user's balance. A normal card is the user's own.
  ['order', { card_type: 'CORPORATE', applicant }, true],
  ['order', { card_type: 'NORMAL', applicant }, false],
  // The card is sent to this address.
  ['setAddress', { card, address: delivery, displayed: delivery }, true],
  ['changeDelivery', { card, action: 'SUBMIT', displayed: delivery }, true],
  // Only confirms that the card has arrived.
  ['changeDelivery', { card, action: 'RECEIVE', displayed: delivery }, false],
])('%s %o asks for the screen lock of the phone: %s', async (name, choice, needsLock) => {
  getMock.mockReturnValue(of({ list: [{ ...delivery, card_id: card.card_id }] }));
  const failUnlocking = vi.spyOn(screenLock, 'confirmWithScreenLock').mockResolvedValue(false);
  const { status } = await changeCard(name, choice as never, { onOutcome: () => {} });
  expect([status, failUnlocking.mock.calls.length]).toEqual(needsLock ? ['stopped', 1] : ['accepted', 0]);
  expect(postMock).toHaveBeenCalledTimes(needsLock ? 0 : 1);
  failUnlocking.mockRestore();
});

test('rejects a new limit if another limit was removed after the form was opened', async () => {
  // 0 means no limit.
  getMock.mockReturnValue(of(currentLimits({ MONTH: 0 })));
  const choice = { card, ...limits, DAY: 5, displayed: limits };
  expect(await changeCard('setLimits', choice, { onOutcome: () => {} })).toMatchObject({
    status: 'rejected',
    error: new OutdatedError(),
  });
  expect(postMock).not.toHaveBeenCalled();
});

test('after a lost response, the next tap looks for the transfer before it asks for a verification', async () => {
  vi.useFakeTimers();
  postMock.mockReturnValue(throwError(() => noResponse));
  getMock.mockReturnValue(of({ records: [] }));
  const move = () =>
    changeCard('moveIn', { card, coin: 'USDT', amount: '7', product_id: '0' }, { onOutcome: () => {} });
  const first = move();
  // Longer than the search for the transfer, which ends after 8.5 seconds.
  await vi.advanceTimersByTimeAsync(10_000);
  await expect(first).resolves.toMatchObject({ status: 'unknown' });
  const { once: requestId } = postMock.mock.calls[0]![0];
  getMock.mockReturnValue(of({ records: [{ id: '1', client_order_id: requestId, amount: '7' }] }));
  await expect(move()).resolves.toMatchObject({ status: 'accepted', isEarlier: true, reply: { id: '1' } });
  // The second tap neither sends nor verifies the transfer again.
  expect([postMock, verifyMock].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  vi.useRealTimers();
});

test('after a lost response, a higher card balance does not count as success, as it may have other causes', async () => {
  vi.useFakeTimers();
  let assets = '100';
  // Serves two queries: `records` contains transfers, `list` cards.
  getMock.mockImplementation(() =>
    defer(() => of({ records: [{ id: '1' }], list: [{ card_id: '5', assets }] })),
  );
  postMock.mockImplementation(() => {
    assets = '107.5';
    return throwError(() => noResponse);
  });
  const transfer = { card, coin: 'USDT', amount: '7.5', product_id: '0' };
  const pendingChange = changeCard('moveIn', transfer, { onOutcome: () => {} });
  // Longer than the time limit of the search.
  await vi.advanceTimersByTimeAsync(30_000);
  await expect(pendingChange).resolves.toMatchObject({ status: 'unknown' });
  vi.useRealTimers();
});

test.each([
  ['finds the first card, even with a new upload of the picture', 'ACTIVE', '9'],
  ['creates a new card if the first one was cancelled', 'CANCELLED', '10'],
])('after a lost response, a second order %s', async (_, status, expectedId) => {
  vi.useFakeTimers();
  postMock.mockReturnValue(throwError(() => noResponse));
  getMock.mockReturnValue(of({ list: [] }));
  const order = (identify_uri: string) =>
    changeCard(
      'order',
      { card_type: 'FAMILY', applicant: { ...applicant, identify_uri } },
      { onOutcome: () => {} },
    );
  const first = order('one');
  await vi.advanceTimersByTimeAsync(10_000);
  await expect(first).resolves.toMatchObject({ status: 'unknown' });
  const client_order_id = postMock.mock.calls[0]![0].once;
  getMock.mockReturnValue(of({ list: [{ card_id: '9', client_order_id, status }] }));
  postMock.mockReturnValue(of({ card_id: '10' }));
  await expect(order('two')).resolves.toMatchObject({ status: 'accepted', reply: { card_id: expectedId } });
  vi.useRealTimers();
});

test('a stolen card can be frozen while a transfer to it is pending', async () => {
  postMock.mockReturnValueOnce(NEVER);
  void changeCard('moveIn', { card, coin: 'USDT', amount: '7', product_id: '0' });
  await vi.waitFor(() => expect(postMock).toHaveBeenCalledOnce());
  await expect(
    changeCard('setStatus', { card, status: 'FROZEN' }, { onOutcome: () => {} }),
  ).resolves.toMatchObject({
    status: 'accepted',
  });
  expect(postMock.mock.calls[1]?.[0].data).toMatchObject({ card_id: '5', status: 'FROZEN' });
});

test('closing the verification cancels the change without an error message', async () => {
  verifyMock.mockReturnValue(EMPTY);
  const reportEnd = vi.fn();
  await changeCard('setStatus', { card, status: 'ACTIVE' }, { onOutcome: reportEnd });
  expect(reportEnd).toHaveBeenCalledWith({ status: 'stopped', done: 0 });
  expect(postMock).not.toHaveBeenCalled();
});
