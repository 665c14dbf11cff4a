import { calcEslimatepParams } from './calcEslimatepParams';
import { useTradePriceRange, useTradeSlippage } from './useTradePriceRange';

/** What the quick-trade forms tell of a market order before it is sent. */
export const SnarlowProcessor = { useTradePriceRange, useTradeSlippage, calcEslimatepParams };
