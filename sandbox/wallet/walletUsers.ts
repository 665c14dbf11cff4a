import { type Account, allAccounts } from '../account/accounts';
import type { World } from '../core/service';
import { oncePerWorld } from '../user/oncePerWorld';
import type { ChainCoin } from './chainCoins';
import { memoFor } from './chains';
import type { WithdrawalEnd } from './movements';

/** What the exchange thinks of a user who moves money, as tests have set it. */
interface Standing {
  /** No withdrawals at all. */
  isBanned: boolean;
  isHighRisk: boolean;
  /** Why withdrawals rest for a while. */
  restriction?: { restrict_reason: string; restrict_expired_on: number };
  hasTravelRule: boolean;
  /** How the next withdrawal ends. */
  nextEnd?: { end: WithdrawalEnd; reason?: string };
}

const standingsIn = oncePerWorld(() => new Map<string, Standing>());
export const standingOf = (world: World, userId: string): Standing => {
  const standings = standingsIn(world);
  const standing = standings.get(userId) ?? { isBanned: false, isHighRisk: false, hasTravelRule: false };
  standings.set(userId, standing);
  return standing;
};

export const depositAddressOf = ({ code, chain }: ChainCoin, userId: string) => ({
  address: chain.addressFor(userId),
  currency: code,
  tag: chain.hasMemo ? memoFor(userId) : '',
});

export const accountWithId = (world: World, userId: unknown): Account | undefined =>
  allAccounts(world).find((account) => account.userId === userId);

/** Some chains write their addresses in large and small letters alike. */
const isSameAddress = (a: string, b: string) =>
  a === b || (a.startsWith('0x') && a.toLowerCase() === b.toLowerCase());

/** The user of the exchange to whom an address leads. */
export const ownerOf = (world: World, entry: ChainCoin, address: string, tag: string) =>
  allAccounts(world).find(({ userId }) => {
    const own = depositAddressOf(entry, userId);
    return isSameAddress(own.address, address) && own.tag === tag;
  });
