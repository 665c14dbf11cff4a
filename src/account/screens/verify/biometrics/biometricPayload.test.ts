import { expect, test } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { encryptCallback } from './biometricPayload';

const { clientId, deviceId, os, fp_did } = Constants;
const userData = { userId: 'me', email: 'a@b.c', phone: '+1', txnId: 'txn' };
const paramData = { nonce: 'n', biometric_txn_id: 'b', user_id: 'u', type: 'send' };

// The device's key signs these fields, joined with "|". The server expects the same ones in the same order.
test.each([
  ['login', paramData, ['login', 'touchid', 'b', 'u', clientId, deviceId, 'n']],
  [
    'login',
    { ...paramData, has_biometric_keys: { FaceId: true } },
    ['login', 'faceid', 'b', 'u', clientId, deviceId, 'n'],
  ],
  ['trelm_swap', paramData, ['trelm_swap', 'send', 'txn', 'me', clientId, deviceId, 'n']],
  // Binding a key identifies the user by id, other operations of the account by email.
  ['bind_biometric_keys', paramData, ['me', 'velkor', os, deviceId, fp_did, 'n']],
  ['withdraw', paramData, ['a@b.c', 'velkor', os, deviceId, fp_did, 'n']],
] as const)('creates the payload of the action "%s"', (action, data, fields) => {
  expect(encryptCallback({ action, paramData: data, ...userData })).toBe(fields.join('|'));
});
