import { randomBytes } from 'node:crypto';
import type { Account } from '../account/accounts';
import { Refusal } from '../account/Refusal';
import type { World } from '../core/service';
import { oncePerWorld } from '../user/oncePerWorld';

/** A passkey of an account, or a key of one phone that confirms for it. */
export interface Credential {
  credential_id: string;
  name: string;
  is_biometric: boolean;
  biometric_type?: string;
  /** By which the app names a phone's key. */
  digest?: string;
  /** The public key itself, which checks what the phone signs. */
  data?: string;
  /** The app that made it. */
  client_id?: string;
  device_id: string;
  device_name: string;
  create_time: string;
}

/** The site that the sandbox's passkeys belong to: browsers take them nowhere else. */
export const passkeyHome = 'localhost';

const credentialsIn = oncePerWorld(() => new Map<Account, Credential[]>());

/** The passkeys and keys of an account, the latest first. */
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

const require = (found: Credential | undefined): Credential => {
  if (!found) throw new Refusal(-101602, 'no such key');
  return found;
};

export const removeCredential = (
  world: World,
  account: Account,
  isMeant: (credential: Credential) => boolean,
) => {
  const all = credentialsOf(world, account);
  const removed = require(all.find(isMeant));
  credentialsIn(world).set(
    account,
    all.filter((credential) => credential !== removed),
  );
};

export const renameCredential = (world: World, account: Account, id: unknown, name: string) => {
  require(credentialsOf(world, account).find(({ credential_id }) => credential_id === id)).name = name;
};

/** The phone's own key, as far as it stands for the account. */
export const phoneKeyOf = (world: World, account: Account, digest: unknown): Credential | undefined =>
  credentialsOf(world, account).find((key) => key.is_biometric && key.digest === digest);

/** Which kinds of key the account has among those of a phone. */
export const boundKeysOf = (world: World, account: Account, digests: unknown) => {
  const known = credentialsOf(world, account).filter(
    ({ digest }) => digest && Array.isArray(digests) && digests.includes(digest),
  );
  const has = (type: string) => known.some(({ biometric_type }) => biometric_type === type);
  return { FaceId: has('FaceId'), TouchId: has('TouchId'), Passcode: has('Passcode') };
};
