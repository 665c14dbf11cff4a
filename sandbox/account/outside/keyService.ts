// Simulates the service for passkeys and phone keys.

import { randomBytes } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { Service, World } from '../../core/service';
import { minute } from '../../core/spans';
import type { Account } from '../accounts';
import { type Caller, type Conversation, type ConversationRequest, converse } from '../conversations';
import { consumeTransaction } from '../passedTransactions';
import { RejectedRequestError, respondInEnvelope } from '../RejectedRequestError';
import { requireAccount } from '../securityConversations';
import { phoneKeyStep } from '../steps';
import {
  addCredential,
  matchesChallenge,
  passkeyDomain,
  removeCredential,
  renameCredential,
} from './credentials';

const deviceName = (platform: string) => (platform === 'web' ? 'Browser' : 'Phone');

// Each `yield` in a conversation sends a step to the app, and returns once an answer has passed `check`.

/** Registers a passkey. */
async function* bindPasskey(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const account = requireAccount(world, caller.authorization);
  // The user has verified this action before.
  consumeTransaction(world, request.txn_id, account, 'passkey_registration');
  const challenge = randomBytes(32).toString('base64url');
  const name = account.identities[0]?.account ?? account.nickname;
  const options = {
    rp: { id: passkeyDomain, name: 'Sandbox exchange' },
    user: { id: Buffer.from(account.userId).toString('base64url'), name, displayName: name },
    challenge,
    // ES256 and RS256.
    pubKeyCredParams: [
      { type: 'public-key', alg: -7 },
      { type: 'public-key', alg: -257 },
    ],
    authenticatorSelection: { residentKey: 'required', userVerification: 'required' },
    timeout: minute,
  };
  yield {
    require: ['bind_passkey'],
    data: { params: JSON.stringify(options) },
    check: ({ params }) => {
      if (!matchesChallenge(params, 'webauthn.create', challenge))
        throw new RejectedRequestError(-101601, 'not a passkey for this request');
    },
  };
  // The public key isn't stored, as the sandbox never checks a passkey's signature.
  const device = { device_id: String(request.device_id), device_name: deviceName(caller.platform) };
  addCredential(world, account, { ...device, name: `Passkey of ${device.device_name}`, is_biometric: false });
  return {};
}

/** Stores the public key of a phone, which signs later confirmations once the user unlocks it with biometrics or the passcode. */
async function* bindPhoneKey(world: World, request: ConversationRequest, caller: Caller): Conversation {
  const account = requireAccount(world, caller.authorization);
  const { txn_id, biometric_type, biometric_key_md5, client_id, device_id, data } = request;
  consumeTransaction(world, txn_id, account, 'bind_biometric_keys');
  if (!data || !biometric_key_md5) throw new RejectedRequestError(-1, 'the key is missing');
  const type = String(biometric_type);
  yield phoneKeyStep(account, type);
  addCredential(world, account, {
    name: deviceName(caller.platform),
    is_biometric: true,
    biometric_type: type,
    digest: String(biometric_key_md5),
    data: String(data),
    client_id: String(client_id),
    device_id: String(device_id),
    device_name: deviceName(caller.platform),
  });
  return {};
}

type CredentialChange = (world: World, account: Account, body: ConversationRequest) => void;

/** Changes of existing keys by path. Only removing one requires a verified transaction. */
const changes: Record<string, CredentialChange> = {
  '/account/unbind_passkey': (world, account, { txn_id, credential_id }) => {
    consumeTransaction(world, txn_id, account, 'passkey_unbind');
    removeCredential(world, account, (key) => key.credential_id === credential_id);
  },
  '/account/unbind_biometric_keys': (world, account, { txn_id, bio_device_id }) => {
    consumeTransaction(world, txn_id, account, 'unbind_biometric_key');
    removeCredential(world, account, (key) => key.is_biometric && key.device_id === bio_device_id);
  },
  '/account/rename_passkey': (world, account, { credential_id, name }) =>
    renameCredential(world, account, credential_id, String(name)),
};

/** Adds, renames and removes passkeys and phone keys. */
export const keyService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    converse(app, world, '/account/bind_passkey', (request, caller) => bindPasskey(world, request, caller));
    converse(app, world, '/account/bind_biometric_keys', (request, caller) =>
      bindPhoneKey(world, request, caller),
    );
    for (const [path, change] of Object.entries(changes))
      app.post(path, ({ body, headers }: FastifyRequest<{ Body: ConversationRequest }>) =>
        respondInEnvelope(() => {
          change(world, requireAccount(world, headers.authorization), body);
          return { done: true, data: {} };
        }),
      );
  },
};
