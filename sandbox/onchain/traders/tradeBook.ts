import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { Market } from '../../market/market';
import { oncePerWorld } from '../../user/oncePerWorld';
import { hashOf } from '../chain/transactions';
import { type ChainToken, eth, priceOfToken } from '../tokens';
import { type Account, type Activity, follow, type PositionActivity } from './activity';
import { type Trader, traders } from './traders';
import { createVentures, longestMemory, type Venture } from './ventures';

/** Rounds an amount to about five digits. */
const roundAmount = (amount: number, { decimals = 18 }: ChainToken) => {
  const places = Math.min(decimals, Math.max(0, 4 - Math.floor(Math.log10(amount))));
  return Math.max(Number(amount.toFixed(places)), 10 ** -places);
};

/** Trades of a venture up to now. */
const tradesUntil = (now: number, market: Market, wallet: string, { id, token, stake, steps }: Venture) => {
  const activities: Activity[] = [];
  let held = 0;
  for (const [i, { time, side, share }] of steps.entries()) {
    const price = priceOfToken(market, token, time);
    if (time > now || !price) break;
    const isLast = i === steps.length - 1;
    const amount =
      side === 'buy'
        ? roundAmount((stake * share) / price, token)
        : isLast
          ? held
          : roundAmount(held * share, token);
    if (side === 'sell' && amount >= held && !isLast) continue;
    held += side === 'buy' ? amount : -amount;
    const key = `${id}-${i}`;
    activities.push({ id: key, hash: hashOf(key), wallet, type: side, token, amount, price, time });
  }
  return activities;
};

/** Regular transfers of ETH from and to a trader's wallet. */
const transfersOf = (now: number, market: Market, { address: wallet, stake }: Trader, place: number) =>
  Array.from({ length: 6 }, (_, i) => Math.floor(now / (6 * day)) - i).flatMap((count) =>
    (['transferIn', 'transferOut'] as const).flatMap((type, i): Activity[] => {
      const time = (count * 6 + 1 + i * 3) * day + place * 4_000_000;
      const price = priceOfToken(market, eth, time);
      const id = `${place}-${type}-${count}`;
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
const isValid = (known: Cached<unknown> | undefined, now: number) =>
  known !== undefined && known.from <= now && now < known.to;

/** Trades of all simulated traders. Recalculated when the next trade is due, or when the clock was set back. */
const createTradeBook = ({ market }: World) => {
  const venturesOf = createVentures(market);
  const accounts = new Map<string, Cached<Account>>();
  let known: Cached<TradeBook> | undefined;

  const read = (trader: Trader, place: number, now: number): Cached<Account> => {
    const ventures = venturesOf(trader, place, now);
    const due = ventures.flatMap(({ steps }) => steps.map(({ time }) => time)).filter((time) => time > now);
    const activities = [
      ...ventures.flatMap((venture) => tradesUntil(now, market, trader.address, venture)),
      ...transfersOf(now, market, trader, place),
    ];
    return { from: now, to: Math.min(now + day, ...due), value: follow(activities.toSorted(byTime)) };
  };

  return (now: number): TradeBook => {
    if (known && isValid(known, now)) return known.value;
    for (const [place, trader] of traders.entries())
      if (!isValid(accounts.get(trader.address), now)) accounts.set(trader.address, read(trader, place, now));
    const all = [...accounts.values()];
    const trades = all
      .flatMap(({ value }) => value.told)
      .filter(({ token, time }) => token !== eth && time > now - longestMemory)
      .toSorted((a, b) => byTime(b, a));
    const byToken = new Map<ChainToken, PositionActivity[]>();
    for (const trade of trades) {
      const others = byToken.get(trade.token);
      if (others) others.push(trade);
      else byToken.set(trade.token, [trade]);
    }
    const value: TradeBook = {
      trades,
      tradesOf: (token) => byToken.get(token) ?? [],
      accountOf: (wallet) => accounts.get(wallet)?.value,
    };
    known = { from: now, to: Math.min(...all.map(({ to }) => to)), value };
    return value;
  };
};

const tradeBookIn = oncePerWorld(createTradeBook);
export const tradeBookAt = (world: World, now: number): TradeBook => tradeBookIn(world)(now);
