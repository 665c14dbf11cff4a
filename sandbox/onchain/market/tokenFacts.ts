// Simulates the detailed data of on-chain tokens.

import { day, hour } from '../../core/spans';
import type { PublicRequestContext } from '../../exchange/services/authenticatedRoute';
import {
  type ChainToken,
  eth,
  isLiquidityLocked,
  liquidityOf,
  oddTokens,
  priceOfToken,
  requireToken,
  textOfNumber,
  tokenAt,
  tokenOfCoin,
} from '../tokens';
import { personToWire } from '../traders/people';
import { traders } from '../traders/traders';
import { type ChainContext, chainContextOf } from '../view';
import { candlesOf } from './candles';
import { dollars, percent } from './figures';
import { capOf, changeToWire, tokenSummary } from './ranked';
import { launchedAt, longTermHoldersOf, supplyOf } from './supply';
import { trafficOf } from './traffic';

/**
 * The keys become suffixes of response fields in `statisticsOf`, such as `swaps_5m`, so renaming
 * one renames fields that clients read.
 */
const spans = { '5m': hour / 12, '1h': hour, '6h': 6 * hour, '24h': day };

// Fraudulent tokens and other special cases: `priceless` isn't traded, `speck` has too little liquidity, and the contract of
// `unreadable` isn't public.
const { honeypot, taxed, falseEth, speck, unreadable, priceless, longNamed } = oddTokens;

/**
 * Joins two kinds of owners in one list: long-term holders, whose balance is a share of the
 * supply, and traders, whose positions come from the book. Whether `cost` is set tells them apart.
 */
interface Holder {
  wallet: string;
  /**
   * Balance in tokens, not dollars. `holders` multiplies it by the price.
   */
  held: number;
  /** Purchase cost of the current balance, and realized profit, in dollars. Undefined for long-term holders. */
  cost?: number;
  realized?: number;
}

/** Holders with the largest balance first. */
const holdersOf = (view: ChainContext, token: ChainToken): Holder[] => {
  const supply = supplyOf(view.market, token);
  // ETH gets no pool or creator. The index behind `longTermHolderAt` leaves ETH out as well, so
  // both places must agree, or the list would show addresses that can't be looked up.
  const longTermHolders = token === eth ? [] : longTermHoldersOf(token);
  return [
    ...longTermHolders.map(({ address, share }) => ({ wallet: address, held: Math.floor(supply * share) })),
    ...traders.flatMap(({ address }) => {
      const position = view.book.accountOf(address)?.positions.get(token);
      // Dropping positions that were sold completely also protects `holders`, which divides `cost`
      // by `held`. The spread brings in `cost` and `realized`.
      return position && position.held > 0 ? [{ wallet: address, ...position }] : [];
    }),
  ].toSorted((a, b) => b.held - a.held);
};

/** Total number of holders, including a simulated number of small ones that are not listed. */
const holderCountOf = (view: ChainContext, token: ChainToken) => {
  // In days, with fractions: a token launched 3 hours ago has an age of 0.125.
  const age = (view.time - launchedAt(view.world, token)) / day;
  // The unlisted part grows with the square root of liquidity times age, and age stops counting
  // after 900 days. With $1,000,000 of liquidity and 100 days, it is √100,000,000 / 9, rounded
  // down to 1111.
  return (
    holdersOf(view, token).length +
    Math.floor(Math.sqrt(liquidityOf(view.market, token) * Math.min(age, 900)) / 9)
  );
};

/**
 * Flattens the statistics of all spans into one record. Every span ends now, so the trades of the
 * last hour also count in the figures for 6 and 24 hours.
 */
const statisticsOf = (view: ChainContext, token: ChainToken) =>
  Object.fromEntries(
    Object.entries(spans).flatMap(([period, span]) => {
      const { buys, sells, buyVolume, sellVolume } = trafficOf(view, token, view.time - span, view.time);
      return Object.entries({
        swaps: buys + sells,
        buys,
        sells,
        volume: dollars(buyVolume + sellVolume),
        buy_volume: dollars(buyVolume),
        sell_volume: dollars(sellVolume),
      }).map(([name, value]) => [`${name}_${period}`, value]);
    }),
  );

/** Links of a token. One is malicious, as a token's creator can enter any text. */
const linksOf = (token: ChainToken) => {
  const name = token.symbol.toLowerCase();
  if (token === honeypot) return { telegram: 'javascript:alert(1)', website: 'http://honey.test' };
  return token === longNamed || token === priceless
    ? undefined
    : { twitter_username: name, telegram: `https://t.me/${name}`, website: `https://${name}.test` };
};

/**
 * `tokenSummary` already contributes the change over 24 hours, so only the shorter periods are
 * added here. An undefined `cap` means that the token has no price, and then the whole block of
 * market data is left out instead of showing zeros.
 */
const tokenInfo = (context: PublicRequestContext) => {
  const [view, token] = [chainContextOf(context), requireToken(context.query.token_address)];
  const { market } = view;
  const [cap, links] = [capOf(view, token), linksOf(token)];
  const { smartBuys, smartSells } = trafficOf(view, token, view.time - day, view.time);
  return {
    ...tokenSummary(view, token),
    ...changeToWire(view, token, '5m'),
    ...changeToWire(view, token, '1h'),
    ...changeToWire(view, token, '6h'),
    // Tokens that are not traded have no market data.
    ...(cap !== undefined && {
      ...statisticsOf(view, token),
      liquidity: dollars(liquidityOf(market, token)),
      is_liquidity_locked: isLiquidityLocked(token),
      // Fully diluted valuation: it includes coins that are not in circulation yet.
      fdv: dollars(cap * 1.2),
      market_cap: dollars(cap),
      holder_count: holderCountOf(view, token),
      smart_buy_24h: smartBuys,
      smart_sell_24h: smartSells,
    }),
    ...(links && { social_links: links }),
    ...(token !== priceless && { link: { gmgn: `https://tracker.test/eth/token/${token.address}` } }),
  };
};

const holders = (context: PublicRequestContext) => {
  const [view, token] = [chainContextOf(context), requireToken(context.query.token_address)];
  const supply = supplyOf(view.market, token);
  const price = priceOfToken(view.market, token, view.time);
  // Shares keep four significant digits, so small holders don't shrink to 0: 0.0123456 becomes
  // 0.01235. Profit adds realized gains to the gain on the current balance: with 50 realized and
  // 10 tokens at $3 that cost $20, it is 50 + 30 - 20 = 60.
  return holdersOf(view, token).map(({ wallet, held, cost, realized = 0 }) => ({
    wallet_address: wallet,
    ...personToWire(view, wallet),
    share_percent: textOfNumber(Number(((held / supply) * 100).toPrecision(4))),
    balance: textOfNumber(held),
    ...(price !== undefined && { usd_value: dollars(held * price) }),
    ...(cost !== undefined && { avg_cost: textOfNumber(cost / held) }),
    ...(price !== undefined && cost !== undefined && { profit_usd: dollars(realized + held * price - cost) }),
  }));
};

/** Numbers of tokens that the creator has launched, of those that became worthless, and of deployed contracts. */
const createHistory = (launched: number, rugged: number, deploys: number) => [
  { key: 'launched', value: launched },
  { key: 'rugged', value: rugged },
  { key: 'deploys', value: deploys },
];

/** Security check of a token. Missing fields are unknown. */
const security = (context: PublicRequestContext) => {
  const [view, token] = [chainContextOf(context), requireToken(context.query.token_address)];
  if (token === priceless) return {};
  // The pool and the creator count among the ten largest. For a trap, the creator's share of 0.61
  // alone adds about 61 percent.
  const shares = holdersOf(view, token)
    .slice(0, 10)
    .map(({ held }) => held / supplyOf(view.market, token));
  const isHoneypot = token.isHoneypot === true;
  // Must match the condition in `longTermHoldersOf`, which gives the creators of the same tokens
  // their large share. `falseEth` is a trap whatever its honeypot flag says, while the sell tax of
  // 100 and the blacklisting depend on that flag alone.
  const isTrap = isHoneypot || token === falseEth;
  // Facts that can be known without reading the contract, so they are also reported for
  // `unreadable`.
  const knownFields = {
    is_liquidity_sufficient: liquidityOf(view.market, token) > 20_000 && token !== speck,
    top_10_percent: percent(shares.reduce((sum, share) => sum + share, 0)),
  };
  if (token === unreadable) return { is_open_source: false, ...knownFields };
  return {
    ...knownFields,
    is_honeypot: isHoneypot,
    is_open_source: true,
    buy_tax_percent: String(token.tax?.buy ?? 0),
    sell_tax_percent: String(isHoneypot ? 100 : (token.tax?.sell ?? 0)),
    is_renounced: !isTrap && token !== taxed,
    is_mintable: isTrap,
    is_blacklisting: isHoneypot,
    creator_history: isTrap ? createHistory(31, 14, 52) : createHistory(1, 0, 3),
  };
};

/** Duration and number of intervals. */
const sparklinePeriods = { '1D': [day, 48], '7D': [7 * day, 56], '30D': [30 * day, 60] } as const;

/** Prices for a sparkline. */
const statistic = (context: PublicRequestContext) => {
  const [view, token] = [chainContextOf(context), requireToken(context.query.token_address)];
  // The period must be one of the keys above, as there is no default.
  const [span, count] = sparklinePeriods[context.query.period as keyof typeof sparklinePeriods];
  const launch = launchedAt(view.world, token);
  // One more point than intervals, so that both ends are included: "1D" gives 49 points, 30
  // minutes apart, from exactly a day ago until now. A token launched exactly 3 hours ago keeps
  // the last 7.
  return Array.from({ length: count + 1 }, (_, i) => view.time - Math.round((span * (count - i)) / count))
    .filter((time) => time >= launch)
    .flatMap((time) => {
      const price = priceOfToken(view.market, token, time);
      return price === undefined ? [] : [{ time: String(time), price: textOfNumber(price) }];
    });
};

/**
 * Paging is left to `candlesOf`, which reads `end_time` and `limit` from the same query. An
 * interval that it doesn't know gives an empty list, not an error.
 */
const kline = (context: PublicRequestContext) => {
  const [view, token] = [chainContextOf(context), requireToken(context.query.token_address)];
  const { interval = '' } = context.query;
  return {
    exchange: 'chain',
    base: token.symbol,
    quote: 'USD',
    interval,
    ...candlesOf(view, token, context.query),
  };
};

/**
 * Built once on loading, in the order of the response. The filter drops coins for which the chain
 * has no token.
 */
const recommendedTokens = [eth, tokenOfCoin('USDC'), tokenOfCoin('USDT'), tokenOfCoin('LINK')].filter(
  (token) => token !== undefined,
);

/** Public data of tokens, by the last part of the route. */
export const tokenFacts: Record<string, (context: PublicRequestContext) => unknown> = {
  token_info: tokenInfo,
  token_prices: (context) => {
    const view = chainContextOf(context);
    return {
      tokens: String(context.query.tokens)
        .split(',')
        .map((address) => {
          // Unknown addresses become `null` instead of being skipped, so each result stays at the
          // position of its address in the request.
          const token = tokenAt(address);
          return token ? tokenSummary(view, token) : null;
        }),
    };
  },
  token_security: security,
  token_holders: holders,
  kline,
  token_statistic: statistic,
  recommend_tokens: (context) => {
    const view = chainContextOf(context);
    return { tokens: recommendedTokens.map((token) => tokenSummary(view, token)) };
  },
};
