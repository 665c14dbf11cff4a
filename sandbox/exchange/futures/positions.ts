import type { Pair } from '../../market/pairs';
import type { Core } from '../core';
import { house, type Purse } from '../ledger';
import { least, type Money, money, over, textOf, times } from '../money';

export interface Position {
  id: string;
  userId: string;
  pair: Pair;
  side: 'LONG' | 'SHORT';
  /** In the base coin; below 0 for a short position. */
  size: Money;
  entry: Money;
  leverage: number;
  /** Cross positions stand on the whole account, isolated ones on money of their own. */
  isIsolated: boolean;
  realised: Money;
  time: number;
}

export const futuresFee = { maker: money('0.0002'), taker: money('0.0006') };
/** Of a position's value: what must be left before the exchange closes it. */
const maintenance = money('0.005');
const fundingPeriod = 8 * 3_600_000;

const absolute = (amount: Money) => (amount < 0n ? -amount : amount);
export const traderPurse = (userId: string): Purse => `${userId}/trader`;
const purseOf = ({ userId, id, isIsolated }: Position): Purse =>
  isIsolated ? `${userId}/position/${id}` : traderPurse(userId);

/** What users hold on the perpetual market: it gains and loses with the mark price, pays funding, and is closed in time. */
export const createPositions = (core: Core) => {
  const { events, ledger, market, stream, createId } = core;
  const positions = new Map<string, Position>();
  const watches = new Map<string, () => void>();

  const markOf = (pair: Pair) =>
    money(market.priceOn({ pair, kind: 'mark' }, events.now()).toFixed(pair.decimals));
  const gainAt = ({ size, entry }: Position, price: Money) => times(price - entry, size);
  const valueOf = ({ pair, size }: Position) => times(markOf(pair), absolute(size));
  const of = (userId: string) => [...positions.values()].filter((position) => position.userId === userId);

  /** The money that a position stands on, and all that stand on it together. */
  const groupOf = (position: Position) => {
    const purse = purseOf(position);
    const members = of(position.userId).filter(
      (other) => purseOf(other) === purse && other.pair.quote === position.pair.quote,
    );
    return { purse, members, key: `${purse} ${position.pair.quote}` };
  };

  /** Takes from or gives to the money that a position stands on. What it can't pay, the house bears. */
  const settle = (position: Position, amount: Money, why: string) => {
    const { pair, id } = position;
    const purse = purseOf(position);
    if (amount >= 0n) ledger.move(house, purse, pair.quote, amount, why, id);
    else ledger.move(purse, house, pair.quote, least(-amount, ledger.balance(purse, pair.quote)), why, id);
  };

  const tell = (userId: string) => {
    stream.push(userId, 'balance', 'trader', () => ({
      account_type: 'trader',
      timestamp: core.stamp(),
      ...accountOf(userId),
    }));
  };

  const end = (position: Position) => {
    positions.delete(position.id);
    if (position.isIsolated)
      ledger.empty(purseOf(position), traderPurse(position.userId), 'margin', position.id);
  };

  const liquidate = (position: Position) => {
    const results = groupOf(position).members.map((member) => ({
      member,
      result: gainAt(member, markOf(member.pair)) - times(valueOf(member), maintenance),
    }));
    // Gains first: they pay for the losses.
    for (const { member, result } of results.toSorted((a, b) => (a.result > b.result ? -1 : 1))) {
      settle(member, result, 'liquidation');
      member.size = 0n;
      end(member);
    }
    tell(position.userId);
  };

  /** Follows the prices of all positions on one purse, until they no longer cover what must be left. */
  const watch = (position: Position) => {
    const { key, members, purse } = groupOf(position);
    watches.get(key)?.();
    watches.delete(key);
    if (!members.length) return;
    const balance = Number(textOf(ledger.balance(purse, position.pair.quote)));
    const sizes = members.map(({ size, entry }) => [Number(textOf(size)), Number(textOf(entry))] as const);
    const rate = Number(textOf(maintenance));
    const isLost = (lows: number[], highs: number[]) => {
      let left = balance;
      for (const [i, [size, entry]] of sizes.entries()) {
        const worst = (size > 0 ? lows[i] : highs[i]) ?? entry;
        left += (worst - entry) * size - worst * Math.abs(size) * rate;
      }
      return left <= 0;
    };
    const lines = members.map(({ pair }) => ({ pair, kind: 'mark' }) as const);
    watches.set(
      key,
      events.when(lines, isLost, () => liquidate(position)),
    );
  };

  let isFunding = false;
  const payFunding = () => {
    for (const position of positions.values()) {
      const { nextRate } = market.funding(position.pair, events.now() - 1);
      const payment = times(times(markOf(position.pair), position.size), money(nextRate.toFixed(6)));
      settle(position, -payment, 'funding');
    }
    for (const position of positions.values()) watch(position);
    for (const userId of new Set([...positions.values()].map((position) => position.userId))) tell(userId);
    isFunding = positions.size > 0;
    if (isFunding) events.at(events.now() + fundingPeriod, payFunding);
  };
  const startFunding = () => {
    if (isFunding) return;
    isFunding = true;
    events.at((Math.floor(events.now() / fundingPeriod) + 1) * fundingPeriod, payFunding);
  };

  /** What new orders may use: money that no position needs. */
  const availableOf = (userId: string, coin: string): Money => {
    const cross = of(userId).filter(({ isIsolated, pair }) => !isIsolated && pair.quote === coin);
    const used = cross.reduce((sum, position) => {
      const gain = gainAt(position, markOf(position.pair));
      return sum + valueOf(position) / BigInt(position.leverage) - (gain < 0n ? gain : 0n);
    }, 0n);
    const free = ledger.balance(traderPurse(userId), coin) - used;
    return free > 0n ? free : 0n;
  };

  /** Trades at a price: against what is held on a side first, and what is left opens anew. */
  const trade = (
    wanted: Pick<Position, 'userId' | 'pair' | 'leverage' | 'isIsolated'>,
    held: Position | undefined,
    size: Money,
    price: Money,
    rate: Money,
  ) => {
    const position: Position = held ?? {
      ...wanted,
      id: createId(),
      side: size > 0n ? 'LONG' : 'SHORT',
      size: 0n,
      entry: price,
      realised: 0n,
      time: events.now(),
    };
    positions.set(position.id, position);
    const isClosing = position.size !== 0n && position.size > 0n !== size > 0n;
    const closed = isClosing ? least(absolute(size), absolute(position.size)) : 0n;
    const fee = times(times(price, absolute(size)), rate);
    if (closed) {
      const gain = times(price - position.entry, position.size > 0n ? closed : -closed);
      position.realised += gain;
      settle(position, gain, 'profit');
    }
    const opened = absolute(size) - closed;
    const left = absolute(position.size) - closed;
    if (opened) position.entry = over(times(position.entry, left) + times(price, opened), left + opened);
    if (opened && position.isIsolated)
      ledger.move(
        traderPurse(position.userId),
        purseOf(position),
        position.pair.quote,
        times(price, opened) / BigInt(position.leverage) + fee,
        'margin',
        position.id,
      );
    position.size += size;
    if (position.size !== 0n) position.side = position.size > 0n ? 'LONG' : 'SHORT';
    settle(position, -fee, 'fee');
    if (position.size === 0n) end(position);
    watch(position);
    startFunding();
    tell(position.userId);
    return { fee, position };
  };

  /** The price at which a position alone would bring its money to an end. */
  const lastPriceOf = (position: Position): Money => {
    const { members, purse } = groupOf(position);
    const balance = ledger.balance(purse, position.pair.quote);
    const left = members.reduce(
      (sum, member) => sum + gainAt(member, markOf(member.pair)) - times(valueOf(member), maintenance),
      balance,
    );
    const price = markOf(position.pair) - over(left, position.size);
    return price > 0n ? price : 0n;
  };

  const toWire = (position: Position) => {
    const { id, pair, side, size, entry, leverage, isIsolated, realised, time } = position;
    const [value, gain] = [valueOf(position), gainAt(position, markOf(pair))];
    const margin = value / BigInt(leverage);
    return {
      position_id: id,
      symbol: pair.symbol,
      position_side: side,
      isolated_mode: isIsolated ? 'ISOLATED' : 'CROSS',
      qty: textOf(size),
      avg_price: textOf(entry),
      leverage: String(leverage),
      maint_margin: textOf(times(value, maintenance)),
      init_margin: textOf(margin),
      value: textOf(value),
      unrealized_pnl: textOf(gain),
      unrealized_pnl_rate: textOf(margin ? over(gain, margin) : 0n),
      realized_pnl: textOf(realised),
      qty_liquidated: '0',
      maint_price: textOf(lastPriceOf(position)),
      created_time: time,
    };
  };

  const accountOf = (userId: string) => {
    const held = of(userId);
    const coins = new Set([
      ...ledger.coinsOf(traderPurse(userId)).map(([coin]) => coin),
      ...held.map(({ pair }) => pair.quote),
    ]);
    return {
      positions: held.map(toWire),
      balances: [...coins].map((coin) => {
        const free = ledger.balance(traderPurse(userId), coin);
        const gain = held
          .filter(({ pair }) => pair.quote === coin)
          .reduce((sum, position) => sum + gainAt(position, markOf(position.pair)), 0n);
        return {
          coin,
          free: textOf(free),
          debts: '0',
          unrealized_pnl: textOf(gain),
          assets: textOf(free + gain),
          available: textOf(availableOf(userId, coin)),
        };
      }),
    };
  };

  return { of, trade, availableOf, accountOf, tell, markOf };
};

export type Positions = ReturnType<typeof createPositions>;
