import type { Pair } from '../../market/pairs';
import type { Core } from '../core';
import type { Purse } from '../ledger';
import { type Money, over, sumOf, textOf } from '../money';
import { gainAt, type Position, positionToWire, purseOf, traderPurse } from './position';
import { lastPriceOf, maintenanceOf } from './tiers';

interface Known {
  heldBy: (owner: Purse) => Position[];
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

/** A user's futures account as it travels: its positions, and a balance for each coin. */
export const accountRecordOf = ({ ledger }: Core, userId: string, known: Known) => {
  const { heldBy, markOf, valueOf, availableOf } = known;
  const account = traderPurse(userId);
  const held = heldBy(account);
  const openGain = (position: Position) => gainAt(position, markOf(position.pair));
  const maintenanceFor = (position: Position) => maintenanceOf(position.pair, valueOf(position));

  /** The price at which a position alone would bring the money under it to an end. */
  const endPriceOf = (position: Position) => {
    const { pair, size, entry } = position;
    const purse = purseOf(position);
    const others = held.filter(
      (other) => other !== position && other.pair.quote === pair.quote && purseOf(other) === purse,
    );
    const left = sumOf(others, (other) => openGain(other) - maintenanceFor(other));
    return lastPriceOf(pair, size, entry, ledger.balance(purse, pair.quote) + left);
  };

  const toWire = (position: Position) => {
    const { pair, leverage, isIsolated } = position;
    const [value, gain] = [valueOf(position), openGain(position)];
    const margin = value / BigInt(leverage);
    const assets = ledger.balance(purseOf(position), pair.quote) + gain;
    return {
      ...changedToWire(position, value),
      leverage: String(leverage),
      maint_price: textOf(endPriceOf(position)),
      init_margin: textOf(margin),
      /** What lies under it alone. */
      isolated_margin: isIsolated ? textOf(assets - gain) : '0',
      margin_rate: textOf(assets > 0n ? over(maintenanceFor(position), assets) : 0n),
      value: textOf(value),
      unrealized_pnl: textOf(gain),
      unrealized_pnl_rate: textOf(margin ? over(gain, margin) : 0n),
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
        // Isolated positions can't help the others.
        unrealized_pnl: textOf(gain - isolatedGain),
        assets: textOf(balance + gain + margins),
        available: textOf(availableOf(userId, coin)),
      };
    }),
  };
};
