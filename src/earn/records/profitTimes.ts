import { earnsNothing } from '@/earn/products/yearlyRates';
import type { EarnProduct } from '@/earn/terms';

/** End of the period that contains `time`. Periods are counted from 1970 on, so days end at midnight UTC. */
const endOfPeriod = (time: number, period: number) => (Math.floor(time / period) + 1) * period;

/**
 * When a new investment starts earning, and when its first profit is paid. Undefined if the product lacks this information, or
 * earns nothing at the current funding rate.
 */
export const profitTimes = (
  product: EarnProduct,
  currentTime: number,
): { start: number; firstProfit?: number } | undefined => {
  if (earnsNothing(product)) return undefined;
  const { profit_effective_time, profit_info } = product;
  // `profit_effect_duration` is the delay until the first payment if the product has a fixed start, and else until the start.
  const { profit_effect_duration: delaySeconds, profit_issue_duration: periodSeconds } = profit_info ?? {};
  if (profit_effective_time !== undefined)
    return {
      start: profit_effective_time,
      firstProfit: delaySeconds === undefined ? undefined : profit_effective_time + delaySeconds * 1000,
    };
  if (!periodSeconds || delaySeconds === undefined) return undefined;
  const start = currentTime + delaySeconds * 1000;
  return { start, firstProfit: endOfPeriod(start, periodSeconds * 1000) };
};
