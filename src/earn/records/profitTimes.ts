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
  const { profit_effect_duration: delaySeconds, profit_issue_duration: periodSeconds } = profit_info ?? {};
  // The product starts at a fixed time. Here, the delay is the time from that start to the first payment.
  if (profit_effective_time !== undefined)
    return {
      start: profit_effective_time,
      firstProfit: delaySeconds === undefined ? undefined : profit_effective_time + delaySeconds * 1000,
    };
  // Other products start some time after the investment. Here, the delay is that time.
  if (!periodSeconds || delaySeconds === undefined) return undefined;
  const start = currentTime + delaySeconds * 1000;
  return { start, firstProfit: endOfPeriod(start, periodSeconds * 1000) };
};
