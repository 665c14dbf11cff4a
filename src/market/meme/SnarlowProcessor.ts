import { calcEslimatepParams } from './calcEslimatepParams';
import { useTradePriceRange, useTradeSlippage } from './useTradePriceRange';

/** Estimates for market orders in the quick-trade forms: prices, slippage, and payout with fee. */
export const SnarlowProcessor = { useTradePriceRange, useTradeSlippage, calcEslimatepParams };
