// Simulates the leverage limits of futures pairs.

import { type Pair, pairs } from '../../market/pairs';
import { formatMoney, type Money, money, multiply } from '../money';

/** Risk tier of a pair. Larger positions allow less leverage and need a higher rate of maintenance margin. */
export interface Tier {
  highestLeverage: number;
  /** The largest position value of the tier, in the quote coin. Only price changes can take a position beyond the last tier. */
  maxValue: Money;
  /** Maintenance margin as a part of the position value. */
  rate: Money;
  /** Subtracted from the maintenance margin, so that it is continuous between tiers. */
  deduction: Money;
}

/** Tiers of the most traded pairs, with values in USDT. */
const standardTiers = [
  { highestLeverage: 100, maxValue: 100_000, rate: '0.005' },
  { highestLeverage: 50, maxValue: 500_000, rate: '0.01' },
  { highestLeverage: 20, maxValue: 2_000_000, rate: '0.025' },
  { highestLeverage: 10, maxValue: 10_000_000, rate: '0.05' },
  { highestLeverage: 5, maxValue: 50_000_000, rate: '0.1' },
];
/** Pairs with a lower daily volume in USDT start at the second or third tier. */
const minVolumes = [300_000_000, 10_000_000];

const cached = new Map<Pair, readonly Tier[]>();

/** Tiers of a pair, the highest leverage first, with values in its quote coin. */
export const tiersOf = (pair: Pair): readonly Tier[] => {
  const cachedTiers = cached.get(pair);
  if (cachedTiers) return cachedTiers;
  const quotePrice = pairs.find(({ symbol }) => symbol === `${pair.quote}/USDT`)?.middle ?? 1;
  const volume = pair.middle * pair.volume * quotePrice;
  let previousTier = { maxValue: 0n, rate: 0n, deduction: 0n };
  const tiers = standardTiers
    .slice(minVolumes.filter((minVolume) => volume < minVolume).length)
    .map((row) => {
      const rate = money(row.rate);
      const deduction = previousTier.rate
        ? previousTier.deduction + multiply(previousTier.maxValue, rate - previousTier.rate)
        : 0n;
      previousTier = {
        maxValue: money(String(Number((row.maxValue / quotePrice).toPrecision(3)))),
        rate,
        deduction,
      };
      return { highestLeverage: row.highestLeverage, ...previousTier };
    });
  cached.set(pair, tiers);
  return tiers;
};

const tierFor = (pair: Pair, value: Money): Tier => {
  const tiers = tiersOf(pair);
  return tiers.find(({ maxValue }) => value <= maxValue) ?? tiers.at(-1)!;
};

export const highestLeverageOf = (pair: Pair): number => tiersOf(pair)[0]?.highestLeverage ?? 1;

/** The largest position value at a leverage. */
export const maxPositionValueAt = (pair: Pair, leverage: number): Money =>
  tiersOf(pair).findLast(({ highestLeverage }) => highestLeverage >= leverage)?.maxValue ?? 0n;

/** Maintenance margin of a position with this value. */
export const maintenanceOf = (pair: Pair, value: Money): Money => {
  const { rate, deduction } = tierFor(pair, value);
  return multiply(value, rate) - deduction;
};

/**
 * Liquidation price of a position, at which margin and unrealized loss leave only the maintenance margin; 0 if there is none.
 * `size` is negative for short positions.
 */
export const positionLiquidationPrice = (pair: Pair, size: Money, entry: Money, margin: Money): Money => {
  const quantity = size < 0n ? -size : size;
  const one = money(1);
  const tiers = tiersOf(pair);
  // Solves this equation for `price`. The profit of short positions is `quantity * (entry - price)` instead.
  //   margin + quantity * (price - entry) = quantity * price * rate - deduction
  // Rate and deduction depend on the position's value at that price, so each tier is tried.
  for (const { maxValue, rate, deduction } of tiers) {
    // The divisor is a product of two `Money` values, so the dividend is scaled by `one` twice.
    const price =
      size > 0n
        ? ((multiply(quantity, entry) - margin - deduction) * one * one) / (quantity * (one - rate))
        : ((multiply(quantity, entry) + margin + deduction) * one * one) / (quantity * (one + rate));
    if (price <= 0n) return 0n;
    if (multiply(price, quantity) <= maxValue || maxValue === tiers.at(-1)?.maxValue) return price;
  }
  return 0n;
};

/** Response record of a pair's tiers, the highest leverage last. */
export const tiersToWire = (pair: Pair) => ({
  symbol: pair.symbol,
  rows: tiersOf(pair)
    .map(({ highestLeverage, maxValue, rate, deduction }, i, tiers) => ({
      row_num: i + 1,
      max_leverage: highestLeverage,
      notional_min: formatMoney(tiers[i - 1]?.maxValue ?? 0n),
      notional_limit: formatMoney(maxValue),
      maint_margin_ratio: formatMoney(rate),
      quick_deduction: formatMoney(deduction),
    }))
    .toReversed(),
});
