import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, divide, formatMoney, type Money, multiply, sumOf } from '../money';
import { futuresLedgerAccount, gainAt, marginAccountOf, type Position, positionToWire } from './position';
import { lastPriceOf, maintenanceOf } from './tiers';

interface Known {
  heldBy: (owner: LedgerAccount) => Position[];
  markOf: (pair: Pair) => Money;
  valueOf: (position: Position) => Money;
  availableOf: (userId: string, coin: string) => Money;
}

/** Fields of a changed position in the private stream. All others are only part of the full account record. */
export const changedToWire = (position: Position, value: Money) => ({
  ...positionToWire(position),
  qty: formatMoney(position.size),
  maint_margin: formatMoney(maintenanceOf(position.pair, value)),
});

/** Factor by which a price is assumed never to rise. */
const maxPriceFactor = 1000n;

/**
 * Price nearest to the current one at which a long and a short position in the same pair use up their margin together; 0 if
 * there is none. `leftAt` has a single maximum, so a bisection on each side finds it.
 */
const nearestLiquidation = (leftAt: (price: Money) => Money, now: Money): Money => {
  const liquidationTowards = (far: Money): Money[] => {
    if (leftAt(far) > 0n) return [];
    let [safe, liquidated] = [now, far];
    for (let halvings = 0; halvings < 60; halvings += 1) {
      const middle = (safe + liquidated) / 2n;
      if (leftAt(middle) > 0n) safe = middle;
      else liquidated = middle;
    }
    return [liquidated];
  };
  const candidates = [...liquidationTowards(0n), ...liquidationTowards(now * maxPriceFactor)];
  return candidates.toSorted((a, b) => (absolute(a - now) < absolute(b - now) ? -1 : 1))[0] ?? 0n;
};

/** Response record of a user's futures account: its positions, and a balance for each coin. */
export const accountRecordOf = ({ ledger }: ExchangeCore, userId: string, known: Known) => {
  const { heldBy, markOf, valueOf, availableOf } = known;
  const account = futuresLedgerAccount(userId);
  const held = heldBy(account);
  const openGain = (position: Position) => gainAt(position, markOf(position.pair));
  const maintenanceFor = (position: Position) => maintenanceOf(position.pair, valueOf(position));

  /** Positions that share the margin with this one, including itself. */
  const sharingMarginWith = (position: Position) =>
    held.filter(
      (other) =>
        other.pair.quote === position.pair.quote && marginAccountOf(other) === marginAccountOf(position),
    );

  /** Liquidation price of a position, assuming that the prices of other pairs don't change. */
  const liquidationPriceOf = (position: Position) => {
    const { pair, size, entry } = position;
    const sharing = sharingMarginWith(position);
    const others = sharing.filter((other) => other.pair !== pair);
    const left =
      ledger.balance(marginAccountOf(position), pair.quote) +
      sumOf(others, (other) => openGain(other) - maintenanceFor(other));
    const samePair = sharing.filter((other) => other.pair === pair);
    if (samePair.length === 1) return lastPriceOf(pair, size, entry, left);
    const leftAt = (price: Money) =>
      left +
      sumOf(samePair, (one) => gainAt(one, price) - maintenanceOf(pair, multiply(price, absolute(one.size))));
    return nearestLiquidation(leftAt, markOf(pair));
  };

  /** Maintenance margin relative to equity. Cross positions share it, as they are liquidated together. */
  const marginRateOf = (position: Position) => {
    const sharing = sharingMarginWith(position);
    const equity = ledger.balance(marginAccountOf(position), position.pair.quote) + sumOf(sharing, openGain);
    return equity > 0n ? divide(sumOf(sharing, maintenanceFor), equity) : 0n;
  };

  const toWire = (position: Position) => {
    const { pair, leverage, isIsolated, size, entry } = position;
    const [value, gain] = [valueOf(position), openGain(position)];
    const opened = multiply(entry, absolute(size)) / BigInt(leverage);
    return {
      ...changedToWire(position, value),
      leverage: String(leverage),
      maint_price: formatMoney(liquidationPriceOf(position)),
      init_margin: formatMoney(value / BigInt(leverage)),
      /** Margin that only this position uses. */
      isolated_margin: isIsolated ? formatMoney(ledger.balance(marginAccountOf(position), pair.quote)) : '0',
      margin_rate: formatMoney(marginRateOf(position)),
      value: formatMoney(value),
      unrealized_pnl: formatMoney(gain),
      unrealized_pnl_rate: formatMoney(opened ? divide(gain, opened) : 0n),
    };
  };

  const coins = new Set([
    ...ledger.coinsOf(account).map(([coin]) => coin),
    ...held.map(({ pair }) => pair.quote),
  ]);
  return {
    positions: held.map(toWire),
    balances: [...coins].map((coin) => {
      const balance = ledger.balance(account, coin);
      const positions = held.filter(({ pair }) => pair.quote === coin);
      const isolated = positions.filter(({ isIsolated }) => isIsolated);
      const gain = sumOf(positions, openGain);
      const isolatedGain = sumOf(isolated, openGain);
      const margins = sumOf(isolated, (position) => ledger.balance(marginAccountOf(position), coin));
      return {
        coin,
        free: formatMoney(balance > 0n ? balance : 0n),
        debts: formatMoney(balance < 0n ? balance : 0n),
        // Profit of isolated positions is not available as margin for others.
        unrealized_pnl: formatMoney(gain - isolatedGain),
        assets: formatMoney(balance + gain + margins),
        available: formatMoney(availableOf(userId, coin)),
      };
    }),
  };
};
