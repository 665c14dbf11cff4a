/*
 * Checks with mocked requests which transaction id each session sends. The first table covers
 * changes of keys: the earlier id "old" may only open the transaction, and the final request has
 * to carry "new". The second covers sessions whose result is the transaction itself or the answer
 * of a caller's `send`. Each row starts its session with a callback, which is the resolve function
 * of the promise that the test awaits.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { HMAccount } from '@/account/client/HMAccount';
import type { SessionParams } from '@/account/verification/SessionParams';
import { BindBiometricsAuthSession, BiometricsUnbindSession, PasskeyBindSession } from './keySessions';
import type { VerifyTransaction } from './VerifyTransaction';
import { SendRedPacketSession, TrelmApproveSession, TrelmSwapSession } from './withdrawSessions';

const hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host: 'https://velkor.test' });
/**
 * A shared constant, because the expected requests compare this function by identity. A new arrow
 * function for each session would not match.
 */
const calcEnvSign = () => of('signature');
const createParams = <Result>(onSuccess: (result: Result) => void): SessionParams<Result> => ({
  hmAccount,
  // Arrives in the final requests as `bzdata: 'risk'`.
  calcEnvData: () => of('risk'),
  calcEnvSign,
  biometricKeyMd5: 'md5',
  onSuccess,
});
const key = { biometric_type: 'FaceId', key_ver: 2, data: 'key' } as const;

// "old" is the id of the earlier transaction. "ext" stands for an option that is passed on to the server.
test.each<[string, (onSuccess: (result: unknown) => void) => void, object]>([
  [
    'bind_biometric_keys',
    (callback) =>
      new BindBiometricsAuthSession(createParams(callback)).start({ ...key, txn_id: 'old', ext: 'ext' }),
    { txn_id: 'new', ...key, biometric_key_md5: 'md5', bzdata: 'risk', calcEnvSign },
  ],
  [
    'passkey_registration',
    (callback) => new PasskeyBindSession(createParams(callback)).start('old', 'ext'),
    { txn_id: 'new', bzdata: 'risk', calcEnvSign },
  ],
  [
    'unbind_biometric_key',
    (callback) => new BiometricsUnbindSession(createParams(callback)).start('phone', 'old', 'ext'),
    { bio_device_id: 'phone', txn_id: 'new', bzdata: 'risk' },
  ],
])('%s continues an earlier transaction and sends the new one', async (usage, start, request) => {
  const openTransaction = vi
    .spyOn(AccountService, 'generatePasskeyMfaParams')
    // No verification steps are left, so the final request follows at once.
    .mockReturnValue(of({ txn_id: 'new' }));
  // Shared by the three mocks below, so one assertion serves whichever request the session sends.
  // It is new for each row, so its count starts at zero.
  const finalRequest = vi.fn<(request: unknown) => string>(() => 'done');
  vi.spyOn(hmAccount, 'bindBiometricsAuth').mockImplementation(async (sent) => finalRequest(sent));
  vi.spyOn(hmAccount, 'bindPasskey').mockImplementation(async (sent) => finalRequest(sent));
  vi.spyOn(AccountService, 'unbindBiometrics').mockImplementation((sent) => of(finalRequest(sent)));
  // The promise passes its resolve function as `onSuccess`. Nothing here rejects it, so a session
  // that never succeeds ends in the test's timeout.
  expect(await new Promise(start)).toBe('done');
  expect(openTransaction).toHaveBeenCalledWith({
    usage,
    biometric_key_md5: 'md5',
    ext: 'ext',
    txn_id: 'old',
  });
  expect(finalRequest).toHaveBeenCalledExactlyOnceWith(request);
});

/** Stands for the request that sends the verified action. */
const send = ({ txn_id }: VerifyTransaction) => of({ sentWith: txn_id });

test.each<[string, (onSuccess: (result: unknown) => void) => void, object]>([
  [
    'gift_box_send',
    (callback) => new SendRedPacketSession(createParams(callback)).start({ id: 1 }),
    // Returns the transaction itself, as the caller sends the red packet.
    { txn_id: 'new' },
  ],
  [
    'trelm_approve',
    // `undefined`: no device information.
    (callback) => new TrelmApproveSession(createParams(callback)).start({ id: 1 }, undefined, send),
    { sentWith: 'new' },
  ],
  [
    'trelm_swap',
    (callback) => new TrelmSwapSession(createParams(callback)).start({ id: 1 }, undefined, send),
    { sentWith: 'new' },
  ],
])('%s returns the result of its verified transaction', async (usage, start, result) => {
  const openTransaction = vi
    .spyOn(AccountService, 'generateMfaParams')
    .mockReturnValue(of({ txn_id: 'new' }));
  // A partial match, because the red packet's result is the whole transaction, which has more
  // fields than `txn_id`.
  expect(await new Promise(start)).toMatchObject(result);
  // Also partial: the request has further fields, such as `ext`, which is "other" here because the
  // params don't set `enablePasskey`.
  expect(openTransaction).toHaveBeenCalledWith(expect.objectContaining({ usage, biz_params: { id: 1 } }));
});
