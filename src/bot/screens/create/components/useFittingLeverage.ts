import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';

/** Returns the chosen leverage, or the maximum of the pair if that is lower. `extraMax`: additional limit, as of a signal. */
export const useFittingLeverage = (chosen: number, symbol: string, extraMax = Infinity): number => {
  const { realMaxLeverage = Infinity } = useLeverageConfigRow(symbol);
  return Math.min(chosen, extraMax, realMaxLeverage);
};
