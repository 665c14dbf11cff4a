import { map, type Observable } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { sortQuotes } from '@/market/pair/sortQuotes';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import type { ExchangeSymbolDataItem } from './ExchangeSymbolData';
import type { MarketCache } from './marketCaches';
import { type MarketRecord, readMarketRecords } from './MarketRecord';
import { reuseUnchanged } from './reuseUnchanged';
import type { SymbolFormatter } from './SymbolFormatter';
import { SymbolProviderBase } from './SymbolProviderBase';

interface Market {
  /** Storage key of the pairs. */
  cacheKey: string;
  symbolType: ExchangeSymbolDataItem['symbolType'];
  cache: MarketCache;
  formatter: SymbolFormatter;
}

/**
 * Provides the tradable pairs of one market, such as spot or futures, to the whole app. A "record" is a pair as the server sends
 * it, a "symbol" the same pair in the form that pages use.
 */
export class MarketSymbolProvider extends SymbolProviderBase {
  private records: readonly MarketRecord[] = [];

  constructor(private readonly market: Market) {
    super(market.cacheKey);
    // Emits when other parts of the app add a filter or transformation of pairs.
    market.formatter.changed$.subscribe(() => this.publish());
  }

  protected override initWithCache(): Observable<void> {
    return LocalStorage.getObject<unknown>(this.cacheKey).pipe(
      map((stored) => {
        const records = Array.isArray(stored) ? readMarketRecords(stored) : [];
        // An empty list can be outdated. Only the server's response shows that the market has no pairs.
        if (records.length) this.updateRecords(records);
      }),
    );
  }

  /** Retries until the list is loaded, as nothing can be traded without it. */
  protected override updateAndCache(): Observable<void> {
    // `true`: from the server, despite the name `cache`.
    return requestWithRetry(() => this.market.cache.getExchangeSymbols(true), { name: this.cacheKey }).pipe(
      map((loadedRecords) => {
        if (this.updateRecords(loadedRecords)) LocalStorage.setObject(this.cacheKey, this.records);
      }),
    );
  }

  /** Stores the list in memory. Returns whether it has changed. */
  private updateRecords(list: readonly MarketRecord[]): boolean {
    // Returns the old list if nothing has changed.
    const records = reuseUnchanged(this.records, list);
    const isChanged = records !== this.records;
    this.records = records;
    this.market.cache.updateMemoryCache(records);
    this.publish(true);
    return isChanged;
  }

  private publish(isLoaded = this.subject.value.isLoaded) {
    const { formatter, symbolType } = this.market;
    const { symbols: oldSymbols, isLoaded: wasLoaded } = this.subject.value;
    const symbols = reuseUnchanged(oldSymbols, formatter.format(this.records));
    if (symbols === oldSymbols && isLoaded === wasLoaded) return;
    // The quote of a coin-margined pair is the traded coin, and gets no tab of its own.
    const quotes = symbols
      .filter((symbol) => !SymbolUtils.isFuturesCMSymbol(symbol))
      .map(({ quote }) => quote);
    this.subject.next({
      symbolType,
      symbols,
      isLoaded,
      map: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
      quotes: sortQuotes([...new Set(quotes)]),
    });
  }
}
