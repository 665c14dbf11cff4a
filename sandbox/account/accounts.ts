// Simulates the exchange's records of accounts.

import { randomInt } from 'node:crypto';
import { derivePrivateKey, deriveVerifier, generateSalt } from 'secure-remote-password/client';
import { demoUserId } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { RejectedRequestError } from './RejectedRequestError';

export interface Identity {
  account: string;
  account_type: 'email' | 'phone_number';
  /** "master" is the address of the registration, "bind" one that was added later. */
  account_info_tag: 'master' | 'bind';
}

export interface Account {
  userId: string;
  identities: Identity[];
  /** The service stores this salt and verifier instead of the password. */
  salt: string;
  verifier: string;
  nickname: string;
  createTime: number;
  /** Shared with the user's authenticator. */
  otpSecret?: string;
  antiPhishingCode?: string;
  /** Whether the account for manual futures is open. */
  hasFuturesAccount?: boolean;
}

/** Sign-in data of the demo account. */
export const demoSignIn = { account: 'demo@velkor.test', password: 'Velkor2026' };

/** Second account with the same password. It meets all requirements for withdrawals and trades futures. */
export const friendSignIn = { ...demoSignIn, account: 'friend@velkor.test' };
export const friendPhone = '+353851234567';
export const friendId = '10000002';

export const bindPhone = ({ identities }: Account, account: string) => {
  identities.push({ account, account_type: 'phone_number', account_info_tag: 'bind' });
};

const createDemoAccount = (userId: string, address: string, nickname: string): Account => {
  const salt = generateSalt();
  let cachedVerifier: string | undefined;
  return {
    userId,
    identities: [{ account: address, account_type: 'email', account_info_tag: 'master' }],
    salt,
    // Derived on first use: it is slow, and most sandboxes see no sign-in.
    get verifier() {
      cachedVerifier ??= deriveVerifier(derivePrivateKey(salt, userId, demoSignIn.password));
      return cachedVerifier;
    },
    set verifier(newVerifier) {
      cachedVerifier = newVerifier;
    },
    nickname,
    createTime: Date.UTC(2024, 0, 15),
  };
};

const accountsIn = oncePerWorld(() => {
  const demo = createDemoAccount(demoUserId, demoSignIn.account, 'Demo');
  const friend = createDemoAccount(friendId, friendSignIn.account, 'Friend');
  bindPhone(friend, friendPhone);
  friend.hasFuturesAccount = true;
  return new Map([demo, friend].map((account) => [account.userId, account]));
});

/** User id shown in the app, such as 20000001 for 10000001. The services use the internal one. */
export const uidOf = (userId: string) => `${(Number(userId[0]) % 9) + 1}${userId.slice(1)}`;

export const demoAccountOf = (world: World): Account => [...accountsIn(world).values()][0]!;

export const allAccounts = (world: World): Account[] => [...accountsIn(world).values()];

export const accountWithUid = (world: World, uid: unknown): Account | undefined =>
  allAccounts(world).find(({ userId }) => uidOf(userId) === uid);

const normalize = (text: string) => text.replace(/[\s()-]/g, '').toLowerCase();

/** Finds an account by email address or phone number. */
export const findAccount = (world: World, text: unknown): Account | undefined =>
  [...accountsIn(world).values()].find(({ identities }) =>
    identities.some(({ account }) => normalize(account) === normalize(String(text))),
  );

export const requireExistingAccount = (world: World, text: unknown): Account => {
  const account = findAccount(world, text);
  if (!account) throw new RejectedRequestError(-2002, 'account not found');
  return account;
};

export const rejectExistingAccount = (world: World, text: unknown) => {
  if (findAccount(world, text)) throw new RejectedRequestError(-2003, 'account exists');
};

/** Creates an id above those of the demo accounts. */
export const createUserId = (): string => String(randomInt(20_000_000, 99_999_999));

export const addAccount = (world: World, account: Account) => {
  accountsIn(world).set(account.userId, account);
};

export const closeAccount = (world: World, { userId }: Account) => {
  accountsIn(world).delete(userId);
};
