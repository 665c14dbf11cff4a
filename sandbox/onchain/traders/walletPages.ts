import { day, minute } from '../../core/spans';
import type { Question } from '../../exchange/services/authenticatedRoute';
import { pageAsked } from '../asked';
import { dollars, percent } from '../market/figures';
import { markedToken } from '../market/ranked';
import { launchedAt } from '../market/supply';
import { type ChainToken, eth, priceOfToken, textOfNumber, tokenAt, requireToken } from '../tokens';
import { type View, viewOf } from '../view';
import type { Position, Told } from './activity';
import { sumsOf, tradeToWire } from './feeds';
import { watchedBy } from './follows';
import { dailyProfits, traderToWire } from './people';
import { accountAt, ethOf } from './wallets';

const secondsOf = (time: number) => Math.floor(time / 1000);

const valueOf = ({ market, time }: View, { token, held }: Position) => {
  const price = priceOfToken(market, token, time);
  return price === undefined ? undefined : held * price;
};

/** What came in without a price leaves its cost unknown, and with it all profit. */
const profitsOf = (view: View, position: Position) => {
  const { cost, paid, realized } = position;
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

const holdingToWire = (view: View, position: Position) => {
  const value = valueOf(view, position);
  return {
    ...markedToken(view, position.token),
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

const activityToWire = (view: View, told: Told) => ({
  transaction_hash: told.hash,
  type: told.type,
  timestamp: secondsOf(told.time),
  token: markedToken(view, told.token),
  ...sumsOf(told),
  ...(told.profit !== undefined && { realized_profit: dollars(told.profit) }),
});

/** What a wallet has of a token; nothing where it never had any. */
const positionOf = (view: View, wallet: string, token: ChainToken): Position => {
  const time = launchedAt(view.world, token);
  const none = { held: 0, cost: 0, paid: 0, realized: 0, buys: 0, sells: 0 };
  return accountAt(view, wallet).positions.get(token) ?? { token, ...none, since: time, last: 0 };
};

const walletOf = ({ query }: Question) => String(query.wallet ?? query.wallet_address).toLowerCase();
const isFollowed = ({ world, userId }: Question, wallet: string) =>
  watchedBy(world, userId).wallets.has(wallet);

const walletUser = (asked: Question) => {
  const [view, wallet] = [viewOf(asked), walletOf(asked)];
  const trades = accountAt(view, wallet).told.filter(({ time }) => time > view.time - 30 * day);
  const count = (wanted: Told['type']) => trades.filter(({ type }) => type === wanted).length;
  return {
    ...traderToWire(view, wallet, isFollowed(asked, wallet)),
    transaction_count: trades.length,
    buys: count('buy'),
    sells: count('sell'),
    eth_balance: textOfNumber(ethOf(view, wallet)),
    daily_profits: dailyProfits(view, wallet),
  };
};

const traderToken = (asked: Question) => {
  const [view, wallet] = [viewOf(asked), walletOf(asked)];
  const token = requireToken(asked.query.token_address);
  const trade = accountAt(view, wallet).told.find(({ id }) => id === asked.query.trade_id);
  return {
    maker_info: traderToWire(view, wallet, isFollowed(asked, wallet)),
    holding: holdingToWire(view, positionOf(view, wallet, token)),
    ...(trade?.token === token && { trade: tradeToWire(view, trade, asked.userId) }),
  };
};

const activitiesOf = (asked: Question, isMeant: (told: Told) => boolean) => {
  const view = viewOf(asked);
  const { page, next } = pageAsked(accountAt(view, walletOf(asked)).told.filter(isMeant), asked.query);
  return { activities: page.map((told) => activityToWire(view, told)), next };
};

/** What a picture shows of a wallet's work with a token. */
const shareContent = (asked: Question) => {
  const [view, wallet] = [viewOf(asked), walletOf(asked)];
  const token = requireToken(asked.query.token_address);
  const position = positionOf(view, wallet, token);
  const trades = accountAt(view, wallet).told.filter(
    (told) => told.token === token && (told.type === 'buy' || told.type === 'sell'),
  );
  const first = Math.max(trades.at(-1)?.time ?? 0, view.time - 30 * day);
  const step = Math.max(minute, (view.time - first) / 80);
  const points = Array.from({ length: Math.floor((view.time - first) / step) + 1 }, (_, i) =>
    Math.floor(first + i * step),
  );
  const candles = points.flatMap((timestamp) => {
    const price = priceOfToken(view.market, token, timestamp);
    return price === undefined ? [] : [{ timestamp, close: textOfNumber(price) }];
  });
  const markers = points.flatMap((timestamp) => {
    const here = trades.filter(({ time }) => time >= timestamp && time < timestamp + step);
    const sides = new Set(here.map(({ type }) => type));
    return here.length > 0
      ? [{ timestamp, side: sides.size > 1 ? 'both' : here[0]?.type, trades: here.length }]
      : [];
  });
  return {
    candles,
    trades: markers,
    ...profitsOf(view, position),
    holding_seconds: secondsOf((position.held > 0 ? view.time : position.last) - position.since),
  };
};

/** What guests read as well. */
export const walletPages = {
  wallet_user: walletUser,
  trader_token: traderToken,
  trader_token_activities: (asked: Question) => {
    const token = requireToken(asked.query.token_address);
    return activitiesOf(asked, (told) => told.token === token);
  },
  share_content: shareContent,
};

/** Nobody bothers about less, in dollars. */
const smallValue = 1;

/** What a wallet holds, or has traded lately. */
export const holdings = (asked: Question) => {
  const { query, params } = asked;
  const view = viewOf(asked);
  const byValue = query.orderby === 'usd_value';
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
  const { page, next } = pageAsked(rows, query);
  return { holdings: page.map(({ position }) => holdingToWire(view, position)), next };
};

/** Only of the kinds that were asked for. */
export const walletActivity = (asked: Question) => {
  const types = new Set<string>([asked.query['type[]'] ?? []].flat());
  const token = asked.query.token && tokenAt(asked.query.token);
  return activitiesOf(asked, (told) => types.has(told.type) && (!asked.query.token || told.token === token));
};
