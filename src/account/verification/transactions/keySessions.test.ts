import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { HMAccount } from '@/account/client/HMAccount';
import type { SessionParams } from '@/account/verification/SessionParams';
import { BindBiometricsAuthSession, BiometricsUnbindSession, PasskeyBindSession } from './keySessions';
import type { VerifyTransaction } from './VerifyTransaction';
import { SendRedPacketSession, TrelmApproveSession, TrelmSwapSession } from './withdrawSessions';

const hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host: 'https://velkor.test' });
const calcEnvSign = () => of('signature');
const lend = <Result>(onSuccess: (result: Result) => void): SessionParams<Result> => ({
  hmAccount,
  calcEnvData: () => of('risk'),
  calcEnvSign,
  biometricKeyMd5: 'md5',
  onSuccess,
});
const key = { biometric_type: 'FaceId', key_ver: 2, data: 'key' } as const;

test.each<[string, (onSuccess: (result: unknown) => void) => void, object]>([
  [
    'bind_biometric_keys',
    (told) => new BindBiometricsAuthSession(lend(told)).start({ ...key, txn_id: 'old', ext: 'ext' }),
    { txn_id: 'new', ...key, biometric_key_md5: 'md5', bzdata: 'risk', calcEnvSign },
  ],
  [
    'passkey_registration',
    (told) => new PasskeyBindSession(lend(told)).start('old', 'ext'),
    { txn_id: 'new', bzdata: 'risk', calcEnvSign },
  ],
  [
    'unbind_biometric_key',
    (told) => new BiometricsUnbindSession(lend(told)).start('phone', 'old', 'ext'),
    { bio_device_id: 'phone', txn_id: 'new', bzdata: 'risk' },
  ],
])('%s goes on from an earlier transaction and sends the new one', async (usage, start, request) => {
  const open = vi.spyOn(AccountService, 'generatePasskeyMfaParams').mockReturnValue(of({ txn_id: 'new' }));
  const final = vi.fn<(request: unknown) => string>(() => 'done');
  vi.spyOn(hmAccount, 'bindBiometricsAuth').mockImplementation(async (sent) => final(sent));
  vi.spyOn(hmAccount, 'bindPasskey').mockImplementation(async (sent) => final(sent));
  vi.spyOn(AccountService, 'unbindBiometrics').mockImplementation((sent) => of(final(sent)));
  expect(await new Promise(start)).toBe('done');
  expect(open).toHaveBeenCalledWith({ usage, biometric_key_md5: 'md5', ext: 'ext', txn_id: 'old' });
  expect(final).toHaveBeenCalledExactlyOnceWith(request);
});

const send = ({ txn_id }: VerifyTransaction) => of({ sentWith: txn_id });

test.each<[string, (onSuccess: (result: unknown) => void) => void, object]>([
  ['gift_box_send', (told) => new SendRedPacketSession(lend(told)).start({ id: 1 }), { txn_id: 'new' }],
  [
    'trelm_approve',
    (told) => new TrelmApproveSession(lend(told)).start({ id: 1 }, undefined, send),
    { sentWith: 'new' },
  ],
  [
    'trelm_swap',
    (told) => new TrelmSwapSession(lend(told)).start({ id: 1 }, undefined, send),
    { sentWith: 'new' },
  ],
])('%s ends with what its transaction allows', async (usage, start, result) => {
  const open = vi.spyOn(AccountService, 'generateMfaParams').mockReturnValue(of({ txn_id: 'new' }));
  expect(await new Promise(start)).toMatchObject(result);
  expect(open).toHaveBeenCalledWith(expect.objectContaining({ usage, biz_params: { id: 1 } }));
});
