import { SafeDecimal } from '@/network/number/SafeDecimal';
import { MartingaleVolumeScaleDefault } from './minimum';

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
