// Simulates the endpoints for the public data of on-chain wallets.

import { day, minute } from '../../core/spans';
import type { PublicRequestContext } from '../../exchange/services/authenticatedRoute';
import { pageAfterCursor } from '../cursorPages';
import { dollars, percent } from '../market/figures';
import { tokenSummary } from '../market/ranked';
import { launchedAt } from '../market/supply';
import { type ChainToken, eth, priceOfToken, textOfNumber, tokenAt, requireToken } from '../tokens';
import { type ChainContext, chainContextOf } from '../view';
import type { Position, PositionActivity } from './activity';
import { tradeAmountsOf, tradeToWire } from './feeds';
import { watchlistFor } from './follows';
import { dailyProfits, traderToWire } from './people';
import { accountAt, ethOf } from './wallets';

/**
 * Drops the fraction, so 1,999 milliseconds become 1 second. Takes a moment as well as a duration.
 */
const secondsOf = (time: number) => Math.floor(time / 1000);

/**
 * Undefined when the token has no price at this time. Callers can then leave the value out instead
 * of reporting a worthless position.
 */
const valueOf = ({ market, time }: ChainContext, { token, held }: Position) => {
  const price = priceOfToken(market, token, time);
  return price === undefined ? undefined : held * price;
};

/** Profits of a position. Unknown if tokens were received without a price. */
const profitsOf = (view: ChainContext, position: Position) => {
  // `cost` is what the current balance has cost, `paid` the cost of all purchases.
  const { cost, paid, realized } = position;
  // For example, with `paid` 400, `cost` 200, `realized` 50 and a value of 260, the unrealized
  // profit is 60 and the ratio is (50 + 260 - 200) / 400 = 0.275. The check of `paid` also
  // prevents a division by zero.
  const value = valueOf(view, position);
  return {
    realized_profit: paid > 0 ? dollars(realized) : undefined,
    ...(value !== undefined &&
      paid > 0 && {
        unrealized_profit: dollars(value - cost),
        profit_percent: percent((realized + value - cost) / paid),
      }),
  };
};

/**
 * Fields that can't be known are left out rather than sent as zero: the value without a price, the
 * costs of a balance that cost nothing, and the time of the last activity when `last` is 0.
 */
const holdingToWire = (view: ChainContext, position: Position) => {
  const value = valueOf(view, position);
  return {
    ...tokenSummary(view, position.token),
    balance: textOfNumber(position.held),
    ...(value !== undefined && { usd_value: dollars(value) }),
    ...(position.cost > 0 && {
      cost: dollars(position.cost),
      avg_cost: textOfNumber(position.cost / position.held),
    }),
    ...profitsOf(view, position),
    buys: position.buys,
    sells: position.sells,
    ...(position.last > 0 && { last_active_timestamp: secondsOf(position.last) }),
  };
};

const activityToWire = (view: ChainContext, activity: PositionActivity) => ({
  transaction_hash: activity.hash,
  type: activity.type,
  timestamp: secondsOf(activity.time),
  token: tokenSummary(view, activity.token),
  ...tradeAmountsOf(activity),
  ...(activity.profit !== undefined && { realized_profit: dollars(activity.profit) }),
});

/** The wallet's position in a token; an empty one if it never had any. */
const positionOf = (view: ChainContext, wallet: string, token: ChainToken): Position => {
  // An empty position counts from the token's launch. Its zeros in `paid`, `cost` and `last` make
  // `holdingToWire` leave out profits, costs and the last activity.
  const time = launchedAt(view.world, token);
  const emptyPosition = { held: 0, cost: 0, paid: 0, realized: 0, buys: 0, sells: 0 };
  return accountAt(view, wallet).positions.get(token) ?? { token, ...emptyPosition, since: time, last: 0 };
};

/**
 * The wallet comes under either of two parameter names. It is put in lower case here because
 * `isFollowed` looks it up exactly as given.
 */
const walletOf = ({ query }: PublicRequestContext) =>
  String(query.wallet ?? query.wallet_address).toLowerCase();
const isFollowed = ({ world, userId }: PublicRequestContext, wallet: string) =>
  watchlistFor(world, userId).wallets.has(wallet);

const walletUser = (context: PublicRequestContext) => {
  const [view, wallet] = [chainContextOf(context), walletOf(context)];
  // All three counts below use the same 30 days. Transfers stay in the list, so the total can
  // exceed purchases plus sales.
  const trades = accountAt(view, wallet).positionActivities.filter(({ time }) => time > view.time - 30 * day);
  const count = (wanted: PositionActivity['type']) => trades.filter(({ type }) => type === wanted).length;
  return {
    ...traderToWire(view, wallet, isFollowed(context, wallet)),
    // Includes transfers.
    transaction_count: trades.length,
    buys: count('buy'),
    sells: count('sell'),
    eth_balance: textOfNumber(ethOf(view, wallet)),
    daily_profits: dailyProfits(view, wallet),
  };
};

const traderToken = (context: PublicRequestContext) => {
  const [view, wallet] = [chainContextOf(context), walletOf(context)];
  const token = requireToken(context.query.token_address);
  // The trade is optional. It is only added to the response if the wallet has an activity with
  // this id and that activity is in the requested token.
  const trade = accountAt(view, wallet).positionActivities.find(({ id }) => id === context.query.trade_id);
  return {
    maker_info: traderToWire(view, wallet, isFollowed(context, wallet)),
    holding: holdingToWire(view, positionOf(view, wallet, token)),
    ...(trade?.token === token && { trade: tradeToWire(view, trade, context.userId) }),
  };
};

/**
 * Filters before cutting the page, so that activities that don't match take up no room on it.
 */
const activitiesOf = (context: PublicRequestContext, isMatching: (activity: PositionActivity) => boolean) => {
  const view = chainContextOf(context);
  const { page, next } = pageAfterCursor(
    accountAt(view, walletOf(context)).positionActivities.filter(isMatching),
    context.query,
  );
  return { activities: page.map((activity) => activityToWire(view, activity)), next };
};

/** Data for a shareable image of a wallet's trades in a token. Unlike in other responses, timestamps are in milliseconds. */
const shareContent = (context: PublicRequestContext) => {
  const [view, wallet] = [chainContextOf(context), walletOf(context)];
  const token = requireToken(context.query.token_address);
  const position = positionOf(view, wallet, token);
  // Without transfers, the markers below can only have the sides "buy", "sell" or "both".
  const trades = accountAt(view, wallet).positionActivities.filter(
    (activity) => activity.token === token && (activity.type === 'buy' || activity.type === 'sell'),
  );
  // The list starts with the latest trade.
  const first = Math.max(trades.at(-1)?.time ?? 0, view.time - 30 * day);
  // About 80 points, at least a minute apart.
  const step = Math.max(minute, (view.time - first) / 80);
  // If the first trade was 10 days ago, a step is 3 hours, which makes about 81 points including
  // both ends. If it was 20 minutes ago, the minimum of a minute applies, which makes 21. Without
  // any trade, the points cover 30 days.
  const points = Array.from({ length: Math.floor((view.time - first) / step) + 1 }, (_, i) =>
    Math.floor(first + i * step),
  );
  // Points at which the token has no price get no candle, but they can still get a marker.
  const candles = points.flatMap((timestamp) => {
    const price = priceOfToken(view.market, token, timestamp);
    return price === undefined ? [] : [{ timestamp, close: textOfNumber(price) }];
  });
  // A marker stands for the trades from its point until one step later. With steps of 3 hours, a
  // purchase and a sale within the same step share one marker with the side "both" and a count of
  // 2.
  const markers = points.flatMap((timestamp) => {
    const tradesAtPoint = trades.filter(({ time }) => time >= timestamp && time < timestamp + step);
    const sides = new Set(tradesAtPoint.map(({ type }) => type));
    return tradesAtPoint.length > 0
      ? [{ timestamp, side: sides.size > 1 ? 'both' : tradesAtPoint[0]?.type, trades: tradesAtPoint.length }]
      : [];
  });
  return {
    candles,
    trades: markers,
    ...profitsOf(view, position),
    holding_seconds: secondsOf((position.held > 0 ? view.time : position.last) - position.since),
  };
};

/** Handlers by the last part of their path, such as "/wallet/v1/wallet_user". Guests can use them, too. */
export const walletPages = {
  wallet_user: walletUser,
  trader_token: traderToken,
  // Unlike the shared image, this list includes transfers of the token.
  trader_token_activities: (context: PublicRequestContext) => {
    const token = requireToken(context.query.token_address);
    return activitiesOf(context, (activity) => activity.token === token);
  },
  share_content: shareContent,
};

/** Positions below this value in dollars can be hidden. */
const smallValue = 1;

/** Current and former positions of a wallet. Its ETH is the money that it trades with, see `eth_balance`. */
export const holdings = (context: PublicRequestContext) => {
  const { query, params } = context;
  const view = chainContextOf(context);
  // Any other order, or none, puts the latest activity first.
  const byValue = query.orderby === 'usd_value';
  // A token without a price counts as 0 here, so `hidesmall` removes it and the order by value
  // puts it last. Sold positions stay in the list unless `holding` is "1".
  const rows = [...accountAt(view, params.wallet ?? '').positions.values()]
    .filter(({ token }) => token !== eth)
    .map((position) => ({ position, id: position.token.address, value: valueOf(view, position) ?? 0 }))
    .filter(
      ({ position: { held, last }, value }) =>
        (query.holding !== '1' || held > 0) &&
        (query.hidesmall !== 'true' || value >= smallValue) &&
        (query.tx30d !== 'true' || last > view.time - 30 * day),
    )
    .toSorted((a, b) => (byValue ? b.value - a.value : b.position.last - a.position.last));
  // Pages are cut after filtering and sorting, and only the positions on the page are converted.
  const { page, next } = pageAfterCursor(rows, query);
  return { holdings: page.map(({ position }) => holdingToWire(view, position)), next };
};

/** Activities of the requested types. */
export const walletActivity = (context: PublicRequestContext) => {
  // A parameter given once is a text, a repeated one is a list; `flat` turns both into a list.
  // Without any type, the set is empty and no activity matches.
  const types = new Set<string>([context.query['type[]'] ?? []].flat());
  const token = context.query.token && tokenAt(context.query.token);
  // Checks the parameter rather than the token found for it. An address for which no token is
  // found therefore matches nothing, instead of lifting the filter.
  return activitiesOf(
    context,
    (activity) => types.has(activity.type) && (!context.query.token || activity.token === token),
  );
};
