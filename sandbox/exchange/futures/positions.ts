// Simulates futures positions.

import { hour } from '../../core/spans';
import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, divide, minOf, type Money, money, multiply, sumOf, zeroIfNegative } from '../money';
import { accountRecordOf, changedToWire } from './accountRecord';
import { createClosing } from './closing';
import { createLiquidation } from './liquidation';
import { createMarginWatches } from './marginWatches';
import { createOpenPositions } from './openPositions';
import {
  futuresFee,
  futuresLedgerAccount,
  isManual,
  marginAccountOf,
  type Position,
  userOf,
} from './position';

type PositionTerms = Pick<Position, 'owner' | 'pair' | 'leverage' | 'isIsolated'>;

/** Returns the margin that is reserved for a user's open orders. */
type ReservedMargin = (userId: string, coin: string) => Money;

const fundingPeriod = 8 * hour;

/** Trades futures positions, pays their funding, and reports their changes. */
export const createPositions = (core: ExchangeCore) => {
  const { events, ledger, market, stream, createId } = core;
  const openPositions = createOpenPositions(core);
  const { heldBy, markOf, valueOf, unrealizedProfitOf, sharingMargin } = openPositions;
  const marginWatches = createMarginWatches(core, openPositions, (ledgerAccount, coin) =>
    reportChanges(liquidate(ledgerAccount, coin)),
  );
  const closing = createClosing(core, openPositions, marginWatches);
  const liquidate = createLiquidation(openPositions, closing);
  const closedPositions: Position[] = [];
  /** Called with each closed position. */
  const endListeners = new Set<(position: Position) => void>();

  /** Positions that have changed since the last update to their owner. */
  const unsentPositions = new Set<Position>();
  /** Sends the user's futures account, with the positions that have changed. */
  const pushAccount = (userId: string) => {
    marginWatches.restartAllOf(futuresLedgerAccount(userId));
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
  /** Call this after a change of an owner's balance. After trades and liquidations, `reportChanges` does it. */
  const changed = (owner: LedgerAccount) => {
    const userId = userOf(owner);
    if (owner === futuresLedgerAccount(userId)) pushAccount(userId);
    else marginWatches.restartAllOf(owner);
  };
  /** Reports positions whose size has changed to their owners, and those that have ended to the listeners. */
  const reportChanges = (positions: readonly Position[]) => {
    for (const position of positions.filter(isManual)) unsentPositions.add(position);
    const endedPositions = positions.filter(({ ended }) => ended);
    closedPositions.push(...endedPositions);
    for (const owner of new Set(positions.map((position) => position.owner))) changed(owner);
    for (const position of endedPositions) for (const listener of endListeners) listener(position);
  };

  const payFunding = (position: Position) => {
    if (position.ended) return;
    // A moment earlier, the next rate is still the one that is due now.
    const { nextRate } = market.funding(position.pair, events.now() - 1);
    const payment = multiply(multiply(markOf(position.pair), position.size), money(nextRate.toFixed(6)));
    closing.book(position, -payment, 'funding');
    position.funding -= payment;
    position.payments += 1;
    awaitFunding(position);
    changed(position.owner);
  };
  const awaitFunding = (position: Position) =>
    events.at((Math.floor(events.now() / fundingPeriod) + 1) * fundingPeriod, () => payFunding(position));

  let reservedMarginOf: ReservedMargin | undefined;
  /** The user's balance that is neither used by positions nor reserved for open orders. */
  const availableOf = (userId: string, coin: string): Money => {
    const ledgerAccount = futuresLedgerAccount(userId);
    const usedMargin = sumOf(sharingMargin(ledgerAccount, coin), (position) => {
      // Losses reduce the available balance, but unrealized profits don't increase it.
      const loss = zeroIfNegative(-unrealizedProfitOf(position));
      return valueOf(position) / BigInt(position.leverage) + loss;
    });
    const reservedMargin = reservedMarginOf?.(userId, coin) ?? 0n;
    return zeroIfNegative(ledger.balance(ledgerAccount, coin) - usedMargin - reservedMargin);
  };

  /** Closes a part of a position, and returns the fee. The margin of an isolated position is released in proportion. */
  const reduce = (position: Position, quantity: Money, price: Money, feeRate: Money): Money => {
    const { pair, isIsolated, owner, id } = position;
    const ledgerAccount = marginAccountOf(position);
    const [currentSize, size] = [absolute(position.size), position.size > 0n ? quantity : -quantity];
    const margin = isIsolated ? (ledger.balance(ledgerAccount, pair.quote) * quantity) / currentSize : 0n;
    const profit = closing.closePart(position, size, price);
    const fee = multiply(multiply(price, quantity), feeRate);
    closing.book(position, -fee, 'fee');
    if (position.size === 0n) closing.end(position, 'CLOSED');
    // The margin of a cross position stays in the same account.
    else if (isIsolated && margin + profit - fee > 0n)
      ledger.move(ledgerAccount, owner, pair.quote, margin + profit - fee, 'margin', id);
    return fee;
  };

  /** Opens a position or adds to it, and returns the fee. */
  const increase = (position: Position, size: Money, price: Money, feeRate: Money): Money => {
    const { pair, owner, leverage, id } = position;
    const [currentSize, openedSize] = [absolute(position.size), absolute(size)];
    const value = multiply(price, openedSize);
    const fee = multiply(value, feeRate);
    if (position.isIsolated) {
      // The order may have been filled at a slightly worse price than the one it was validated with.
      const margin = minOf(value / BigInt(leverage), ledger.balance(owner, pair.quote));
      ledger.move(owner, marginAccountOf(position), pair.quote, margin, 'margin', id);
    }
    position.entry = divide(multiply(position.entry, currentSize) + value, currentSize + openedSize);
    position.size += size;
    openPositions.add(position);
    closing.book(position, -fee, 'fee');
    return fee;
  };

  /** Creates a position without a size, which `increase` then opens. */
  const createPosition = (terms: PositionTerms, side: Position['side'], price: Money): Position => ({
    ...terms,
    id: createId(),
    side,
    size: 0n,
    entry: price,
    grossProfit: 0n,
    netProfit: 0n,
    funding: 0n,
    payments: 0,
    closed: { size: 0n, value: 0n },
    liquidated: { size: 0n, value: 0n, fee: 0n },
    time: events.now(),
  });

  /**
   * Trades at a price: buys a positive `size`, and sells a negative one. Closes the existing position first if it has the other
   * direction, and opens a position with the rest. Returns the total fee, and the opened position or else the closed one.
   */
  const trade = (
    terms: PositionTerms,
    existingPosition: Position | undefined,
    size: Money,
    price: Money,
    feeRate: Money = futuresFee.taker,
  ) => {
    const side = size > 0n ? 'LONG' : 'SHORT';
    const isOpposite = existingPosition && existingPosition.size > 0n !== size > 0n;
    if (!isOpposite) {
      const position = existingPosition ?? createPosition(terms, side, price);
      // The orders of a grid that follows a rising price can shrink to 0. Such a trade opens nothing.
      if (!size) {
        changed(terms.owner);
        return { fee: 0n, position };
      }
      if (!openPositions.has(position)) awaitFunding(position);
      const fee = increase(position, size, price, feeRate);
      reportChanges([position]);
      return { fee, position };
    }
    const closedQuantity = minOf(absolute(size), absolute(existingPosition.size));
    const closingFee = reduce(existingPosition, closedQuantity, price, feeRate);
    const openedSize = size > 0n ? size - closedQuantity : size + closedQuantity;
    if (!openedSize) {
      reportChanges([existingPosition]);
      return { fee: closingFee, position: existingPosition };
    }
    const position = createPosition(terms, side, price);
    awaitFunding(position);
    const openingFee = increase(position, openedSize, price, feeRate);
    reportChanges([existingPosition, position]);
    return { fee: closingFee + openingFee, position };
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
    /** Called by `createFutures`, as orders need positions, and not the other way around. */
    setReservedMargin: (newReservedMarginOf: ReservedMargin) => {
      reservedMarginOf = newReservedMarginOf;
    },
    accountOf,
    pushAccount,
    changed,
    markOf,
    valueOf,
    openGainOf: unrealizedProfitOf,
    onCost: closing.onCost,
    /** Calls the listener with each closed position. Returns the function to remove it. */
    onEnd: (listener: (position: Position) => void) => {
      endListeners.add(listener);
      return () => endListeners.delete(listener);
    },
  };
};

export type Positions = ReturnType<typeof createPositions>;
