// Simulates how users follow on-chain wallets and tokens.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { demoUserId } from '../../core/demoAccount';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { rankedToWire } from '../market/ranked';
import { eth, tokenAt, requireToken } from '../tokens';
import { chainContextOf } from '../view';
import { traderToWire } from './people';
import { traders } from './traders';
import { favourites } from './ventures';

/** What a user follows or has marked. Addresses are in lower case. */
interface Watchlist {
  /**
   * The order of insertion matters, because `followedWallets` reverses it to show the latest
   * first.
   */
  wallets: Set<string>;
  tokens: Set<string>;
  /** The user's remarks by wallet address. */
  remarks: Map<string, string>;
  /** Ids of trades. */
  likes: Set<string>;
}

/** Maximum number of followed wallets. */
const maxWallets = 20;

/**
 * `traders` and `favourites` may have fewer entries than the positions used below. Without the
 * filter, undefined would end up among the addresses.
 */
const definedSet = (...addresses: (string | undefined)[]) =>
  new Set(addresses.filter((address) => address !== undefined));

/**
 * Maps user ids to watchlists. Only the demo user has an entry from the start; `watchlistFor` adds
 * the others when they are first needed.
 */
const watchlistsIn = oncePerWorld(() => {
  const [first, , third, , , sixth] = traders.map(({ address }) => address);
  const demo: Watchlist = {
    wallets: definedSet(first, third, sixth),
    tokens: definedSet(eth.address, favourites[0]?.address, favourites[3]?.address),
    remarks: new Map(sixth ? [[sixth, 'The patient one']] : []),
    likes: new Set(),
  };
  return new Map([[demoUserId, demo]]);
});

/** The user's watchlist. Guests get an empty one, which isn't stored. */
export const watchlistFor = (world: World, userId: string | undefined): Watchlist => {
  const watchlist = userId === undefined ? undefined : watchlistsIn(world).get(userId);
  if (watchlist) return watchlist;
  const newWatchlist = {
    wallets: new Set<string>(),
    tokens: new Set<string>(),
    remarks: new Map(),
    likes: new Set<string>(),
  };
  // Stored even if the caller only reads. Callers change the returned sets in place and never
  // write them back, so the map must hold this same object.
  if (userId !== undefined) watchlistsIn(world).set(userId, newWatchlist);
  return newWatchlist;
};

/** Number of users who like a trade. */
export const likesOf = (world: World, tradeId: string): number =>
  [...watchlistsIn(world).values()].filter(({ likes }) => likes.has(tradeId)).length;

/**
 * Checks the form only, not whether the wallet or token exists. Lower case makes two spellings of
 * an address one entry, and lets `unfollow_wallet` find what `follow_wallet` has stored. A missing
 * value becomes the text 'undefined' and is rejected.
 */
const addressOf = (address: unknown) => {
  if (!/^0x[\da-f]{40}$/i.test(String(address)))
    throw new RejectedRequestError(40010200, 'this is no address');
  return String(address).toLowerCase();
};

/**
 * Collects the old and new addresses in a separate set first, so a malformed address or too many
 * wallets leave the stored set as it was. Duplicates don't count: with 19 wallets followed, one
 * new address and one already followed make 20 and pass, while two new ones make 21 and are
 * rejected.
 */
const follow = ({ world, userId }: RequestContext, addresses: unknown[]) => {
  const { wallets } = watchlistFor(world, userId);
  const allWallets = new Set([...wallets, ...addresses.map(addressOf)]);
  // Adds all wallets or none.
  if (allWallets.size > maxWallets)
    throw new RejectedRequestError(40011400, `nobody follows more than ${maxWallets} wallets`);
  // Adding a wallet again keeps its place in the set, so following it twice doesn't move it to the
  // top of the list.
  for (const address of allWallets) wallets.add(address);
  return {};
};

/** The latest first. */
const followedWallets = (context: RequestContext) => {
  const view = chainContextOf(context);
  const wallets = [...watchlistFor(context.world, context.userId).wallets].toReversed();
  // `true`: the user follows these wallets.
  return { wallets: wallets.map((address) => ({ address, ...traderToWire(view, address, true) })) };
};

/** Recommends `favourites`, the tokens that traders usually buy, if the user doesn't follow any. */
const followedTokens = (context: RequestContext) => {
  const view = chainContextOf(context);
  // Copies the set before reversing it, and drops addresses for which the chain has no token.
  const ownTokens = [...watchlistFor(context.world, context.userId).tokens]
    .toReversed()
    .flatMap((address) => tokenAt(address) ?? []);
  const displayedTokens = ownTokens.length > 0 ? ownTokens : favourites.slice(0, 6);
  return {
    is_recommended: ownTokens.length === 0,
    followings: displayedTokens.map((token) => ({ address: token.address, ...rankedToWire(view, token) })),
  };
};

/** Handlers by path: `GET /wallet/v1/follow_wallets`. */
export const followReads = {
  follow_wallets: followedWallets,
  follow_tokens: followedTokens,
  remark_wallets: ({ world, userId }: RequestContext) => ({
    remark_wallets: [...watchlistFor(world, userId).remarks].map(([wallet_address, remark]) => ({
      wallet_address,
      remark,
    })),
  }),
};

/** Handlers by path: `POST /wallet/v1/follow_wallet`. */
export const followChanges = {
  follow_wallet: (context: RequestContext) => follow(context, [context.body.wallet_address]),
  // Anything but an array counts as an empty list: the request succeeds and changes nothing.
  follow_wallet_batch: (context: RequestContext) => {
    const { wallet_addresses } = context.body;
    return follow(context, Array.isArray(wallet_addresses) ? wallet_addresses : []);
  },
  // Succeeds too if the wallet wasn't followed; only a malformed address is rejected.
  unfollow_wallet: ({ world, userId, body }: RequestContext) => {
    watchlistFor(world, userId).wallets.delete(addressOf(body.wallet_address));
    return {};
  },
  // Unlike a wallet, a token must exist on the chain. Its own `address` is stored, which is
  // already in lower case. The limit for wallets doesn't apply to tokens.
  follow_token: ({ world, userId, body }: RequestContext) => {
    watchlistFor(world, userId).tokens.add(requireToken(body.token_address).address);
    return {};
  },
  unfollow_token: ({ world, userId, body }: RequestContext) => {
    watchlistFor(world, userId).tokens.delete(addressOf(body.token_address));
    return {};
  },
  // Remarks are independent of following: a wallet needn't be followed to get one, and
  // `unfollow_wallet` leaves it in place.
  remark_wallets: ({ world, userId, body }: RequestContext) => {
    const { remarks } = watchlistFor(world, userId);
    const [address, name] = [addressOf(body.wallet_address), String(body.remark).trim()];
    // A remark of nothing but spaces is empty after trimming and deletes the existing one.
    if (name) remarks.set(address, name);
    else remarks.delete(address);
    return {};
  },
};
