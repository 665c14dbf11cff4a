import { Observable, throwError } from 'rxjs';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { saveChart } from '@/market/chart/combinedCharts';
import { CombineKline } from './CombineKline';

interface Navigation {
  navigate: (
    page: 'CombinedMarket',
    params: { symbol: { base: string; quote: string }; from: string },
  ) => void;
}

/**
 * Lets the user select two coins, and opens the page with a chart of the first one's price in the second. Emits the coins'
 * records, or an empty list if the sheet was closed.
 */
export const CombineKlineShow = (
  navigation: Navigation,
  tradeAPI: object | undefined,
): Observable<ExchangeSymbol[]> => {
  // The interface of this function requires a trade API. The sheet doesn't use it, so callers pass `{}`.
  if (!tradeAPI) return throwError(() => 'not trade API');
  return new Observable((subscriber) => {
    const emit = (symbols: ExchangeSymbol[]) => {
      subscriber.next(symbols);
      subscriber.complete();
    };
    const submit = (symbols: ExchangeSymbol[]) => {
      const [base = '', quote = ''] = symbols.map((symbol) => symbol.base);
      saveChart({ base, quote });
      appSheet.dismissAll();
      navigation.navigate('CombinedMarket', { symbol: { base, quote }, from: 'create' });
      emit(symbols);
    };
    const close = () => {
      emit([]);
      appSheet.dismissAll();
    };
    // Also called if the user drags the sheet down. Has no effect after another result.
    openSheet(<CombineKline onSubmit={submit} onClose={close} />, undefined, () => emit([]));
  });
};
