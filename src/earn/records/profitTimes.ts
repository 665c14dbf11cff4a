import type { EarnProduct } from '@/earn/terms';

/** The first time behind another at which a period ends; all periods are counted from midnight UTC. */
const endOfPeriod = (time: number, period: number) => (Math.floor(time / period) + 1) * period;

/** When money that goes in now begins to earn, and when that is first paid: as far as the product says so. */
export const profitTimes = (
  { profit_effective_time, profit_info }: EarnProduct,
  now: number,
): { start: number; firstProfit?: number } | undefined => {
  const { profit_effect_duration: wait, profit_issue_duration: period } = profit_info ?? {};
  if (profit_effective_time !== undefined)
    return {
      start: profit_effective_time,
      firstProfit: wait === undefined ? undefined : profit_effective_time + wait * 1000,
    };
  if (!period || wait === undefined) return undefined;
  const start = now + wait * 1000;
  return { start, firstProfit: endOfPeriod(start, period * 1000) };
};
