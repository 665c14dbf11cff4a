import { isPositive } from '@/bot/isPositive';
import type { LimitedPair } from '@/bot/orderSize/limits';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { maxSafetyOrders } from './fields';
import { calculateMartingaleMinInvest, MartingaleVolumeScaleDefault } from './minimum';

/** Risk by the size of the first order: the smaller it is, the less is invested at the start. */
export const riskLevels = {
  low: 'risk_level_low',
  medium: 'risk_level_medium',
  high: 'risk_level_high',
} as const;

/**
 * Sum of all orders, as a multiple of the first one. The first safety order has the same size, each further one is larger by the
 * factor `scale`.
 */
const totalSizeOf = (count: number, scale: SafeDecimal): SafeDecimal =>
  scale.equals(1)
    ? new SafeDecimal(count + 1)
    : new SafeDecimal(1)
        .minus(scale.pow(count))
        .div(new SafeDecimal(1).minus(scale))
        .plus(1)
        .toDecimalPlaces(1, SafeDecimal.ROUND_DOWN);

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

export interface MaxSafetyOrders {
  volumeScale: string;
  maxSafeOrder: number;
}

/**
 * The most safety orders that an investment allows at common volume scales. Omits scales for which it is too small, and all of
 * them if the limits of the pair are unknown.
 */
export const maxSafetyOrdersFor = (pair: LimitedPair, invest: string, price: Numeric): MaxSafetyOrders[] =>
  ['1', '1.2', '1.5', '2', '3'].flatMap((volumeScale) => {
    const isAllowed = (count: number) => {
      const minInvest = calculateMartingaleMinInvest(pair, count, volumeScale, price);
      return isPositive(minInvest) && !new SafeDecimal(minInvest).greaterThan(invest);
    };
    let maxSafeOrder = 0;
    while (maxSafeOrder < maxSafetyOrders && isAllowed(maxSafeOrder + 1)) maxSafeOrder += 1;
    return maxSafeOrder ? [{ volumeScale, maxSafeOrder }] : [];
  });
