// Simulates the settings of futures accounts.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { absolute } from '../money';
import { marginAccountOf } from './position';
import type { Positions } from './positions';
import { highestLeverageOf, maxPositionValueAt } from './tiers';

/**
 * Keeps each user's position mode, leverages and isolated pairs in memory, and guards every change
 * against the user's open positions, orders and balance. A setter does its checks first and throws
 * before it writes a setting or moves money, so a rejected request changes neither. Leverage and
 * margin changes also move money in the ledger between the owner's account and that of an isolated
 * position, then push the account, which restarts its margin watches.
 */
interface Settings {
  /** BUYSELL is one-way mode, OPENCLOSE is hedge mode. */
  mode: 'BUYSELL' | 'OPENCLOSE';
  leverages: Map<string, number>;
  /** Symbols of pairs in isolated margin mode. */
  isolated: Set<string>;
}

const defaultLeverage = 10;

/** Settings of a user's futures account. `hasOpenOrders` checks one pair, or all. */
export const createSettings = (
  { ledger }: ExchangeCore,
  positions: Positions,
  hasOpenOrders: (userId: string, pair?: Pair) => boolean,
) => {
  const settings = new Map<string, Settings>();
  // Stores the defaults on first access, even for a mere read, because the setters modify the
  // returned object in place and their changes would otherwise be lost.
  const of = (userId: string): Settings => {
    const userSettings = settings.get(userId) ?? {
      mode: 'BUYSELL',
      leverages: new Map(),
      isolated: new Set(),
    };
    settings.set(userId, userSettings);
    return userSettings;
  };
  // Compares pairs by identity, unlike the settings, which use the symbol. In hedge mode the
  // result can hold both a long and a short position.
  const positionsIn = (userId: string, pair: Pair) =>
    positions.of(userId).filter((position) => position.pair === pair);
  const leverageOf = (userId: string, pair: Pair) => of(userId).leverages.get(pair.symbol) ?? defaultLeverage;
  const isIsolated = (userId: string, { symbol }: Pair) => of(userId).isolated.has(symbol);

  return {
    of,
    leverageOf,
    isIsolated,
    setLeverage: (userId: string, pair: Pair, leverage: number) => {
      // The integer check also rejects NaN and fractions, on which `BigInt(leverage)` below would
      // throw; the lower bound prevents a division by zero.
      if (!(Number.isInteger(leverage) && leverage >= 1 && leverage <= highestLeverageOf(pair)))
        throw new RejectedRequestError(-2021, 'invalid leverage');
      const openPositions = positionsIn(userId, pair);
      if (openPositions.some((position) => positions.valueOf(position) > maxPositionValueAt(pair, leverage)))
        throw new RejectedRequestError(-2024, 'the position is too large for this leverage');
      // A lower leverage needs more margin for open positions.
      const missingMargins = openPositions.map((position) => {
        // With a value of 1000 and a change of leverage from 10 to 5, a cross position needs 200
        // instead of 100, so 100 is missing. At leverage 20 nothing is missing, and surplus margin
        // stays in an isolated position's account.
        const margin = positions.valueOf(position) / BigInt(leverage);
        const currentMargin = position.isIsolated
          ? ledger.balance(marginAccountOf(position), pair.quote)
          : positions.valueOf(position) / BigInt(position.leverage);
        return { position, amount: margin > currentMargin ? margin - currentMargin : 0n };
      });
      // The available balance already excludes the margin used at the old leverage, so only the
      // increase is compared with it. This must run before any position gets its new leverage.
      if (
        missingMargins.reduce((sum, { amount }) => sum + amount, 0n) >
        positions.availableOf(userId, pair.quote)
      )
        throw new RejectedRequestError(-2010, 'insufficient balance');
      // Cross positions use the account's whole balance, so they need no transfer.
      for (const { position, amount } of missingMargins) {
        if (position.isIsolated)
          ledger.move(position.owner, marginAccountOf(position), pair.quote, amount, 'margin', position.id);
        position.leverage = leverage;
      }
      of(userId).leverages.set(pair.symbol, leverage);
      positions.pushAccount(userId);
    },
    setMode: (userId: string, mode: Settings['mode']) => {
      // Repeating the current mode succeeds even while positions are open.
      if (mode === of(userId).mode) return;
      if (positions.of(userId).length || hasOpenOrders(userId))
        throw new RejectedRequestError(-2022, 'positions or orders are open');
      of(userId).mode = mode;
    },
    setIsolated: (userId: string, pair: Pair, shouldBeIsolated: boolean) => {
      if (shouldBeIsolated === isIsolated(userId, pair)) return;
      if (positionsIn(userId, pair).length || hasOpenOrders(userId, pair))
        throw new RejectedRequestError(-2022, 'positions or orders are open');
      const { isolated } = of(userId);
      if (shouldBeIsolated) isolated.add(pair.symbol);
      else isolated.delete(pair.symbol);
    },
    /** Adds margin to an isolated position; a negative amount removes it. */
    addMargin: (userId: string, positionId: string, amount: bigint) => {
      const position = positions.of(userId).find(({ id }) => id === positionId);
      // An unknown id and a cross position end in the same rejection.
      if (!position?.isIsolated) throw new RejectedRequestError(-2026, 'no isolated position');
      const { owner, pair, leverage } = position;
      const marginAccount = marginAccountOf(position);
      const gain = positions.openGainOf(position);
      // Profit doesn't count as margin, losses reduce it.
      const removableMargin =
        ledger.balance(marginAccount, pair.quote) +
        (gain < 0n ? gain : 0n) -
        positions.valueOf(position) / BigInt(leverage);
      const isAdding = amount > 0n;
      // An isolated position worth 1000 at leverage 10, with 600 in its margin account and a loss
      // of 50, can give back 600 - 50 - 100 = 450. The limit can be negative, and then every
      // removal is rejected.
      const maxAmount = isAdding ? positions.availableOf(userId, pair.quote) : removableMargin;
      if (absolute(amount) > maxAmount) throw new RejectedRequestError(-2010, 'insufficient balance');
      const [from, to] = isAdding ? [owner, marginAccount] : [marginAccount, owner];
      // Only `transfer` entries appear in the position's list of margin transfers. Automatic ones are recorded as `margin`.
      ledger.move(from, to, pair.quote, absolute(amount), 'transfer', positionId);
      positions.pushAccount(userId);
    },
  };
};
export type FuturesSettings = ReturnType<typeof createSettings>;
