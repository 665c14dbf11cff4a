import { Subscription } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { dispatch } from '@/base/store/store';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { changeFutureSymbolInfo } from './changeFutureSymbolInfo';
import { defaultSymbol } from './defaultSymbols';
import { TYPE_TRADE_PAIR_CHANGED } from './selectedSymbols';
import { whenMarketLoaded } from './whenMarketLoaded';

let pendingSelection = Subscription.EMPTY;

/**
 * Selects a pair for the spot trade pages, or for the futures pages if it is a perpetual. If the exchange doesn't have the pair,
 * the default one is selected.
 */
export const changeExchangeSymbolInfo = ({ base, quote }: { base: string; quote: string }) => {
  const key = `${base}/${quote}`;
  if (SymbolDataProvider.getSymbol(key)?.symbolType === ExchangeSymbolType.future_perpetual) {
    changeFutureSymbolInfo(key);
    return;
  }
  LocalStorage.setExchangePair({ base, quote });
  // Cancel an earlier selection that still waits for the catalogue.
  pendingSelection.unsubscribe();
  pendingSelection = whenMarketLoaded('spotSymbolData').subscribe(() =>
    dispatch(TYPE_TRADE_PAIR_CHANGED, SymbolDataProvider.getSymbol(key) ?? defaultSymbol),
  );
};
