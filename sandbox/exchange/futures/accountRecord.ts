// Creates the record of a simulated futures account.

import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, divide, formatMoney, type Money, multiply, sumOf } from '../money';
import { futuresLedgerAccount, marginAccountOf, type Position, positionToWire, profitAt } from './position';
import { positionLiquidationPrice, maintenanceOf } from './tiers';

/** Functions that `createPositions` provides. */
interface PositionFunctions {
  /** Open positions of a futures account. */
  heldBy: (owner: LedgerAccount) => Position[];
  /** Mark price of a pair. */
  markOf: (pair: Pair) => Money;
  /** Value of a position at the mark price. */
  valueOf: (position: Position) => Money;
  /** Balance that can be used as margin for new positions. */
  availableOf: (userId: string, coin: string) => Money;
}

/** Fields of a changed position in the private stream. All others are only part of the full account record. */
export const changedToWire = (position: Position, value: Money) => ({
  ...positionToWire(position),
  qty: formatMoney(position.size),
  maint_margin: formatMoney(maintenanceOf(position.pair, value)),
});

/** Liquidation prices are searched up to this multiple of the current price. */
const maxSearchFactor = 1000n;

/**
 * Price nearest to the current one at which a long and a short position in the same pair use up their margin together; 0 if
 * there is none. `remainingMarginAt` has a single maximum, so a bisection on each side finds it.
 */
const nearestLiquidation = (remainingMarginAt: (price: Money) => Money, currentPrice: Money): Money => {
  const liquidationTowards = (limitPrice: Money): Money[] => {
    if (remainingMarginAt(limitPrice) > 0n) return [];
    let [safe, liquidated] = [currentPrice, limitPrice];
    for (let halvings = 0; halvings < 60; halvings += 1) {
      const middle = (safe + liquidated) / 2n;
      if (remainingMarginAt(middle) > 0n) safe = middle;
      else liquidated = middle;
    }
    return [liquidated];
  };
  const candidates = [...liquidationTowards(0n), ...liquidationTowards(currentPrice * maxSearchFactor)];
  return (
    candidates.toSorted((a, b) => (absolute(a - currentPrice) < absolute(b - currentPrice) ? -1 : 1))[0] ?? 0n
  );
};

/** Response record of a user's futures account: its positions, and a balance for each coin. */
export const accountRecordOf = (
  { ledger }: ExchangeCore,
  userId: string,
  positionFunctions: PositionFunctions,
) => {
  const { heldBy, markOf, valueOf, availableOf } = positionFunctions;
  const account = futuresLedgerAccount(userId);
  const openPositions = heldBy(account);
  const unrealizedProfitOf = (position: Position) => profitAt(position, markOf(position.pair));
  const maintenanceFor = (position: Position) => maintenanceOf(position.pair, valueOf(position));

  /** Positions that share the margin with this one, including itself. */
  const sharingMarginWith = (position: Position) =>
    openPositions.filter(
      (other) =>
        other.pair.quote === position.pair.quote && marginAccountOf(other) === marginAccountOf(position),
    );

  /** Liquidation price of a position, assuming that the prices of other pairs don't change. */
  const liquidationPriceOf = (position: Position) => {
    const { pair, size, entry } = position;
    const sharing = sharingMarginWith(position);
    const otherPairs = sharing.filter((other) => other.pair !== pair);
    const sharedMargin =
      ledger.balance(marginAccountOf(position), pair.quote) +
      sumOf(otherPairs, (other) => unrealizedProfitOf(other) - maintenanceFor(other));
    const samePair = sharing.filter((other) => other.pair === pair);
    if (samePair.length === 1) return positionLiquidationPrice(pair, size, entry, sharedMargin);
    const remainingMarginAt = (price: Money) =>
      sharedMargin +
      sumOf(
        samePair,
        (positionInPair) =>
          profitAt(positionInPair, price) -
          maintenanceOf(pair, multiply(price, absolute(positionInPair.size))),
      );
    return nearestLiquidation(remainingMarginAt, markOf(pair));
  };

  /** Maintenance margin relative to equity. Cross positions share it, as they are liquidated together. */
  const marginRateOf = (position: Position) => {
    const sharing = sharingMarginWith(position);
    const equity =
      ledger.balance(marginAccountOf(position), position.pair.quote) + sumOf(sharing, unrealizedProfitOf);
    return equity > 0n ? divide(sumOf(sharing, maintenanceFor), equity) : 0n;
  };

  const toWire = (position: Position) => {
    const { pair, leverage, isIsolated, size, entry } = position;
    const [value, unrealizedProfit] = [valueOf(position), unrealizedProfitOf(position)];
    const initialMargin = multiply(entry, absolute(size)) / BigInt(leverage);
    return {
      ...changedToWire(position, value),
      leverage: String(leverage),
      maint_price: formatMoney(liquidationPriceOf(position)),
      // At the mark price, unlike `initialMargin`.
      init_margin: formatMoney(value / BigInt(leverage)),
      /** Margin that only this position uses. */
      isolated_margin: isIsolated ? formatMoney(ledger.balance(marginAccountOf(position), pair.quote)) : '0',
      margin_rate: formatMoney(marginRateOf(position)),
      value: formatMoney(value),
      unrealized_pnl: formatMoney(unrealizedProfit),
      unrealized_pnl_rate: formatMoney(initialMargin ? divide(unrealizedProfit, initialMargin) : 0n),
    };
  };

  const coins = new Set([
    ...ledger.coinsOf(account).map(([coin]) => coin),
    ...openPositions.map(({ pair }) => pair.quote),
  ]);
  return {
    positions: openPositions.map(toWire),
    balances: [...coins].map((coin) => {
      const balance = ledger.balance(account, coin);
      const positions = openPositions.filter(({ pair }) => pair.quote === coin);
      const isolated = positions.filter(({ isIsolated }) => isIsolated);
      const unrealizedProfit = sumOf(positions, unrealizedProfitOf);
      const isolatedProfit = sumOf(isolated, unrealizedProfitOf);
      const isolatedMargins = sumOf(isolated, (position) => ledger.balance(marginAccountOf(position), coin));
      return {
        coin,
        free: formatMoney(balance > 0n ? balance : 0n),
        // Negative, as the app adds it to `free`.
        debts: formatMoney(balance < 0n ? balance : 0n),
        // Profit of isolated positions is not available as margin for others.
        unrealized_pnl: formatMoney(unrealizedProfit - isolatedProfit),
        assets: formatMoney(balance + unrealizedProfit + isolatedMargins),
        available: formatMoney(availableOf(userId, coin)),
      };
    }),
  };
};
