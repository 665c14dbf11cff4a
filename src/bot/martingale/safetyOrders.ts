import { isPositive } from '@/bot/isPositive';
import type { LimitedPair } from '@/bot/orderSize/limits';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { maxSafetyOrders } from './fields';
import { calculateMartingaleMinInvest, MartingaleVolumeScaleDefault } from './minimum';

// A martingale bot starts with a first order. Each time the price moves against it by a certain step, it adds a "safety order",
// which improves the average price. The "volume scale" is the factor by which each safety order is larger than the last one.

/** Risk by the size of the first order: the smaller it is, the less is invested at the start. */
export const riskLevels = {
  low: 'risk_level_low',
  medium: 'risk_level_medium',
  high: 'risk_level_high',
} as const;

/**
 * Sum of the first order and `count` safety orders, as a multiple of the first order. The first safety order has the same size:
 * with three of them and a scale of 2, the orders are 1, 1, 2 and 4, so the sum is 8.
 */
const totalSizeOf = (count: number, scale: SafeDecimal): SafeDecimal => {
  if (scale.equals(1)) return new SafeDecimal(count + 1);
  // Sum of a geometric series: 1 + scale + scale² and so on.
  const safetyOrdersSize = new SafeDecimal(1).minus(scale.pow(count)).div(new SafeDecimal(1).minus(scale));
  return safetyOrdersSize.plus(1).toDecimalPlaces(1, SafeDecimal.ROUND_DOWN);
};

const levelOf = (totalSize: SafeDecimal): keyof typeof riskLevels => {
  if (totalSize.greaterThan(1000)) return 'low';
  return totalSize.greaterThan(100) ? 'medium' : 'high';
};

/** For each number of safety orders, the fraction that remains for the first order. An empty scale is replaced by the default. */
export const safetyOrderRows = (volumeScale: string, max: number) =>
  Array.from({ length: Number.isFinite(max) ? max : 0 }, (_, i) => {
    const totalSize = totalSizeOf(i + 1, new SafeDecimal(volumeScale || MartingaleVolumeScaleDefault));
    return {
      safetyOrders: String(i + 1),
      initialBuy: `1/${totalSize.toFixed()}`,
      riskLevel: levelOf(totalSize),
    };
  });

export interface VolumeScaleRow {
  volumeScale: string;
  maxSafeOrder: number;
}

/**
 * The most safety orders that an investment allows at common volume scales. Omits scales for which it is too small, and all of
 * them if the limits of the pair are unknown.
 */
export const volumeScaleRowsFor = (pair: LimitedPair, invest: string, price: Numeric): VolumeScaleRow[] =>
  ['1', '1.2', '1.5', '2', '3'].flatMap((volumeScale) => {
    const isAllowed = (count: number) => {
      const minInvest = calculateMartingaleMinInvest(pair, count, volumeScale, price);
      return isPositive(minInvest) && !new SafeDecimal(minInvest).greaterThan(invest);
    };
    let maxSafeOrder = 0;
    while (maxSafeOrder < maxSafetyOrders && isAllowed(maxSafeOrder + 1)) maxSafeOrder += 1;
    return maxSafeOrder ? [{ volumeScale, maxSafeOrder }] : [];
  });
