// Simulates the feeds with trades of on-chain wallets.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { pageAfterCursor } from '../cursorPages';
import { tokenSummary } from '../market/ranked';
import { textOfNumber, tokenAt } from '../tokens';
import { type ChainContext, chainContextOf } from '../view';
import { activityValueOf, type PositionActivity } from './activity';
import { likesOf, watchlistFor } from './follows';
import { personToWire } from './people';
import { traderAt } from './traders';

/** Amount of a trade or transfer, with its price and value in dollars if they are known. */
export const tradeAmountsOf = ({ amount, price }: Pick<PositionActivity, 'amount' | 'price'>) => ({
  amount: textOfNumber(amount),
  ...(price !== undefined && {
    price: textOfNumber(price),
    cost_usd: textOfNumber(Number(activityValueOf({ amount, price }).toPrecision(8))),
  }),
});

/** Simulated likes of other users: 0 to 21, mostly few. */
const earlierLikes = ({ hash }: PositionActivity) =>
  Math.floor(Number.parseInt(hash.slice(2, 6), 16) ** 2 / 2e8);

/**
 * Without a `userId`, `watchlistFor` returns an empty watchlist, so `user_like` is false. A like
 * by a user of this world raises `like_count` by one, on top of the fixed number derived from the
 * hash. Times are cut to whole seconds: 1999 ms becomes 1.
 */
export const tradeToWire = (view: ChainContext, trade: PositionActivity, userId?: string) => ({
  trade_id: trade.id,
  transaction_hash: trade.hash,
  maker: trade.wallet,
  side: trade.type,
  status: trade.status,
  timestamp: Math.floor(trade.time / 1000),
  token: tokenSummary(view, trade.token),
  ...tradeAmountsOf(trade),
  maker_info: personToWire(view, trade.wallet),
  user_like: watchlistFor(view.world, userId).likes.has(trade.id),
  like_count: earlierLikes(trade) + likesOf(view.world, trade.id),
});

/**
 * All filters must hold at once. The book is sorted with the latest trade first, and filtering
 * keeps that order.
 */
const listTrades = (context: RequestContext, isMatching: (trade: PositionActivity) => boolean) => {
  const { query, userId } = context;
  const view = chainContextOf(context);
  // An unknown address gives undefined, which equals no trade's token. The filter therefore tests
  // `query.token_address` itself, or such a request would list the trades of all tokens.
  const token = query.token_address && tokenAt(query.token_address);
  const trades = view.book.trades.filter(
    (trade) =>
      isMatching(trade) &&
      (!query.token_address || trade.token === token) &&
      (!query.side || trade.type === query.side) &&
      // `cost` is the minimum value in dollars.
      activityValueOf(trade) >= Number(query.cost ?? 0),
  );
  const { page, next } = pageAfterCursor(trades, query);
  // Converts only the trades of this page, as `tradeToWire` calculates the trader's results anew
  // for each one.
  return { trades: page.map((trade) => tradeToWire(view, trade, userId)), next };
};

/** Handlers by the last part of their path. */
export const feeds = {
  /** Trades of all tagged traders, or of those with the requested tags. */
  smartmoney_trades: (context: RequestContext) => {
    // Accepts a missing tag, a single one or a list: undefined becomes [], 'a' becomes ['a'], and
    // ['a', 'b'] stays as it is.
    const tags = [context.query.tag ?? []].flat();
    return listTrades(context, ({ wallet }) => {
      const tag = traderAt(wallet)?.tag;
      return tag !== undefined && (tags.length === 0 || tags.includes(tag));
    });
  },
  following_trades: (context: RequestContext) => {
    // Guests have an empty set here, so their list is empty.
    const { wallets } = watchlistFor(context.world, context.userId);
    return listTrades(context, ({ wallet }) => wallets.has(wallet));
  },
};

export const like = (context: RequestContext) => {
  const { world, userId, body } = context;
  const id = String(body.trade_id);
  // Ids that aren't in the current book are rejected before the watchlist is touched.
  if (!chainContextOf(context).book.trades.some((trade) => trade.id === id))
    throw new RejectedRequestError(40012400, 'no such trade');
  const { likes } = watchlistFor(world, userId);
  // Sets a state instead of toggling it, so a repeated request changes nothing. Values other than
  // the boolean true remove the like.
  if (body.user_like === true) likes.add(id);
  else likes.delete(id);
  return {};
};
