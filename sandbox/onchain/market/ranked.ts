// Creates the records of simulated on-chain tokens.

import { hour } from '../../core/spans';
import { type ChainToken, isLiquidityLocked, liquidityOf, priceOfToken, tokenToWire } from '../tokens';
import type { PositionActivity } from '../traders/activity';
import { faceOf } from '../traders/people';
import { traderAt } from '../traders/traders';
import type { ChainContext } from '../view';
import { dollars, percent } from './figures';
import { launchedAt, supplyOf } from './supply';
import { trafficOf } from './traffic';

export const periods = { '5m': hour / 12, '15m': hour / 4, '1h': hour, '6h': 6 * hour, '24h': 24 * hour };
export type Period = keyof typeof periods;

/** Price change as a fraction; for new tokens, since their launch. */
export const changeOf = ({ world, market, time }: ChainContext, token: ChainToken, duration: number) => {
  const priceBefore = priceOfToken(market, token, Math.max(time - duration, launchedAt(world, token)));
  const price = priceOfToken(market, token, time);
  return price === undefined || !priceBefore ? undefined : price / priceBefore - 1;
};
/** Price change in percent, which the app expects in fields such as `price_24h`. Omitted if the token had no price. */
export const changeToWire = (view: ChainContext, token: ChainToken, period: Period) => {
  const change = changeOf(view, token, periods[period]);
  return change === undefined ? {} : { [`price_${period}`]: percent(change) };
};

/** The latest purchase of each successful trader within `duration`. Traders with a `tag` count as successful. */
export const smartBuyersOf = (
  { book, time }: ChainContext,
  token: ChainToken,
  duration: number,
): PositionActivity[] => {
  const buyers = new Map<string, PositionActivity>();
  // The latest trades come first.
  for (const trade of book.tradesOf(token)) {
    if (trade.time <= time - duration) break;
    if (trade.type === 'buy' && traderAt(trade.wallet)?.tag && !buyers.has(trade.wallet))
      buyers.set(trade.wallet, trade);
  }
  return [...buyers.values()];
};

/** Market capitalization. Undefined without a price. */
export const capOf = ({ market, time }: ChainContext, token: ChainToken) => {
  const price = priceOfToken(market, token, time);
  return price === undefined ? undefined : price * supplyOf(market, token);
};

/** Popularity from 0 to 3, by the number of successful traders who have bought a token within a day. */
const hotLevelOf = (buyers: number) => [6, 4, 2].filter((minBuyers) => buyers >= minBuyers).length;

/** Record of a token with price change and popularity. */
export const tokenSummary = (view: ChainContext, token: ChainToken) => {
  const level = hotLevelOf(smartBuyersOf(view, token, periods['24h']).length);
  return {
    ...tokenToWire(view, token),
    ...changeToWire(view, token, '24h'),
    ...(level > 0 && { hot_level: level }),
  };
};

/** Record of a token in rankings. `period` applies to the number and volume of swaps, and each other field has its own. */
export const rankedToWire = (view: ChainContext, token: ChainToken, period: Period = '24h') => {
  const trafficWithin = (duration: number) => trafficOf(view, token, view.time - duration, view.time);
  const [traffic, lastHour, lastDay] = [
    trafficWithin(periods[period]),
    trafficWithin(hour),
    trafficWithin(24 * hour),
  ];
  const cap = capOf(view, token);
  return {
    ...tokenSummary(view, token),
    ...changeToWire(view, token, '1h'),
    swaps: traffic.buys + traffic.sells,
    volume: dollars(traffic.buyVolume + traffic.sellVolume),
    liquidity: dollars(liquidityOf(view.market, token)),
    is_liquidity_locked: isLiquidityLocked(token),
    ...(cap !== undefined && { market_cap: dollars(cap) }),
    smart_buy_1h: lastHour.smartBuys,
    smart_sell_1h: lastHour.smartSells,
    smart_buy_24h: lastDay.smartBuys,
    smart_sell_24h: lastDay.smartSells,
    recent_buyers: smartBuyersOf(view, token, 24 * hour)
      .slice(0, 5)
      .map(({ wallet }) => ({ wallet_address: wallet, ...faceOf(view, wallet) })),
  };
};
