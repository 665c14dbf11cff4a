// Simulates the trades of on-chain traders.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { Market } from '../../market/market';
import { hashOf } from '../chain/transactions';
import { type ChainToken, eth, priceOfToken } from '../tokens';
import { type Account, type Activity, calculateAccount, type PositionActivity } from './activity';
import { type Trader, traders } from './traders';
import { createVentures, minHistoryDuration, type Venture } from './ventures';

/** Rounds an amount to about five digits. */
const roundAmount = (amount: number, { decimals = 18 }: ChainToken) => {
  const places = Math.min(decimals, Math.max(0, 4 - Math.floor(Math.log10(amount))));
  return Math.max(Number(amount.toFixed(places)), 10 ** -places);
};

/**
 * Trades up to now of a venture, in which a trader buys a token in steps and later sells all of it. `share` of a step: part of
 * the stake to buy for, or of the balance to sell.
 */
const tradesUntil = (now: number, market: Market, wallet: string, { id, token, stake, steps }: Venture) => {
  const activities: Activity[] = [];
  let balance = 0;
  for (const [i, { time, side, share }] of steps.entries()) {
    const price = priceOfToken(market, token, time);
    if (time > now || !price) break;
    const isLastSale = side === 'sell' && i === steps.length - 1;
    const plannedAmount = side === 'buy' ? (stake * share) / price : balance * share;
    // The last sale leaves no rest, so its amount isn't rounded.
    const amount = isLastSale ? balance : roundAmount(plannedAmount, token);
    // An earlier sale is left out if rounding has raised it to the whole balance.
    if (side === 'sell' && !isLastSale && amount >= balance) continue;
    balance += side === 'buy' ? amount : -amount;
    const key = `${id}-${i}`;
    activities.push({ id: key, hash: hashOf(key), wallet, type: side, token, amount, price, time });
  }
  return activities;
};

/** Regular transfers of ETH from and to a trader's wallet. */
const transfersOf = (now: number, market: Market, { address: wallet, stake }: Trader, index: number) =>
  Array.from({ length: 6 }, (_, i) => Math.floor(now / (6 * day)) - i).flatMap((count) =>
    (['transferIn', 'transferOut'] as const).flatMap((type, i): Activity[] => {
      // One transfer to the wallet and one from it every six days, at another time for each trader.
      const time = (count * 6 + 1 + i * 3) * day + index * 4_000_000;
      const price = priceOfToken(market, eth, time);
      const id = `${index}-${type}-${count}`;
      // 0.1 ETH for every 100 dollars of the trader's usual investment.
      const amount = Math.round(stake / 100) / 10;
      return time <= now ? [{ id, hash: hashOf(id), wallet, type, token: eth, amount, price, time }] : [];
    }),
  );

export interface TradeBook {
  /** Trades of all traders, the latest first. */
  trades: PositionActivity[];
  tradesOf: (token: ChainToken) => PositionActivity[];
  accountOf: (wallet: string) => Account | undefined;
}

const byTime = (a: Activity, b: Activity) => a.time - b.time;

/** A cached value with the period in which it is valid. */
interface Cached<T> {
  from: number;
  to: number;
  value: T;
}
const isValid = (cached: Cached<unknown> | undefined, now: number) =>
  cached !== undefined && cached.from <= now && now < cached.to;

/** Trades of all simulated traders. Recalculated when the next trade is due, or when the clock was set back. */
const createTradeBook = ({ market }: World) => {
  const venturesOf = createVentures(market);
  const accounts = new Map<string, Cached<Account>>();
  let cachedBook: Cached<TradeBook> | undefined;

  const readAccount = (trader: Trader, index: number, now: number): Cached<Account> => {
    const ventures = venturesOf(trader, index, now);
    const futureTrades = ventures
      .flatMap(({ steps }) => steps.map(({ time }) => time))
      .filter((time) => time > now);
    const activities = [
      ...ventures.flatMap((venture) => tradesUntil(now, market, trader.address, venture)),
      ...transfersOf(now, market, trader, index),
    ];
    return {
      from: now,
      // At least daily, for transfers and new ventures.
      to: Math.min(now + day, ...futureTrades),
      value: calculateAccount(activities.toSorted(byTime)),
    };
  };

  return (now: number): TradeBook => {
    if (cachedBook && isValid(cachedBook, now)) return cachedBook.value;
    for (const [index, trader] of traders.entries())
      if (!isValid(accounts.get(trader.address), now))
        accounts.set(trader.address, readAccount(trader, index, now));
    const accountList = [...accounts.values()];
    // Activities in ETH are transfers, not trades.
    const trades = accountList
      .flatMap(({ value }) => value.positionActivities)
      .filter(({ token, time }) => token !== eth && time > now - minHistoryDuration)
      .toSorted((a, b) => byTime(b, a));
    const byToken = new Map<ChainToken, PositionActivity[]>();
    for (const trade of trades) {
      const tokenTrades = byToken.get(trade.token);
      if (tokenTrades) tokenTrades.push(trade);
      else byToken.set(trade.token, [trade]);
    }
    const value: TradeBook = {
      trades,
      tradesOf: (token) => byToken.get(token) ?? [],
      accountOf: (wallet) => accounts.get(wallet)?.value,
    };
    cachedBook = { from: now, to: Math.min(...accountList.map(({ to }) => to)), value };
    return value;
  };
};

const tradeBookIn = oncePerWorld(createTradeBook);
export const tradeBookAt = (world: World, now: number): TradeBook => tradeBookIn(world)(now);
