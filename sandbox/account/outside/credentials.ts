// Simulates the exchange's records of passkeys and phone keys.

import { randomBytes } from 'node:crypto';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { Account } from '../accounts';
import { RejectedRequestError } from '../RejectedRequestError';

/** A passkey, or the key of a phone that confirms actions. */
export interface Credential {
  credential_id: string;
  name: string;
  /** True for a phone's key, also if it is protected by a passcode. False for a passkey. */
  is_biometric: boolean;
  /** "FaceId", "TouchId" or "Passcode". */
  biometric_type?: string;
  /** Identifies a phone's key in the app's requests. */
  digest?: string;
  /** Public key that checks the phone's signatures. */
  data?: string;
  /** App that created the key. */
  client_id?: string;
  device_id: string;
  device_name: string;
  /** In UTC: "2026-01-31 12:00:00". */
  create_time: string;
}

/** Domain of the sandbox's passkeys. Browsers accept them nowhere else. */
export const passkeyDomain = 'localhost';

/** Options of WebAuthn that ask for an existing passkey. */
export const passkeyOptions = (challenge: string) =>
  JSON.stringify({ challenge, rpId: passkeyDomain, userVerification: 'required' });

/** Whether a passkey responds to this challenge. */
export const matchesChallenge = (
  params: unknown,
  type: 'webauthn.create' | 'webauthn.get',
  challenge: string,
): boolean => {
  try {
    const { response } = JSON.parse(Buffer.from(String(params), 'base64').toString());
    const client = JSON.parse(Buffer.from(response.clientDataJSON, 'base64url').toString());
    return client.type === type && client.challenge === challenge;
  } catch {
    return false;
  }
};

const credentialsIn = oncePerWorld(() => new Map<Account, Credential[]>());

/** Passkeys and phone keys of an account, the latest first. */
export const credentialsOf = (world: World, account: Account): Credential[] =>
  credentialsIn(world).get(account) ?? [];

export const addCredential = (
  world: World,
  account: Account,
  credential: Omit<Credential, 'credential_id' | 'create_time'>,
) => {
  const create_time = new Date(world.clock.now()).toISOString().slice(0, 19).replace('T', ' ');
  const credential_id = randomBytes(8).toString('hex');
  credentialsIn(world).set(account, [
    { ...credential, credential_id, create_time },
    ...credentialsOf(world, account),
  ]);
};

const requireKey = (credential: Credential | undefined): Credential => {
  if (!credential) throw new RejectedRequestError(-101602, 'no such key');
  return credential;
};

export const removeCredential = (
  world: World,
  account: Account,
  isMatching: (credential: Credential) => boolean,
) => {
  const credentials = credentialsOf(world, account);
  const removedCredential = requireKey(credentials.find(isMatching));
  credentialsIn(world).set(
    account,
    credentials.filter((credential) => credential !== removedCredential),
  );
};

export const renameCredential = (world: World, account: Account, id: unknown, name: string) => {
  requireKey(credentialsOf(world, account).find(({ credential_id }) => credential_id === id)).name = name;
};

/** Finds a phone's key if it belongs to the account. */
export const phoneKeyOf = (world: World, account: Account, digest: unknown): Credential | undefined =>
  credentialsOf(world, account).find((key) => key.is_biometric && key.digest === digest);

/** For each type of phone key: whether one of the keys with these digests belongs to the account. */
export const boundKeysOf = (world: World, account: Account, digests: unknown) => {
  const matchingKeys = credentialsOf(world, account).filter(
    ({ digest }) => digest && Array.isArray(digests) && digests.includes(digest),
  );
  const has = (type: string) => matchingKeys.some(({ biometric_type }) => biometric_type === type);
  return { FaceId: has('FaceId'), TouchId: has('TouchId'), Passcode: has('Passcode') };
};
