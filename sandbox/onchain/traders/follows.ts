import { RejectedRequestError } from '../../account/RejectedRequestError';
import { demoUserId } from '../../core/demoAccount';
import type { World } from '../../core/service';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { oncePerWorld } from '../../user/oncePerWorld';
import { rankedToWire } from '../market/ranked';
import { eth, tokenAt, requireToken } from '../tokens';
import { chainContextOf } from '../view';
import { traderToWire } from './people';
import { traders } from './traders';
import { favourites } from './ventures';

/** Followed wallets and tokens, remarks and likes of a user. Addresses are in lower case. */
interface Watched {
  wallets: Set<string>;
  tokens: Set<string>;
  names: Map<string, string>;
  likes: Set<string>;
}

/** Maximum number of followed wallets. */
const maxWallets = 20;

const definedSet = (...addresses: (string | undefined)[]) =>
  new Set(addresses.filter((address) => address !== undefined));

const watchedIn = oncePerWorld(() => {
  const [first, , third, , , sixth] = traders.map(({ address }) => address);
  const demo: Watched = {
    wallets: definedSet(first, third, sixth),
    tokens: definedSet(eth.address, favourites[0]?.address, favourites[3]?.address),
    names: new Map(sixth ? [[sixth, 'The patient one']] : []),
    likes: new Set(),
  };
  return new Map([[demoUserId, demo]]);
});

export const watchedBy = (world: World, userId: string | undefined): Watched => {
  const known = userId === undefined ? undefined : watchedIn(world).get(userId);
  if (known) return known;
  const created = {
    wallets: new Set<string>(),
    tokens: new Set<string>(),
    names: new Map(),
    likes: new Set<string>(),
  };
  if (userId !== undefined) watchedIn(world).set(userId, created);
  return created;
};
export const likesOf = (world: World, id: string): number =>
  [...watchedIn(world).values()].filter(({ likes }) => likes.has(id)).length;

const addressOf = (address: unknown) => {
  if (!/^0x[\da-f]{40}$/i.test(String(address)))
    throw new RejectedRequestError(40010200, 'this is no address');
  return String(address).toLowerCase();
};

const follow = ({ world, userId }: RequestContext, addresses: unknown[]) => {
  const { wallets } = watchedBy(world, userId);
  const all = new Set([...wallets, ...addresses.map(addressOf)]);
  // Adds all wallets or none.
  if (all.size > maxWallets)
    throw new RejectedRequestError(40011400, `nobody follows more than ${maxWallets} wallets`);
  for (const address of all) wallets.add(address);
  return {};
};

/** The latest first. */
const followedWallets = (context: RequestContext) => {
  const view = chainContextOf(context);
  const wallets = [...watchedBy(context.world, context.userId).wallets].toReversed();
  return { wallets: wallets.map((address) => ({ address, ...traderToWire(view, address, true) })) };
};

/** Recommends tokens if the user doesn't follow any. */
const followedTokens = (context: RequestContext) => {
  const view = chainContextOf(context);
  const own = [...watchedBy(context.world, context.userId).tokens]
    .toReversed()
    .flatMap((one) => tokenAt(one) ?? []);
  const shown = own.length > 0 ? own : favourites.slice(0, 6);
  return {
    is_recommended: own.length === 0,
    followings: shown.map((token) => ({ address: token.address, ...rankedToWire(view, token) })),
  };
};

export const followReads = {
  follow_wallets: followedWallets,
  follow_tokens: followedTokens,
  remark_wallets: ({ world, userId }: RequestContext) => ({
    remark_wallets: [...watchedBy(world, userId).names].map(([wallet_address, remark]) => ({
      wallet_address,
      remark,
    })),
  }),
};

export const followChanges = {
  follow_wallet: (context: RequestContext) => follow(context, [context.body.wallet_address]),
  follow_wallet_batch: (context: RequestContext) => {
    const { wallet_addresses } = context.body;
    return follow(context, Array.isArray(wallet_addresses) ? wallet_addresses : []);
  },
  unfollow_wallet: ({ world, userId, body }: RequestContext) => {
    watchedBy(world, userId).wallets.delete(addressOf(body.wallet_address));
    return {};
  },
  follow_token: ({ world, userId, body }: RequestContext) => {
    watchedBy(world, userId).tokens.add(requireToken(body.token_address).address);
    return {};
  },
  unfollow_token: ({ world, userId, body }: RequestContext) => {
    watchedBy(world, userId).tokens.delete(addressOf(body.token_address));
    return {};
  },
  remark_wallets: ({ world, userId, body }: RequestContext) => {
    const { names } = watchedBy(world, userId);
    const [address, name] = [addressOf(body.wallet_address), String(body.remark).trim()];
    if (name) names.set(address, name);
    else names.delete(address);
    return {};
  },
};
