// Simulates the check of operations that a phone has signed.

import { createPublicKey, verify } from 'node:crypto';
import type { Credential } from '../../account/outside/credentials';

/** On-chain operations that are signed with the phone's key. The signed text contains the usage and this name. */
const operationNames: Partial<Record<string, string>> = {
  trelm_approve: 'approve',
  trelm_swap: 'swap',
  trelm_transfer: 'transfer',
};
export const typeOfOperation = (usage: string) => operationNames[usage];

interface ConfirmedTransaction {
  id: string;
  usage: string;
  account: { userId: string };
  nonce: string;
}

/** Whether a transaction was signed by this device. */
export const isSignedByPhone = (
  { id, usage, account, nonce }: ConfirmedTransaction,
  { data = '', client_id, device_id }: Credential,
  signature: string,
): boolean => {
  const text = [usage, typeOfOperation(usage), id, account.userId, client_id, device_id, nonce].join('|');
  try {
    // `data` is the public key of the phone. Its type determines the algorithm, so `verify` gets `null`.
    const key = createPublicKey({ key: Buffer.from(data, 'base64'), format: 'der', type: 'spki' });
    return verify(null, Buffer.from(text), key, Buffer.from(signature, 'base64'));
  } catch {
    return false;
  }
};
