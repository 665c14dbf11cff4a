import { randomInt } from 'node:crypto';
import { derivePrivateKey, deriveVerifier, generateSalt } from 'secure-remote-password/client';
import type { World } from '../core/service';
import { perWorld } from '../user/perWorld';
import { Refusal } from './Refusal';

export interface Identity {
  account: string;
  account_type: 'email' | 'phone_number';
  account_info_tag: 'master' | 'bind';
}

export interface Account {
  userId: string;
  identities: Identity[];
  /** What the service knows in place of the password. */
  salt: string;
  verifier: string;
  nickname: string;
  createTime: number;
  /** The secret that the user's authenticator shares. */
  otpSecret?: string;
  antiPhishingCode?: string;
  /** The account for trading futures by hand is open. */
  hasFuturesAccount?: boolean;
}

/** How anybody signs in to the account that the sandbox starts with. */
export const demoSignIn = { account: 'demo@velkor.test', password: 'Velkor2026' };

const createDemoAccount = (): Account => {
  const userId = '10000001';
  const salt = generateSalt();
  return {
    userId,
    identities: [{ account: demoSignIn.account, account_type: 'email', account_info_tag: 'master' }],
    salt,
    verifier: deriveVerifier(derivePrivateKey(salt, userId, demoSignIn.password)),
    nickname: 'Demo',
    createTime: Date.UTC(2024, 0, 15),
  };
};

const accountsIn = perWorld(() => {
  const demo = createDemoAccount();
  return new Map([[demo.userId, demo]]);
});

export const demoAccountOf = (world: World): Account => [...accountsIn(world).values()][0]!;

const sameText = (text: string) => text.replace(/[\s()-]/g, '').toLowerCase();

export const findAccount = (world: World, text: unknown): Account | undefined =>
  [...accountsIn(world).values()].find(({ identities }) =>
    identities.some(({ account }) => sameText(account) === sameText(String(text))),
  );

export const knownAccount = (world: World, text: unknown): Account => {
  const account = findAccount(world, text);
  if (!account) throw new Refusal(-2002, 'account not found');
  return account;
};

export const refuseKnownAccount = (world: World, text: unknown) => {
  if (findAccount(world, text)) throw new Refusal(-2003, 'account exists');
};

export const createUserId = (): string => String(randomInt(20_000_000, 99_999_999));

export const addAccount = (world: World, account: Account) => {
  accountsIn(world).set(account.userId, account);
};

export const closeAccount = (world: World, { userId }: Account) => {
  accountsIn(world).delete(userId);
};
