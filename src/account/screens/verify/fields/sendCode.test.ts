/*
 * Checks which requests `sendCode` makes, which ids it reports and what state it leaves in the
 * store. The mocked requests answer synchronously, so each result can be read as soon as
 * `sendCode` returns. A new store stands for a new visit to the field, while the codes saved under
 * a `purpose` outlast it. Tests with saved codes therefore each use a purpose of their own.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { md5Encrypt } from '@/network/crypto/md5';
import { State } from '@/network/store/RuntimeStateManager';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { createCodeSendStore } from './codeSendState';
import { sendCode } from './sendCode';

// Only `Date` is faked, and it stands still at 1,000,000. A code sent now thus allows the next at
// 1,060,000, while real timers stay available to the asynchronous imports.
beforeEach(() => void vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

/**
 * Has no `purpose`, so nothing is saved or looked up unless a test adds one.
 */
const createSending = () => ({
  codeSendStore: createCodeSendStore(),
  request: vi.fn(),
  // Text for errors that `sendCode` has no text for.
  textOf: () => 'own text',
  changeCodeId: vi.fn(),
  changeType: vi.fn(),
});

test('an error keeps the id of the last code, and the next code counts as a resend', () => {
  const sending = createSending();
  sending.request.mockReturnValueOnce(throwError(() => ({ code: 7 })));
  sendCode(sending, ['sms']);
  // A general error leaves `nextAt` as it was, here the initial 0, so the user can try again at
  // once.
  expect(sending.codeSendStore.value).toMatchObject({ state: State.FAILED, failure: 'own text', nextAt: 0 });

  sending.request.mockReturnValueOnce(of({ voice_code_id: 'v' }));
  sendCode(sending, ['voice']);
  // Types of the code, and whether it is a resend.
  expect(sending.request.mock.calls).toEqual([
    [['sms'], false],
    [['voice'], true],
  ]);
  // Only the successful request changes the id.
  expect(sending.changeCodeId.mock.calls).toEqual([['v', 'voice_code']]);
  expect(sending.changeType).toHaveBeenCalledWith('voice_code');
  // Success builds the state anew instead of extending the previous one, which drops the error
  // text of the failed attempt.
  expect(sending.codeSendStore.value).toEqual({
    state: State.DONE,
    counts: { sms: 0, voice: 1, email: 0 },
    // A minute after the current time.
    nextAt: 1_060_000,
  });
});

test.each([
  // Too early: wait for another minute.
  [-4, 1_060_000],
  // Too many codes today: no waiting time.
  [-109925, 0],
])('after error %s, the next code can be sent at %s', (code, nextAt) => {
  const sending = createSending();
  sending.request.mockReturnValue(throwError(() => ({ code })));
  sendCode(sending, ['email']);
  expect(sending.codeSendStore.value).toMatchObject({ state: State.FAILED, nextAt });
  // Both errors have texts of their own in `sendCode`, so `textOf` isn't asked.
  expect(sending.codeSendStore.value.failure).not.toBe('own text');
});

test('uses the code that was sent before a reload instead of sending another one', () => {
  // Has to match the key that `sendCode` builds: the types joined by commas, a space and the
  // purpose. With another name, the stored code wouldn't be found.
  const name = md5Encrypt('email login bob@example.com');
  StorageUtils.setObject('KEY_SENT_CODES', {
    [name]: { ids: { email_code: 'e' }, time: Date.now() - 90_000 },
  });
  const sending = { ...createSending(), purpose: 'login bob@example.com' };
  sendCode(sending, ['email']);
  expect(sending.request).not.toHaveBeenCalled();
  expect(sending.changeCodeId.mock.calls).toEqual([['e', 'email_code']]);

  // The user requests another code.
  sending.request.mockReturnValue(of({ email_code_id: 'new' }));
  // The store has left its initial state, so this call skips the lookup of earlier codes and goes
  // straight to the request.
  sendCode(sending, ['email']);
  expect(sending.changeCodeId).toHaveBeenLastCalledWith('new', 'email_code');
  // Entries are stored under a hash, which keeps the address out of the storage as plain text.
  expect(String(StorageUtils.getString('KEY_SENT_CODES'))).not.toContain('bob');
});

test('users who return within a minute can still use the last code', () => {
  const createNamedSending = () => ({ ...createSending(), purpose: 'login ann@example.com' });
  const first = createNamedSending();
  first.request.mockReturnValue(of({ email_code_id: 'e' }));
  sendCode(first, ['email']);

  // Its new store is unsent, which makes this a first request again. Only a first request may fall
  // back on a saved code.
  const second = createNamedSending();
  // -4: too early for another code.
  second.request.mockReturnValue(throwError(() => ({ code: -4 })));
  sendCode(second, ['email']);
  expect(second.changeCodeId.mock.calls).toEqual([['e', 'email_code']]);
  // Counted from the sending of the first code, not from the refusal. The two times are equal here
  // because the clock stands still.
  expect(second.codeSendStore.value).toMatchObject({ state: State.DONE, nextAt: 1_060_000 });
  expect(second.codeSendStore.value.failure).toBeUndefined();
});

test('after a reload, the last code remains valid if the server sends no new one, and another can be sent after a minute', () => {
  StorageUtils.setObject('KEY_SENT_CODES', {
    [md5Encrypt('email login eve@example.com')]: {
      ids: { email_code: 'e' },
      time: Date.now() - 20_000,
      // The user has entered the code, so the app requests a new one first.
      isUsed: true,
    },
  });
  // The code dates from 980,000, so adding the delay of 60,000 gives 1,040,000. That is still
  // ahead of the clock, and so it is used instead of a full minute from now.
  const sending = { ...createSending(), purpose: 'login eve@example.com' };
  sending.request.mockReturnValue(throwError(() => ({ code: -4 })));
  sendCode(sending, ['email']);
  expect(sending.changeCodeId.mock.calls).toEqual([['e', 'email_code']]);
  // The stored code was sent 20 seconds ago.
  expect(sending.codeSendStore.value).toMatchObject({ state: State.DONE, nextAt: 1_040_000 });
});

test('after a restart, a transaction requests a new code, and uses the last unentered one only if the server sends none', async () => {
  const createNamedSending = () => ({
    ...createSending(),
    purpose: 'withdraw',
    action: 'withdraw' as const,
    isForTransaction: true,
  });
  const first = createNamedSending();
  first.request.mockReturnValue(of({ email_code_id: 'e' }));
  sendCode(first, ['email']);

  const storedCodes = String(StorageUtils.getString('KEY_SENT_CODES'));
  // Modules imported from here on are new instances without the codes held in memory. Only the
  // storage string read above is carried over, as in a restart.
  vi.resetModules();
  const restarted = await import('./sendCode');
  const { StorageUtils: restartedStore } = await import('@/network/store/StorageUtils');
  restartedStore.setString('KEY_SENT_CODES', storedCodes);
  // Imported after the reset, so that it acts on the same module instance as `restarted.sendCode`.
  const { deleteSentCodes: clearCodes } = await import('./sentCodes');
  const sendAfterRestart = () => {
    const next = createNamedSending();
    next.request.mockReturnValue(throwError(() => ({ code: -4 })));
    restarted.sendCode(next, ['email']);
    // Shows that the saved transaction code doesn't replace the request, but only serves after its
    // refusal.
    expect(next.request).toHaveBeenCalledOnce();
    return next.changeCodeId.mock.calls;
  };
  expect(sendAfterRestart()).toEqual([['e', 'email_code']]);
  clearCodes('withdraw');
  expect(sendAfterRestart()).toEqual([]);
});

test.each([
  ['refuses it again', { code: -4 }],
  ['fails to respond', { code: -1, isUnknown: true }],
])('while a reused code can be entered, sends no new one automatically if the server %s', (_, failure) => {
  // The error code in the purpose keeps the two cases from finding each other's saved code.
  const createNamedSending = () => ({ ...createSending(), purpose: `login kim@example.com ${failure.code}` });
  const first = createNamedSending();
  first.request.mockReturnValue(of({ email_code_id: 'e' }));
  sendCode(first, ['email']);

  const second = createNamedSending();
  const tooEarly = throwError(() => ({ code: -4 }));
  second.request.mockReturnValueOnce(tooEarly).mockReturnValueOnce(throwError(() => failure));
  // Reuses the last code, and then requests a new one twice.
  for (let i = 0; i < 2; i += 1) sendCode(second, ['email']);
  second.request.mockReturnValue(tooEarly);
  sendCode(second, ['email']);
  expect(second.request).toHaveBeenCalledTimes(3);
  // For -4 the time is computed again, and for -1 it is kept from the reused code. Both give
  // 1,060,000.
  expect(second.codeSendStore.value).toMatchObject({ state: State.FAILED, nextAt: 1_060_000 });
  expect(second.codeSendStore.value.retrySend).toBeUndefined();
});

test('a code that has signed the user in is not used again', () => {
  const createNamedSending = () => ({ ...createSending(), purpose: 'login sam@example.com' });
  const first = createNamedSending();
  first.request.mockReturnValue(of({ email_code_id: 'e' }));
  sendCode(first, ['email']);
  // From here on, the code saved above is no longer found, although its purpose is the same.
  notifyUserChange();

  const second = createNamedSending();
  second.request.mockReturnValue(throwError(() => ({ code: -4 })));
  sendCode(second, ['email']);
  expect(second.changeCodeId).not.toHaveBeenCalled();
  // `retrySend` repeats the request when the server allows it.
  expect(second.codeSendStore.value).toMatchObject({ state: State.FAILED, retrySend: expect.any(Function) });
});
