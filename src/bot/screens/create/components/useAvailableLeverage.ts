import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';

/** Returns the chosen leverage, or the maximum of the pair if that is lower. `extraMax`: an additional limit, such as a signal's. */
export const useAvailableLeverage = (chosen: number, symbol: string, extraMax = Infinity): number => {
  const { realMaxLeverage = Infinity } = useLeverageConfigRow(symbol);
  return Math.min(chosen, extraMax, realMaxLeverage);
};
