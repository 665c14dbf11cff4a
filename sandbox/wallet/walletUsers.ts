// Simulates the deposit addresses of users, and the restrictions of their wallets.

import { type Account, allAccounts } from '../account/accounts';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import type { ChainCoin } from './chainCoins';
import { memoFor } from './chains';
import type { WithdrawalOutcome } from './movements';

/** Restrictions of a user, as set by tests. */
interface Restrictions {
  /** Withdrawals are disabled permanently. */
  isBanned: boolean;
  /** The app advises the user to change the password. */
  isHighRisk: boolean;
  /** Withdrawals are disabled for this reason, until a timestamp in seconds. */
  restriction?: { restrict_reason: string; restrict_expired_on: number };
  /** Large transfers need the names of sender and receiver. */
  hasTravelRule: boolean;
  /** Result of the next withdrawal, and the reason of a rejection. */
  nextOutcome?: { end: WithdrawalOutcome; reason?: string };
}

const restrictionsIn = oncePerWorld(() => new Map<string, Restrictions>());
/** Callers can change the returned record. */
export const walletRestrictionsOf = (world: World, userId: string): Restrictions => {
  const restrictionsByUser = restrictionsIn(world);
  const restrictions = restrictionsByUser.get(userId) ?? {
    isBanned: false,
    isHighRisk: false,
    hasTravelRule: false,
  };
  if (Number(restrictions.restriction?.restrict_expired_on) * 1000 <= world.clock.now())
    restrictions.restriction = undefined;
  restrictionsByUser.set(userId, restrictions);
  return restrictions;
};

/** A user's deposit address. `tag`: the memo that identifies the user on chains with a common address. */
export const depositAddressOf = ({ code, chain }: ChainCoin, userId: string) => ({
  address: chain.addressFor(userId),
  currency: code,
  tag: chain.hasMemo ? memoFor(userId) : '',
});

export const accountWithId = (world: World, userId: unknown): Account | undefined =>
  allAccounts(world).find((account) => account.userId === userId);

/** Addresses in hexadecimal notation are not case-sensitive. */
const isSameAddress = (a: string, b: string) =>
  a === b || (a.startsWith('0x') && a.toLowerCase() === b.toLowerCase());

/** The user of the exchange who owns an address. */
export const ownerOf = (world: World, entry: ChainCoin, address: string, tag: string) =>
  allAccounts(world).find(({ userId }) => {
    const userAddress = depositAddressOf(entry, userId);
    return isSameAddress(userAddress.address, address) && userAddress.tag === tag;
  });
