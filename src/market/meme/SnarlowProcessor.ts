import { calcEslimatepParams } from './calcEslimatepParams';
import { useTradePriceRange, useTradeSlippage } from './useTradePriceRange';

/** Estimates for market orders in the quick-trade forms. */
export const SnarlowProcessor = { useTradePriceRange, useTradeSlippage, calcEslimatepParams };
