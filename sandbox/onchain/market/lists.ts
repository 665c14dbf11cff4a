// Simulates the rankings of on-chain tokens and traders.

import { day } from '../../core/spans';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import {
  type ChainToken,
  chainTokens,
  eth,
  liquidityOf,
  priceOfToken,
  requireToken,
  tokenOfCoin,
} from '../tokens';
import { activityValueOf } from '../traders/activity';
import { tradeAmountsOf } from '../traders/feeds';
import { watchlistFor } from '../traders/follows';
import { resultOf, traderToWire } from '../traders/people';
import { traderAt, traders } from '../traders/traders';
import { type ChainContext, chainContextOf } from '../view';
import { dollars } from './figures';
import { capOf, changeOf, type Period, periods, rankedToWire, smartBuyersOf, tokenSummary } from './ranked';
import { launchedAt } from './supply';
import { trafficOf } from './traffic';

const maxLength = 50;

const currencyTokens = new Set([eth, tokenOfCoin('USDT'), tokenOfCoin('USDC')]);
/** Traded tokens, except ETH and stablecoins. `follows` is the coin from which a token's price is derived. */
const tradedTokens = chainTokens.filter((token) => token.follows && !currencyTokens.has(token));

/**
 * Values for sorting rankings, by their names in requests. `smartmoney` counts the trades of successful traders, `call_number`
 * the well-known ones among the buyers.
 */
const rankingValues: Record<string, (view: ChainContext, token: ChainToken, duration: number) => number> = {
  swaps: (view, token, duration) => {
    const { buys, sells } = trafficOf(view, token, view.time - duration, view.time);
    return buys + sells;
  },
  price: ({ market, time }, token) => priceOfToken(market, token, time) ?? 0,
  marketcap: (view, token) => capOf(view, token) ?? 0,
  smartmoney: (view, token, duration) => {
    const { smartBuys, smartSells } = trafficOf(view, token, view.time - duration, view.time);
    return smartBuys + smartSells;
  },
  change: (view, token, duration) => changeOf(view, token, duration) ?? 0,
  poolcreation: ({ world }, token) => launchedAt(world, token),
  volume: (view, token, duration) => {
    const { buyVolume, sellVolume } = trafficOf(view, token, view.time - duration, view.time);
    return buyVolume + sellVolume;
  },
  liquidity: ({ market }, token) => liquidityOf(market, token),
  call_number: (view, token, duration) =>
    smartBuyersOf(view, token, duration).filter(({ wallet }) => traderAt(wallet)?.tag === 'kol').length,
};

/** Tokens with the highest value first. */
const rankBy = (view: ChainContext, orderby: string, period: Period, tokens = tradedTokens) => {
  const valueOf = rankingValues[orderby] ?? (() => 0);
  return tokens
    .map((token) => ({ token, figure: valueOf(view, token, periods[period]) }))
    .toSorted((a, b) => b.figure - a.figure);
};

const isPeriod = (text: string | undefined): text is Period => text !== undefined && text in periods;

/** Ranks tokens by the value that the request names in `orderby`, not only by swaps: see `rankingValues`. */
export const swapsRank = (context: RequestContext) => {
  const { query, params } = context;
  const view = chainContextOf(context);
  const period = isPeriod(params.period) ? params.period : '1h';
  // The app sends `before_time` to see only tokens that are less than a day old.
  const isNew = (token: ChainToken) => launchedAt(view.world, token) > view.time - day;
  const tokens = query.before_time ? tradedTokens.filter(isNew) : tradedTokens;
  const ranked = rankBy(view, query.orderby ?? '', period, tokens);
  const inOrder = query.direction === 'asc' ? ranked.toReversed() : ranked;
  return { rank: inOrder.slice(0, maxLength).map(({ token }) => rankedToWire(view, token, period)) };
};

/** Tokens by the number of successful traders who have bought them. */
export const smartBuysRank = (context: RequestContext) => {
  const view = chainContextOf(context);
  const period = isPeriod(context.params.period) ? context.params.period : '15m';
  const rank = tradedTokens
    .map((token) => ({ token, buyers: smartBuyersOf(view, token, periods[period]).length }))
    .filter(({ buyers }) => buyers > 0)
    .toSorted((a, b) => b.buyers - a.buyers);
  return { rank: rank.map(({ token }) => rankedToWire(view, token, period)) };
};

/** Tokens that successful traders trade most. */
export const mostTradedTokens = (view: ChainContext, count: number) =>
  rankBy(view, 'smartmoney', '24h')
    .slice(0, count)
    .map(({ token }) => token);

/** Addresses by profit in the last days, highest first. By default, of traders with a tag: those known for their success. */
const bestTraders = (view: ChainContext, days: number, candidates = traders.filter(({ tag }) => tag)) =>
  candidates
    .map(({ address }) => ({ address, profit: resultOf(view, address, days).profit }))
    .toSorted((a, b) => b.profit - a.profit)
    .map(({ address }) => address);

const tradersToWire = (
  { world, userId }: { world: ChainContext['world']; userId?: string },
  view: ChainContext,
  wallets: string[],
  days?: number,
) => {
  const { wallets: followedWallets } = watchlistFor(world, userId);
  return wallets.map((wallet) => traderToWire(view, wallet, followedWallets.has(wallet), days));
};

export const walletsRank = (context: RequestContext) => {
  const view = chainContextOf(context);
  // The period is "1d", "7d" or "30d".
  const days = Number.parseInt(context.params.period ?? '1', 10);
  return { rank: tradersToWire(context, view, bestTraders(view, days), days) };
};

/** The traders with the highest profit in the last week among those with a tag: `kol` for well-known ones, or `smart_degen`. */
export const bestOf = (
  context: { world: ChainContext['world']; userId?: string },
  view: ChainContext,
  tag: 'kol' | 'smart_degen',
  count = 10,
) =>
  tradersToWire(
    context,
    view,
    bestTraders(
      view,
      7,
      traders.filter((trader) => trader.tag === tag),
    ).slice(0, count),
    7,
  );

/** Tokens that several successful traders have bought within a day. */
const commonPurchasesOf = (view: ChainContext) =>
  tradedTokens
    .map((token) => ({ token, buyers: smartBuyersOf(view, token, day) }))
    .filter(({ buyers }) => buyers.length > 1)
    .toSorted((a, b) => b.buyers.length - a.buyers.length)
    .slice(0, 10)
    .map(({ token, buyers }) => {
      const wallets = new Set(buyers.map(({ wallet }) => wallet));
      const purchases = view.book
        .tradesOf(token)
        .filter(({ type, time, wallet }) => type === 'buy' && time > view.time - day && wallets.has(wallet));
      return {
        ...tokenSummary(view, token),
        wallet_count: buyers.length,
        buy_usd: dollars(purchases.reduce((sum, trade) => sum + activityValueOf(trade), 0)),
      };
    });

/** Tokens that successful traders have held for a week. */
const heldForWeek = (view: ChainContext) => {
  const holders = traders.filter(({ tag }) => tag);
  return tradedTokens
    .map((token) => {
      const positions = holders.flatMap(({ address }) => {
        const position = view.book.accountOf(address)?.positions.get(token);
        return position && position.held > 0 && position.since < view.time - 7 * day ? [position.held] : [];
      });
      const totalAmount = positions.reduce((sum, amount) => sum + amount, 0);
      return {
        token,
        count: positions.length,
        value: totalAmount * (priceOfToken(view.market, token, view.time) ?? 0),
      };
    })
    .filter(({ count }) => count > 0)
    .toSorted((a, b) => b.value - a.value)
    .slice(0, 10)
    .map(({ token, count, value }) => ({
      ...tokenSummary(view, token),
      wallet_count: count,
      usd_value: dollars(value),
    }));
};

const discoverCards = (context: RequestContext) => {
  const view = chainContextOf(context);
  const topTokens = (orderby: string) => rankBy(view, orderby, '24h');
  const firstTen = (ranked: { token: ChainToken; figure: number }[]) =>
    ranked.slice(0, 10).map(({ token }) => rankedToWire(view, token));
  const changes = topTokens('change');
  return {
    hot_trending: firstTen(topTokens('volume')),
    kol_trending: firstTen(topTokens('call_number').filter(({ figure }) => figure > 0)),
    smart_trending: firstTen(topTokens('smartmoney').filter(({ figure }) => figure > 0)),
    top_coin_gains: firstTen(changes.filter(({ figure }) => figure > 0)),
    top_coin_losses: firstTen(changes.filter(({ figure }) => figure < 0).toReversed()),
    smart_holding_7d: heldForWeek(view),
    most_profit_kols: bestOf(context, view, 'kol'),
  };
};

/** Followed wallets that have bought a token within a week. */
const followingRecentBuy = (context: RequestContext) => {
  const view = chainContextOf(context);
  const { wallets } = watchlistFor(context.world, context.userId);
  const purchases = view.book
    .tradesOf(requireToken(context.query.token_address))
    .filter(({ type, time, wallet }) => type === 'buy' && time > view.time - 7 * day && wallets.has(wallet));
  return {
    wallets: [...new Set(purchases.map(({ wallet }) => wallet))].flatMap((wallet) => {
      const walletPurchases = purchases.filter((trade) => trade.wallet === wallet);
      const amount = walletPurchases.reduce((sum, trade) => sum + trade.amount, 0);
      const cost = walletPurchases.reduce((sum, trade) => sum + activityValueOf(trade), 0);
      const { amount: amountText, cost_usd } = tradeAmountsOf({ amount, price: cost / amount });
      // Time of the latest purchase, in seconds.
      const timestamp = Math.floor((walletPurchases[0]?.time ?? 0) / 1000);
      // `true`: the user follows these wallets.
      return [{ ...traderToWire(view, wallet, true), amount: amountText, cost_usd, timestamp }];
    }),
  };
};

/** Handlers of GET requests, by the last part of their path. Rankings by period have their routes in chainMarketServices.ts. */
export const lists = {
  smartmoney_overview: (context: RequestContext) => ({
    gather_list: commonPurchasesOf(chainContextOf(context)),
  }),
  discover_cards: discoverCards,
  following_recent_buy: followingRecentBuy,
};
