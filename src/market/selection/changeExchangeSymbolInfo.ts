import { Subscription } from 'rxjs';
import { dispatch } from '@/base/store/store';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { LocalStorage } from '@/network/store/LocalStorage';
import { changeFutureSymbolInfo } from './changeFutureSymbolInfo';
import { defaultSymbol } from './defaultSymbols';
import { TYPE_TRADE_PAIR_CHANGED } from './selectedSymbols';
import { whenListed } from './whenListed';

let waiting = Subscription.EMPTY;

/** Selects a spot pair, or the futures pair that a perpetual's base and quote name. */
export const changeExchangeSymbolInfo = ({ base, quote }: { base: string; quote: string }) => {
  const key = `${base}/${quote}`;
  if (SymbolDataProvider.getSymbol(key)?.symbolType === ExchangeSymbolType.future_perpetual) {
    changeFutureSymbolInfo(key);
    return;
  }
  LocalStorage.setExchangePair({ base, quote });
  // Of two quick choices the later one counts.
  waiting.unsubscribe();
  waiting = whenListed('spotSymbolData').subscribe(() =>
    dispatch(TYPE_TRADE_PAIR_CHANGED, SymbolDataProvider.getSymbol(key) ?? defaultSymbol),
  );
};
