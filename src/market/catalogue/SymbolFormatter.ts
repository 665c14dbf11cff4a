import { Subject } from 'rxjs';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { parseSpotSymbolInfo } from '@/market/pair/parseSpotSymbolInfo';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { maxDecimals } from '@/network/number/maxDecimals';
import type { ExchangeSymbol } from './ExchangeSymbol';
import type { MarketRecord } from './MarketRecord';

type Filter = (symbol: ExchangeSymbol) => boolean;
type Transformation = (symbol: ExchangeSymbol) => ExchangeSymbol;

/** Converts market records into pairs. Callers can add filters and transformations. */
class SymbolFormatter {
  private readonly filters: Filter[] = [];
  private readonly transformations: Transformation[] = [];
  /** Emits when a filter or transformation was added: format all lists again. */
  readonly changed$ = new Subject<void>();

  /** Cached results, as most records don't change between refreshes. */
  private readonly parsed = new WeakMap<MarketRecord, ExchangeSymbol>();

  constructor(private readonly parse: (record: MarketRecord) => ExchangeSymbol) {}

  private parseOnce(record: MarketRecord): ExchangeSymbol {
    const cachedSymbol = this.parsed.get(record);
    if (cachedSymbol) return cachedSymbol;
    const symbol = this.parse(record);
    this.parsed.set(record, symbol);
    return symbol;
  }

  /** Adds a filter: pairs for which it returns `false` are left out. */
  injectFiltersFn(filter: Filter) {
    this.filters.push(filter);
    this.changed$.next();
  }

  /** Adds a transformation, applied to each pair whenever a list is formatted. */
  injectMapsFn(transform: Transformation) {
    this.transformations.push(transform);
    this.changed$.next();
  }

  format(records: readonly MarketRecord[]): ExchangeSymbol[] {
    return records
      .map((record) => this.parseOnce(record))
      .filter((symbol) => this.filters.every((filter) => filter(symbol)))
      .map((symbol) => this.transformations.reduce((changed, transform) => transform(changed), symbol));
  }
}

export type { SymbolFormatter };

const commonFields = (record: MarketRecord) => ({
  symbol: record.symbol,
  base: record.base,
  quote: record.quote,
  // If the precision is unknown, no decimals of prices are cut.
  precision: record.price_precision ?? maxDecimals,
  ...(record.price_precision === undefined && { isPrecisionUnknown: true as const }),
  // Decimals of quantities.
  amount: record.amount_precision,
  // Decimals of values in the quote coin.
  precisionCost: record.cost_precision,
  limit: record.limits,
  tags: record.tags ?? [],
  online_at: record.online_at,
  off_at: record.off_at,
  originData: record,
});

export const spotSymbolFormatter = new SymbolFormatter((record) => {
  const { type, ...display } = parseSpotSymbolInfo(record);
  return { ...commonFields(record), ...display, symbolType: type, isSpot: true };
});

export const futureSymbolFormatter = new SymbolFormatter((record) => {
  const [baseDisplay, quoteDisplay] = (record.display_name ?? '').split('/');
  return {
    ...commonFields(record),
    baseDisplay: baseDisplay || record.base.replace(/\.PERP$/, ''),
    quoteDisplay: quoteDisplay || record.quote,
    symbolType: ExchangeSymbolType.future_perpetual,
    // Whether the coin is a leveraged token, which only spot pairs have.
    isLeverage: false,
    isSpot: false,
    options: { futuresMode: futuresModeOf(record.base, record.quote) },
  };
});
