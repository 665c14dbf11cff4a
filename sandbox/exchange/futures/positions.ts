import { hour } from '../../core/spans';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { houseAccount, type LedgerAccount } from '../ledger';
import { absolute, divide, minOf, type Money, money, multiply, roundDown } from '../money';
import { accountRecordOf, changedToWire } from './accountRecord';
import { futuresFee, futuresLedgerAccount, gainAt, marginAccountOf, type Position, userOf } from './position';
import { maintenanceOf, tiersOf } from './tiers';

type Wanted = Pick<Position, 'owner' | 'pair' | 'leverage' | 'isIsolated'>;

/** Called with each fee, funding payment and loss of a position. */
type CostListener = (position: Position, reason: string, cost: Money) => void;

/** Returns the margin that a user's open orders need. */
type OrderMargin = (userId: string, coin: string) => Money;

const fundingPeriod = 8 * hour;

const isManual = ({ owner }: Position) => owner === futuresLedgerAccount(userOf(owner));

/** Manages futures positions: profit at the mark price, funding payments and liquidations. */
export const createPositions = (core: ExchangeCore) => {
  const { events, ledger, market, stream, createId } = core;
  const open = new Map<string, Position>();
  const ended: Position[] = [];
  const watches = new Map<string, () => void>();
  const listeners = new Set<(position: Position) => void>();
  const costListeners = new Set<CostListener>();

  const markOf = (pair: Pair) =>
    money(market.priceOn({ pair, kind: 'mark' }, events.now()).toFixed(pair.decimals));
  const valueOf = ({ pair, size }: Position) => multiply(markOf(pair), absolute(size));
  const heldBy = (owner: LedgerAccount) => [...open.values()].filter((position) => position.owner === owner);
  /** Positions that share the margin in a ledger account. */
  const sharingMargin = (ledgerAccount: LedgerAccount, coin: string) =>
    [...open.values()].filter(
      (position) => position.pair.quote === coin && marginAccountOf(position) === ledgerAccount,
    );
  const gainsOn = (ledgerAccount: LedgerAccount, coin: string) =>
    sharingMargin(ledgerAccount, coin).reduce(
      (sum, position) => sum + gainAt(position, markOf(position.pair)),
      0n,
    );
  ledger.coverDebts(gainsOn);

  const settle = (position: Position, amount: Money, reason: string) => {
    const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
    position.settled += amount;
    if (amount >= 0n) return ledger.move(houseAccount, ledgerAccount, coin, amount, reason, position.id);
    ledger.charge(ledgerAccount, coin, -amount, reason, position.id);
    for (const listener of costListeners) listener(position, reason, -amount);
  };

  /** Watches the prices of all positions that share a margin, and liquidates them when it falls below the minimum. */
  const watchMargin = (ledgerAccount: LedgerAccount, coin: string) => {
    const key = `${ledgerAccount} ${coin}`;
    watches.get(key)?.();
    watches.delete(key);
    const members = sharingMargin(ledgerAccount, coin);
    if (!members.length) return;
    const balance = ledger.balance(ledgerAccount, coin);
    // Searches future prices with the current sizes and balance, so it must be restarted after each change of them.
    const isLost = (lows: number[], highs: number[]) => {
      let left = balance;
      for (const [i, position] of members.entries()) {
        const { pair, size } = position;
        const worst = money(((size > 0n ? lows[i] : highs[i]) ?? 0).toFixed(pair.decimals));
        left += gainAt(position, worst) - maintenanceOf(pair, multiply(worst, absolute(size)));
      }
      return left <= 0n;
    };
    const lines = members.map(({ pair }) => ({ pair, kind: 'mark' }) as const);
    watches.set(
      key,
      events.when({ lines, canBe: isLost, act: () => liquidate(ledgerAccount, coin), isFixed: true }),
    );
  };

  /** Restarts the watches after a change of an owner's balance or positions. */
  const restartWatches = (owner: LedgerAccount) => {
    const margins = new Map(
      heldBy(owner).map((position) => {
        const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
        return [`${ledgerAccount} ${coin}`, [ledgerAccount, coin] as const];
      }),
    );
    for (const [ledgerAccount, coin] of margins.values()) watchMargin(ledgerAccount, coin);
  };

  /** Positions that have changed since the last update to their owner. */
  const unsentPositions = new Set<Position>();
  const note = (position: Position) => {
    if (isManual(position)) unsentPositions.add(position);
  };
  const tell = (userId: string) => {
    restartWatches(futuresLedgerAccount(userId));
    stream.push(userId, 'balance', 'trader', () => {
      const changedPositions = [...unsentPositions].filter(
        ({ owner }) => owner === futuresLedgerAccount(userId),
      );
      for (const position of changedPositions) unsentPositions.delete(position);
      return {
        account_type: 'trader',
        timestamp: core.stamp(),
        positions: changedPositions.map((position) => changedToWire(position, valueOf(position))),
        balances: accountOf(userId).balances,
      };
    });
  };
  const changed = (owner: LedgerAccount) => {
    const userId = userOf(owner);
    if (owner === futuresLedgerAccount(userId)) tell(userId);
    else restartWatches(owner);
  };

  /** Books the profit or loss of a closed part. */
  const realise = (position: Position, size: Money, price: Money) => {
    const { closed, entry } = position;
    const gain = gainAt({ size, entry }, price);
    settle(position, gain, 'profit');
    position.realised += gain;
    position.size -= size;
    closed.size += size;
    closed.value += multiply(price, absolute(size));
    note(position);
    return gain;
  };

  const end = (position: Position, flag: 'CLOSED' | 'TAKEOVER') => {
    const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
    open.delete(position.id);
    position.ended = { time: events.now(), flag };
    ended.push(position);
    // The exchange bears losses that exceed the margin.
    const left = ledger.balance(ledgerAccount, coin);
    if (left < 0n && !sharingMargin(ledgerAccount, coin).length) {
      settle(position, -left, 'profit');
      position.realised -= left;
    }
    if (position.isIsolated) ledger.empty(ledgerAccount, position.owner, 'margin', position.id);
    watchMargin(ledgerAccount, coin);
  };

  const liquidatePart = (position: Position, size: Money, fee: Money) => {
    const { liquidated, pair } = position;
    const price = markOf(pair);
    realise(position, size, price);
    settle(position, -fee, 'liquidation');
    liquidated.size += size;
    liquidated.value += multiply(price, absolute(size));
    liquidated.fee += fee;
    if (!position.size) end(position, 'TAKEOVER');
  };

  /**
   * Liquidates half of the largest position, as smaller positions need less maintenance margin. Returns undefined if the
   * position is in the lowest tier or belongs to a bot: bots are liquidated completely.
   */
  const liquidateHalf = (members: readonly Position[]): Position | undefined => {
    const largest = members.filter(isManual).toSorted((a, b) => (valueOf(b) > valueOf(a) ? 1 : -1))[0];
    const [smallest] = largest ? tiersOf(largest.pair) : [];
    if (!largest || !smallest || valueOf(largest) <= smallest.most) return undefined;
    const half = roundDown(absolute(largest.size) / 2n, largest.pair.amountDecimals);
    const fee = multiply(multiply(markOf(largest.pair), half), smallest.rate);
    liquidatePart(largest, largest.size > 0n ? half : -half, fee);
    return largest;
  };

  const liquidate = (ledgerAccount: LedgerAccount, coin: string) => {
    const members = sharingMargin(ledgerAccount, coin);
    const halved = liquidateHalf(members);
    if (halved) return changed(halved.owner);
    for (const member of members)
      liquidatePart(member, member.size, maintenanceOf(member.pair, valueOf(member)));
    for (const owner of new Set(members.map((member) => member.owner))) changed(owner);
    for (const member of members) for (const listener of listeners) listener(member);
  };

  const payFunding = (position: Position) => {
    if (position.ended) return;
    const { nextRate } = market.funding(position.pair, events.now() - 1);
    const payment = multiply(multiply(markOf(position.pair), position.size), money(nextRate.toFixed(6)));
    settle(position, -payment, 'funding');
    position.funding -= payment;
    position.payments += 1;
    awaitFunding(position);
    changed(position.owner);
  };
  const awaitFunding = (position: Position) =>
    events.at((Math.floor(events.now() / fundingPeriod) + 1) * fundingPeriod, () => payFunding(position));

  /** Margin of open orders, which is not available for new ones. */
  let orderMarginOf: OrderMargin | undefined;
  const availableOf = (userId: string, coin: string): Money => {
    const ledgerAccount = futuresLedgerAccount(userId);
    const used = sharingMargin(ledgerAccount, coin).reduce((sum, position) => {
      const gain = gainAt(position, markOf(position.pair));
      return sum + valueOf(position) / BigInt(position.leverage) - (gain < 0n ? gain : 0n);
    }, 0n);
    const free = ledger.balance(ledgerAccount, coin) - used - (orderMarginOf?.(userId, coin) ?? 0n);
    return free > 0n ? free : 0n;
  };

  /** Closes a part of a position. An isolated one returns the margin of that part. */
  const reduce = (position: Position, quantity: Money, price: Money, rate: Money): Money => {
    const { pair, isIsolated, owner, id } = position;
    const ledgerAccount = marginAccountOf(position);
    const [held, size] = [absolute(position.size), position.size > 0n ? quantity : -quantity];
    const margin = isIsolated ? (ledger.balance(ledgerAccount, pair.quote) * quantity) / held : 0n;
    const gain = realise(position, size, price);
    const fee = multiply(multiply(price, quantity), rate);
    settle(position, -fee, 'fee');
    if (position.size === 0n) end(position, 'CLOSED');
    else if (margin + gain - fee > 0n)
      ledger.move(ledgerAccount, owner, pair.quote, margin + gain - fee, 'margin', id);
    return fee;
  };

  const increase = (position: Position, size: Money, price: Money, rate: Money): Money => {
    const { pair, owner, leverage, id } = position;
    const [held, opened] = [absolute(position.size), absolute(size)];
    const value = multiply(price, opened);
    const fee = multiply(value, rate);
    if (position.isIsolated) {
      // The order may have been filled at a slightly worse price than the one it was validated with.
      const margin = minOf(value / BigInt(leverage) + fee, ledger.balance(owner, pair.quote));
      ledger.move(owner, marginAccountOf(position), pair.quote, margin, 'margin', id);
    }
    position.entry = divide(multiply(position.entry, held) + value, held + opened);
    position.size += size;
    open.set(id, position);
    note(position);
    settle(position, -fee, 'fee');
    return fee;
  };

  /** Trades at a price. Closes the existing position first if it has the other direction, and opens a position with the rest. */
  const trade = (
    wanted: Wanted,
    held: Position | undefined,
    size: Money,
    price: Money,
    rate: Money = futuresFee.taker,
  ) => {
    const against = held && held.size > 0n !== size > 0n ? held : undefined;
    const closed = against ? minOf(absolute(size), absolute(against.size)) : 0n;
    let fee = against ? reduce(against, closed, price, rate) : 0n;
    const rest = size > 0n ? size - closed : size + closed;
    const position: Position =
      (rest && against) || !held
        ? {
            ...wanted,
            id: createId(),
            side: size > 0n ? 'LONG' : 'SHORT',
            size: 0n,
            entry: price,
            realised: 0n,
            settled: 0n,
            funding: 0n,
            payments: 0,
            closed: { size: 0n, value: 0n },
            liquidated: { size: 0n, value: 0n, fee: 0n },
            time: events.now(),
          }
        : held;
    if (rest && !open.has(position.id)) awaitFunding(position);
    if (rest) fee += increase(position, rest, price, rate);
    changed(wanted.owner);
    if (against?.ended) for (const listener of listeners) listener(against);
    return { fee, position };
  };

  const accountOf = (userId: string) =>
    accountRecordOf(core, userId, { heldBy, markOf, valueOf, availableOf });

  return {
    /** Positions in the user's futures account, without those of bots. */
    of: (userId: string) => heldBy(futuresLedgerAccount(userId)),
    heldBy,
    endedOf: (userId: string) => ended.filter(({ owner }) => owner === futuresLedgerAccount(userId)),
    trade,
    availableOf,
    keepForOrders: (kept: OrderMargin) => {
      orderMarginOf = kept;
    },
    accountOf,
    tell,
    changed,
    markOf,
    valueOf,
    openGainOf: (position: Position) => gainAt(position, markOf(position.pair)),
    onCost: (listener: CostListener) => costListeners.add(listener),
    /** Calls the listener with each closed position. Returns the function to remove it. */
    onEnd: (listener: (position: Position) => void) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
};

export type Positions = ReturnType<typeof createPositions>;
