// Simulates futures positions.

import { hour } from '../../core/spans';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { houseAccount, type LedgerAccount } from '../ledger';
import { absolute, divide, minOf, type Money, money, multiply, roundDown } from '../money';
import { accountRecordOf, changedToWire } from './accountRecord';
import {
  futuresFee,
  futuresLedgerAccount,
  marginAccountOf,
  type Position,
  profitAt,
  userOf,
} from './position';
import { maintenanceOf, tiersOf } from './tiers';

type PositionTerms = Pick<Position, 'owner' | 'pair' | 'leverage' | 'isIsolated'>;

/** Called with each fee, funding payment and loss of a position. */
type CostListener = (position: Position, reason: string, cost: Money) => void;

/** Returns the margin that a user's open orders need. */
type OrderMargin = (userId: string, coin: string) => Money;

const fundingPeriod = 8 * hour;

const isManual = ({ owner }: Position) => owner === futuresLedgerAccount(userOf(owner));

/** Manages futures positions: profit at the mark price, funding payments and liquidations. */
export const createPositions = (core: ExchangeCore) => {
  const { events, ledger, market, stream, createId } = core;
  const openPositions = new Map<string, Position>();
  const closedPositions: Position[] = [];
  /** Functions that stop the price watches, by margin account and coin. */
  const watches = new Map<string, () => void>();
  /** Called with each closed position. */
  const endListeners = new Set<(position: Position) => void>();
  const costListeners = new Set<CostListener>();

  const markOf = (pair: Pair) =>
    money(market.priceOn({ pair, kind: 'mark' }, events.now()).toFixed(pair.decimals));
  const valueOf = ({ pair, size }: Position) => multiply(markOf(pair), absolute(size));
  const heldBy = (owner: LedgerAccount) =>
    [...openPositions.values()].filter((position) => position.owner === owner);
  /** Positions that share the margin in a ledger account. */
  const sharingMargin = (ledgerAccount: LedgerAccount, coin: string) =>
    [...openPositions.values()].filter(
      (position) => position.pair.quote === coin && marginAccountOf(position) === ledgerAccount,
    );
  const unrealizedProfitOn = (ledgerAccount: LedgerAccount, coin: string) =>
    sharingMargin(ledgerAccount, coin).reduce(
      (sum, position) => sum + profitAt(position, markOf(position.pair)),
      0n,
    );
  // The margin can be negative while unrealized profit covers it.
  ledger.coverDebts(unrealizedProfitOn);

  /** Books a profit, or a cost as a negative amount, to the margin of a position. */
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
    const sharingPositions = sharingMargin(ledgerAccount, coin);
    if (!sharingPositions.length) return;
    const balance = ledger.balance(ledgerAccount, coin);
    // With `isFixed`, the simulated future prices are searched at once, with the sizes and balance of this moment. So the watch must
    // be restarted after each change of them.
    // `lows` and `highs`: the extreme prices of each position's pair within a time span.
    const canBeLiquidated = (lows: number[], highs: number[]) => {
      let remainingMargin = balance;
      for (const [i, position] of sharingPositions.entries()) {
        const { pair, size } = position;
        const worstPrice = money(((size > 0n ? lows[i] : highs[i]) ?? 0).toFixed(pair.decimals));
        remainingMargin +=
          profitAt(position, worstPrice) - maintenanceOf(pair, multiply(worstPrice, absolute(size)));
      }
      return remainingMargin <= 0n;
    };
    const lines = sharingPositions.map(({ pair }) => ({ pair, kind: 'mark' }) as const);
    watches.set(
      key,
      events.when({
        lines,
        canBeTrue: canBeLiquidated,
        act: () => liquidate(ledgerAccount, coin),
        isFixed: true,
      }),
    );
  };

  /** Restarts the watches after a change of an owner's balance or positions. */
  const restartWatches = (owner: LedgerAccount) => {
    const marginAccounts = new Map(
      heldBy(owner).map((position) => {
        const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
        return [`${ledgerAccount} ${coin}`, [ledgerAccount, coin] as const];
      }),
    );
    for (const [ledgerAccount, coin] of marginAccounts.values()) watchMargin(ledgerAccount, coin);
  };

  /** Positions that have changed since the last update to their owner. */
  const unsentPositions = new Set<Position>();
  const markAsChanged = (position: Position) => {
    if (isManual(position)) unsentPositions.add(position);
  };
  /** Sends the user's futures account, with the positions that have changed. */
  const pushAccount = (userId: string) => {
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
  /** Call this after a change of an owner's balance or positions. */
  const changed = (owner: LedgerAccount) => {
    const userId = userOf(owner);
    if (owner === futuresLedgerAccount(userId)) pushAccount(userId);
    else restartWatches(owner);
  };

  /** Books the profit or loss of a closed part, whose `size` is negative for a short position. */
  const realizeProfit = (position: Position, size: Money, price: Money) => {
    const { closed, entry } = position;
    const profit = profitAt({ size, entry }, price);
    settle(position, profit, 'profit');
    position.realised += profit;
    position.size -= size;
    closed.size += size;
    closed.value += multiply(price, absolute(size));
    markAsChanged(position);
    return profit;
  };

  /**
   * Ends a position whose size has become 0. TAKEOVER means that it was liquidated. The caller has to call `changed` and the
   * `endListeners` afterwards.
   */
  const end = (position: Position, flag: 'CLOSED' | 'TAKEOVER') => {
    const [ledgerAccount, coin] = [marginAccountOf(position), position.pair.quote];
    openPositions.delete(position.id);
    position.ended = { time: events.now(), flag };
    closedPositions.push(position);
    // The exchange bears losses that exceed the margin.
    const remainingBalance = ledger.balance(ledgerAccount, coin);
    if (remainingBalance < 0n && !sharingMargin(ledgerAccount, coin).length) {
      settle(position, -remainingBalance, 'profit');
      position.realised -= remainingBalance;
    }
    if (position.isIsolated) ledger.empty(ledgerAccount, position.owner, 'margin', position.id);
    watchMargin(ledgerAccount, coin);
  };

  const liquidatePart = (position: Position, size: Money, fee: Money) => {
    const { liquidated, pair } = position;
    const price = markOf(pair);
    realizeProfit(position, size, price);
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
  const liquidateHalf = (sharingPositions: readonly Position[]): Position | undefined => {
    const largestPosition = sharingPositions
      .filter(isManual)
      .toSorted((a, b) => (valueOf(b) > valueOf(a) ? 1 : -1))[0];
    const [lowestTier] = largestPosition ? tiersOf(largestPosition.pair) : [];
    if (!largestPosition || !lowestTier || valueOf(largestPosition) <= lowestTier.maxValue) return undefined;
    const half = roundDown(absolute(largestPosition.size) / 2n, largestPosition.pair.amountDecimals);
    const fee = multiply(multiply(markOf(largestPosition.pair), half), lowestTier.rate);
    liquidatePart(largestPosition, largestPosition.size > 0n ? half : -half, fee);
    return largestPosition;
  };

  const liquidate = (ledgerAccount: LedgerAccount, coin: string) => {
    const sharingPositions = sharingMargin(ledgerAccount, coin);
    const reducedPosition = liquidateHalf(sharingPositions);
    if (reducedPosition) return changed(reducedPosition.owner);
    for (const position of sharingPositions)
      liquidatePart(position, position.size, maintenanceOf(position.pair, valueOf(position)));
    for (const owner of new Set(sharingPositions.map((position) => position.owner))) changed(owner);
    for (const position of sharingPositions) for (const listener of endListeners) listener(position);
  };

  const payFunding = (position: Position) => {
    if (position.ended) return;
    // A moment earlier, the next rate is still the one that is due now.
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
    const usedMargin = sharingMargin(ledgerAccount, coin).reduce((sum, position) => {
      const profit = profitAt(position, markOf(position.pair));
      // Losses reduce the available balance, but unrealized profits don't increase it.
      return sum + valueOf(position) / BigInt(position.leverage) - (profit < 0n ? profit : 0n);
    }, 0n);
    const free = ledger.balance(ledgerAccount, coin) - usedMargin - (orderMarginOf?.(userId, coin) ?? 0n);
    return free > 0n ? free : 0n;
  };

  /** Closes a part of a position, and returns the fee. The margin of an isolated position is released in proportion. */
  const reduce = (position: Position, quantity: Money, price: Money, rate: Money): Money => {
    const { pair, isIsolated, owner, id } = position;
    const ledgerAccount = marginAccountOf(position);
    const [currentSize, size] = [absolute(position.size), position.size > 0n ? quantity : -quantity];
    const margin = isIsolated ? (ledger.balance(ledgerAccount, pair.quote) * quantity) / currentSize : 0n;
    const profit = realizeProfit(position, size, price);
    const fee = multiply(multiply(price, quantity), rate);
    settle(position, -fee, 'fee');
    if (position.size === 0n) end(position, 'CLOSED');
    // The margin of a cross position stays in the same account.
    else if (isIsolated && margin + profit - fee > 0n)
      ledger.move(ledgerAccount, owner, pair.quote, margin + profit - fee, 'margin', id);
    return fee;
  };

  /** Opens a position or adds to it, and returns the fee. */
  const increase = (position: Position, size: Money, price: Money, rate: Money): Money => {
    const { pair, owner, leverage, id } = position;
    const [currentSize, openedSize] = [absolute(position.size), absolute(size)];
    const value = multiply(price, openedSize);
    const fee = multiply(value, rate);
    if (position.isIsolated) {
      // The order may have been filled at a slightly worse price than the one it was validated with.
      const margin = minOf(value / BigInt(leverage), ledger.balance(owner, pair.quote));
      ledger.move(owner, marginAccountOf(position), pair.quote, margin, 'margin', id);
    }
    position.entry = divide(multiply(position.entry, currentSize) + value, currentSize + openedSize);
    position.size += size;
    openPositions.set(id, position);
    markAsChanged(position);
    settle(position, -fee, 'fee');
    return fee;
  };

  /**
   * Trades at a price: buys a positive `size`, and sells a negative one. Closes the existing position first if it has the other
   * direction, and opens a position with the rest. `rate` is the fee rate.
   */
  const trade = (
    terms: PositionTerms,
    existingPosition: Position | undefined,
    size: Money,
    price: Money,
    rate: Money = futuresFee.taker,
  ) => {
    const oppositePosition =
      existingPosition && existingPosition.size > 0n !== size > 0n ? existingPosition : undefined;
    const closed = oppositePosition ? minOf(absolute(size), absolute(oppositePosition.size)) : 0n;
    let fee = oppositePosition ? reduce(oppositePosition, closed, price, rate) : 0n;
    const openedSize = size > 0n ? size - closed : size + closed;
    // A position keeps its direction: the rest of a larger trade in the other one opens a new position.
    const position: Position =
      (openedSize && oppositePosition) || !existingPosition
        ? {
            ...terms,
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
        : existingPosition;
    if (openedSize && !openPositions.has(position.id)) awaitFunding(position);
    if (openedSize) fee += increase(position, openedSize, price, rate);
    changed(terms.owner);
    if (oppositePosition?.ended) for (const listener of endListeners) listener(oppositePosition);
    return { fee, position };
  };

  const accountOf = (userId: string) =>
    accountRecordOf(core, userId, { heldBy, markOf, valueOf, availableOf });

  return {
    /** Positions in the user's futures account, without those of bots. */
    of: (userId: string) => heldBy(futuresLedgerAccount(userId)),
    heldBy,
    endedOf: (userId: string) =>
      closedPositions.filter(({ owner }) => owner === futuresLedgerAccount(userId)),
    trade,
    availableOf,
    /** Sets the function that returns the margin of open orders. */
    setOrderMargin: (newOrderMarginOf: OrderMargin) => {
      orderMarginOf = newOrderMarginOf;
    },
    accountOf,
    pushAccount,
    changed,
    markOf,
    valueOf,
    openGainOf: (position: Position) => profitAt(position, markOf(position.pair)),
    onCost: (listener: CostListener) => costListeners.add(listener),
    /** Calls the listener with each closed position. Returns the function to remove it. */
    onEnd: (listener: (position: Position) => void) => {
      endListeners.add(listener);
      return () => endListeners.delete(listener);
    },
  };
};

export type Positions = ReturnType<typeof createPositions>;
