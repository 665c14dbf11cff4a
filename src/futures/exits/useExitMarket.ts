import { useFeeRate } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useFuturesTPSLConfig } from './tpslConfig';

/** Live data of a pair that exits depend on. */
export const useExitMarket = ({ symbol, base, quote }: ExchangeSymbol) => {
  const pair = { base, quote };
  const latest = useTicker(pair)?.latest;
  return {
    latest: latest === undefined ? undefined : new SafeDecimal(latest).toFixed(),
    mark: useFuturesIndex(pair)?.mark_price,
    fee: useFeeRate(symbol).taker,
    // Minimum distance of a stop-loss from the liquidation price, as a fraction of it.
    minStopDistance: useFuturesTPSLConfig(symbol)?.offsetLimit,
  };
};
