import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { GasOptionType } from '@/onchain/records/operations';

// Slippage limits in percent
export const MIN_SLIPPAGE = 0.05;
/** Higher limits cause a warning. The part that covers the tokens' taxes doesn't count. */
export const NORMAL_SLIPPAGE = 5;
export const MAX_SLIPPAGE = 50;
/** Recommended limit in case the server returns none. */
export const DEFAULT_SLIPPAGE = '1';

/** Slippage limit and speed of a swap. */
export interface SwapSettings {
  /** Percent; `undefined` for the recommended limit. */
  newSlippage?: string;
  gasType: GasOptionType;
}

export const defaultSwapSettings: SwapSettings = { gasType: 'medium' };

/** Lower limits would make every swap fail, and higher ones allow extreme losses. */
export const isSlippageAllowed = (slippage: string): boolean => {
  const percent = new SafeDecimal(slippage);
  return percent.greaterThanOrEqualTo(MIN_SLIPPAGE) && percent.lessThanOrEqualTo(MAX_SLIPPAGE);
};
