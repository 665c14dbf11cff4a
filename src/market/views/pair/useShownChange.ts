import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { parseTickerForFuturesMode } from '../mode/parseTickerForFuturesMode';

/** The live change of a pair as a ratio, as it is shown; nothing while it is unknown. */
export const useShownChange = (symbol: ExchangeSymbol, isActive: boolean): number | undefined => {
  const { base, quote, options } = symbol;
  const ticker = useTicker({ base, quote, isActive });
  const change = parseTickerForFuturesMode({ ticker, mode: options?.futuresMode })?.changePercent;
  return Number.isFinite(change) ? change : undefined;
};
