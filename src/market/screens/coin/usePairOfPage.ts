import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';

interface Opened {
  symbol?: ExchangeSymbol;
  /** The key in the address. */
  pair?: string;
}

/**
 * The pair that a page was opened with, by its record or its key. The catalogue's record is the newer one; a pair that is not
 * listed yet has only its own.
 */
export const usePairOfPage = ({ symbol: given, pair }: Opened = {}): ExchangeSymbol | undefined => {
  const known = useSymbolInfo(given?.symbol ?? pair);
  // A link can put a mere text in the place of the record.
  return known ?? (given?.base ? given : undefined);
};
