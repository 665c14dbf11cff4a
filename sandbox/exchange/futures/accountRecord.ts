import type { Pair } from '../../market/pairs';
import type { Core } from '../core';
import type { LedgerAccount } from '../ledger';
import { absolute, type Money, over, sumOf, textOf, times } from '../money';
import { futuresLedgerAccount, gainAt, type Position, positionToWire, purseOf } from './position';
import { lastPriceOf, maintenanceOf } from './tiers';

interface Known {
  heldBy: (owner: LedgerAccount) => Position[];
  markOf: (pair: Pair) => Money;
  valueOf: (position: Position) => Money;
  availableOf: (userId: string, coin: string) => Money;
}

/** What the stream tells of a position that has changed. All else follows from the whole account, and is told with that. */
export const changedToWire = (position: Position, value: Money) => ({
  ...positionToWire(position),
  qty: textOf(position.size),
  maint_margin: textOf(maintenanceOf(position.pair, value)),
});

/** Far above all prices that a pair will see. */
const outOfSight = 1000n;

/**
 * The price nearest to that of now at which the money under a long and a short has come to its end; 0 where it never does. From
 * its highest, it only falls to either side.
 */
const nearestEnd = (leftAt: (price: Money) => Money, now: Money): Money => {
  const endTowards = (far: Money): Money[] => {
    if (leftAt(far) > 0n) return [];
    let [safe, lost] = [now, far];
    for (let halvings = 0; halvings < 60; halvings += 1) {
      const middle = (safe + lost) / 2n;
      if (leftAt(middle) > 0n) safe = middle;
      else lost = middle;
    }
    return [lost];
  };
  const ends = [...endTowards(0n), ...endTowards(now * outOfSight)];
  return ends.toSorted((a, b) => (absolute(a - now) < absolute(b - now) ? -1 : 1))[0] ?? 0n;
};

/** A user's futures account as it travels: its positions, and a balance for each coin. */
export const accountRecordOf = ({ ledger }: Core, userId: string, known: Known) => {
  const { heldBy, markOf, valueOf, availableOf } = known;
  const account = futuresLedgerAccount(userId);
  const held = heldBy(account);
  const openGain = (position: Position) => gainAt(position, markOf(position.pair));
  const maintenanceFor = (position: Position) => maintenanceOf(position.pair, valueOf(position));

  /** All that stand on the same money as a position. */
  const standingWith = (position: Position) =>
    held.filter((other) => other.pair.quote === position.pair.quote && purseOf(other) === purseOf(position));

  /** The price at which a pair alone would bring the money under its positions to an end. */
  const endPriceOf = (position: Position) => {
    const { pair, size, entry } = position;
    const standing = standingWith(position);
    const others = standing.filter((other) => other.pair !== pair);
    const left =
      ledger.balance(purseOf(position), pair.quote) +
      sumOf(others, (other) => openGain(other) - maintenanceFor(other));
    const moving = standing.filter((other) => other.pair === pair);
    if (moving.length === 1) return lastPriceOf(pair, size, entry, left);
    const leftAt = (price: Money) =>
      left +
      sumOf(moving, (one) => gainAt(one, price) - maintenanceOf(pair, times(price, absolute(one.size))));
    return nearestEnd(leftAt, markOf(pair));
  };

  /** How much of the money under a position must be left: cross positions come to their end together. */
  const marginRateOf = (position: Position) => {
    const standing = standingWith(position);
    const equity = ledger.balance(purseOf(position), position.pair.quote) + sumOf(standing, openGain);
    return equity > 0n ? over(sumOf(standing, maintenanceFor), equity) : 0n;
  };

  const toWire = (position: Position) => {
    const { pair, leverage, isIsolated, size, entry } = position;
    const [value, gain] = [valueOf(position), openGain(position)];
    const opened = times(entry, absolute(size)) / BigInt(leverage);
    return {
      ...changedToWire(position, value),
      leverage: String(leverage),
      maint_price: textOf(endPriceOf(position)),
      init_margin: textOf(value / BigInt(leverage)),
      /** The money that lies under this position alone. */
      isolated_margin: isIsolated ? textOf(ledger.balance(purseOf(position), pair.quote)) : '0',
      margin_rate: textOf(marginRateOf(position)),
      value: textOf(value),
      unrealized_pnl: textOf(gain),
      unrealized_pnl_rate: textOf(opened ? over(gain, opened) : 0n),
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
      const margins = sumOf(isolated, (position) => ledger.balance(purseOf(position), coin));
      return {
        coin,
        free: textOf(balance > 0n ? balance : 0n),
        debts: textOf(balance < 0n ? balance : 0n),
        // What isolated positions have gained can't help the others.
        unrealized_pnl: textOf(gain - isolatedGain),
        assets: textOf(balance + gain + margins),
        available: textOf(availableOf(userId, coin)),
      };
    }),
  };
};
