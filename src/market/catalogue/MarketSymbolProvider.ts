import { map, type Observable } from 'rxjs';
import { sortQuotes } from '@/market/pair/sortQuotes';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { ExchangeSymbolDataItem } from './ExchangeSymbolData';
import { keepUnchanged } from './keepUnchanged';
import type { MarketCache } from './marketCaches';
import { type MarketRecord, readMarketRecords } from './MarketRecord';
import type { SymbolFormatter } from './SymbolFormatter';
import { SymbolProviderBase } from './SymbolProviderBase';

/** The market's name on the device, where its records come from, and what becomes of them. */
interface Market {
  cacheKey: string;
  symbolType: ExchangeSymbolDataItem['symbolType'];
  cache: MarketCache;
  formatter: SymbolFormatter;
}

export class MarketSymbolProvider extends SymbolProviderBase {
  private records: readonly MarketRecord[] = [];

  constructor(private readonly market: Market) {
    super(market.cacheKey);
    market.formatter.changed$.subscribe(() => this.publish());
  }

  protected override initWithCache(): Observable<void> {
    return LocalStorage.getObject<unknown>(this.cacheKey).pipe(
      map((stored) => {
        if (Array.isArray(stored)) this.take(readMarketRecords(stored));
      }),
    );
  }

  /** Asks until there is an answer: without a list there is nothing to trade. */
  protected override updateAndCache(): Observable<void> {
    return requestWithRetry(() => this.market.cache.getExchangeSymbols(true), { name: this.cacheKey }).pipe(
      map((fresh) => {
        if (this.take(fresh)) LocalStorage.setObject(this.cacheKey, this.records);
      }),
    );
  }

  /** Tells whether the list has changed. */
  private take(list: readonly MarketRecord[]): boolean {
    const records = keepUnchanged(this.records, list);
    const isChanged = records !== this.records;
    this.records = records;
    this.market.cache.updateMemoryCache(records);
    this.publish();
    return isChanged;
  }

  private publish() {
    const { formatter, symbolType } = this.market;
    const before = this.subject.value.symbols;
    const symbols = keepUnchanged(before, formatter.format(this.records));
    if (symbols === before) return;
    // A coin-margined pair is named the other way round: its quote is a coin to trade, and no tab of its own.
    const quotes = symbols
      .filter((symbol) => !SymbolUtils.isFuturesCMSymbol(symbol))
      .map(({ quote }) => quote);
    this.subject.next({
      symbolType,
      symbols,
      map: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
      quotes: sortQuotes([...new Set(quotes)]),
    });
  }
}
