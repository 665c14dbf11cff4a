import { defer, EMPTY, NEVER, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { requestVerification } from '@/account/verification/requestVerification';
import { dispatch } from '@/base/store/store';
import { OutdatedError } from '@/change/checks';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { Fields } from '@/network/request/requests';
import { changeCard } from './changeCard';
import type { CardChangeName, CardChoices } from './changes';

vi.mock('@/account/verification/requestVerification', () => ({ requestVerification: vi.fn() }));

type Act = (reply: { txn_id: string }) => Observable<unknown>;
/** Request data that the user was asked to verify. */
const verified: Fields[] = [];
const requestVerificationMock = vi.mocked(requestVerification);

const post = () => vi.spyOn(Network, 'post').mockReturnValue(of({}));
const get = () => vi.spyOn(Network, 'get').mockReturnValue(of({}));
let sent: ReturnType<typeof post>;
let asked: ReturnType<typeof get>;
const noResponse = { code: -1, message: 'lost', isUnknown: true };

beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  dispatch(AccountAction.signIn, { userId: '1', otpState: 'BOUND' });
  verified.length = 0;
  sent = post();
  asked = get();
  requestVerificationMock.mockReset().mockImplementation((_, start) => {
    let result: Observable<unknown> = EMPTY;
    const session = {
      start: (bizParams: Fields, _deviceInfo: unknown, act: Act) => {
        verified.push(bizParams);
        result = act({ txn_id: 'proof' });
      },
    };
    start(session as never, { deviceInfo: {} as never });
    return result as never;
  });
});

const card = { card_id: '5', issuer: 'MASTER' } as const;
const limits = { TRANSACTION: 1, DAY: 2, MONTH: 3 };
const limitsNow = (amounts: Partial<typeof limits> = {}) =>
  Object.fromEntries(
    Object.entries({ ...limits, ...amounts }).map(([name, amount_limit]) => [name, { amount_limit }]),
  );
const applicant = {
  cardholder_first_name: 'Mira',
  cardholder_surname: 'Tides',
  contact_number: '+491511',
  email: 'm@t',
};

test.each<
  {
    [Name in CardChangeName]: [Name, CardChoices[Name], path: string, hasProof: boolean, hasId: boolean];
  }[CardChangeName]
>([
  ['setStatus', { card, status: 'FROZEN' }, 'master_card/status', true, false],
  ['moveIn', { card, coin: 'USDT', amount: '100', product_id: '0' }, 'master_card/transfer', true, true],
  ['moveOut', { card, coin: 'USDT', amount: '100' }, 'master_card/transfer', false, true],
  ['order', { card_type: 'FAMILY', applicant }, 'card/create', true, true],
  ['order', { card_type: 'MASTER', applicant }, 'master_card/create', false, true],
  ['setLimits', { card, ...limits, seen: limits }, 'card/spending_limit', false, false],
  ['setVerifyMethod', { card, method: 'OOB', isFirst: true }, 'card/verify/method_no2fa', false, false],
  ['setVerifyMethod', { card, method: 'OOB', isFirst: false }, 'card/verify/method', true, false],
])('%s %o is sent to %s with exactly the verified data', async (name, choice, path, hasProof, hasId) => {
  asked.mockReturnValue(of(limitsNow()));
  await expect(changeCard(name, choice as never, { onOutcome: () => {} })).resolves.toMatchObject({
    end: 'accepted',
  });
  expect(sent).toHaveBeenCalledOnce();
  const { url, data, once } = sent.mock.calls[0]![0];
  expect(url).toMatch(new RegExp(`/${path}$`));
  const { txn_id, ...rest } = data as Data;
  expect(txn_id).toBe(hasProof ? 'proof' : undefined);
  expect(verified).toEqual(hasProof ? [rest] : []);
  expect(typeof once).toBe(hasId ? 'string' : 'boolean');
});

test('refuses to save limits if one of the others is no longer set', async () => {
  asked.mockReturnValue(of(limitsNow({ MONTH: 0 })));
  const choice = { card, ...limits, DAY: 5, seen: limits };
  expect(await changeCard('setLimits', choice, { onOutcome: () => {} })).toMatchObject({
    end: 'refused',
    error: new OutdatedError(),
  });
  expect(sent).not.toHaveBeenCalled();
});

test('after a lost response, the next tap looks for the transfer before it asks for a verification', async () => {
  vi.useFakeTimers();
  sent.mockReturnValue(throwError(() => noResponse));
  asked.mockReturnValue(of({ records: [] }));
  const move = () =>
    changeCard('moveIn', { card, coin: 'USDT', amount: '7', product_id: '0' }, { onOutcome: () => {} });
  const first = move();
  await vi.advanceTimersByTimeAsync(10_000);
  await expect(first).resolves.toMatchObject({ end: 'unknown' });
  const { once } = sent.mock.calls[0]![0];
  asked.mockReturnValue(of({ records: [{ id: '1', client_order_id: once, amount: '7' }] }));
  await expect(move()).resolves.toMatchObject({ end: 'accepted', isEarlier: true, reply: { id: '1' } });
  expect([sent, requestVerificationMock].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  vi.useRealTimers();
});

test('after a lost response, a higher card balance does not count as success, as it may have other causes', async () => {
  vi.useFakeTimers();
  let assets = '100';
  asked.mockImplementation(() =>
    defer(() => of({ records: [{ id: '1' }], list: [{ card_id: '5', assets }] })),
  );
  sent.mockImplementation(() => {
    assets = '107.5';
    return throwError(() => noResponse);
  });
  const moved = { card, coin: 'USDT', amount: '7.5', product_id: '0' };
  const moving = changeCard('moveIn', moved, { onOutcome: () => {} });
  await vi.advanceTimersByTimeAsync(30_000);
  await expect(moving).resolves.toMatchObject({ end: 'unknown' });
  vi.useRealTimers();
});

test('after a lost response, a family card is not ordered again with a new upload of the same picture', async () => {
  vi.useFakeTimers();
  sent.mockReturnValue(throwError(() => noResponse));
  asked.mockReturnValue(of({ list: [] }));
  const order = (identify_uri: string) =>
    changeCard(
      'order',
      { card_type: 'FAMILY', applicant: { ...applicant, identify_uri } },
      { onOutcome: () => {} },
    );
  const first = order('one');
  await vi.advanceTimersByTimeAsync(10_000);
  await expect(first).resolves.toMatchObject({ end: 'unknown' });
  const client_order_id = sent.mock.calls[0]![0].once;
  asked.mockReturnValue(of({ list: [{ card_id: '9', client_order_id }] }));
  await expect(order('two')).resolves.toMatchObject({ end: 'accepted', reply: { card_id: '9' } });
  expect(sent).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('a stolen card can be frozen while a transfer to it is pending', async () => {
  sent.mockReturnValueOnce(NEVER);
  void changeCard('moveIn', { card, coin: 'USDT', amount: '7', product_id: '0' });
  await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce());
  await expect(
    changeCard('setStatus', { card, status: 'FROZEN' }, { onOutcome: () => {} }),
  ).resolves.toMatchObject({
    end: 'accepted',
  });
  expect(sent.mock.calls[1]?.[0].data).toMatchObject({ card_id: '5', status: 'FROZEN' });
});

test('closing the verification cancels the change without an error message', async () => {
  requestVerificationMock.mockReturnValue(EMPTY);
  const tell = vi.fn();
  await changeCard('setStatus', { card, status: 'ACTIVE' }, { onOutcome: tell });
  expect(tell).toHaveBeenCalledWith({ end: 'stopped', done: 0 });
  expect(sent).not.toHaveBeenCalled();
});
