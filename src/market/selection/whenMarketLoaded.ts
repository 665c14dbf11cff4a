import { first, map, type Observable } from 'rxjs';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Emits once a market's pairs are loaded. Before, unknown pairs can't be distinguished from delisted ones. */
export const whenMarketLoaded = (
  market: keyof Pick<ExchangeSymbolData, 'spotSymbolData' | 'futurePSymbolData'>,
): Observable<void> =>
  SymbolDataProvider.data$.pipe(
    first((data) => data[market].symbols.length > 0),
    map(() => undefined),
  );
