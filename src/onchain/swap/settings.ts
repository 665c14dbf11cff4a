import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { GasOptionType } from '@/onchain/records/operations';

// In percent.
export const MIN_SLIPPAGE = 0.05;
export const NORMAL_SLIPPAGE = 5;
export const MAX_SLIPPAGE = 50;
/** Taken where the service recommends none. */
export const USUAL_SLIPPAGE = '1';

/** How a swap is made: by how much its price may move meanwhile, and what the network is paid. */
export interface SwapSettings {
  /** In percent; nothing where the recommended one is taken. */
  newSlippage?: string;
  gasType: GasOptionType;
}

export const usualSettings: SwapSettings = { gasType: 'medium' };

/** Less makes every swap fail, and more gives everything away. */
export const isSlippageAllowed = (slippage: string): boolean => {
  const percent = new SafeDecimal(slippage);
  return percent.greaterThanOrEqualTo(MIN_SLIPPAGE) && percent.lessThanOrEqualTo(MAX_SLIPPAGE);
};
