import { first, map, type Observable } from 'rxjs';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Waits for a market's list: before it, a pair that is unknown yet looks like one that is gone. */
export const whenListed = (
  market: keyof Pick<ExchangeSymbolData, 'spotSymbolData' | 'futurePSymbolData'>,
): Observable<void> =>
  SymbolDataProvider.data$.pipe(
    first((data) => data[market].symbols.length > 0),
    map(() => undefined),
  );
