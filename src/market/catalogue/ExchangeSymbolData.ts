import { ExchangeSymbolType } from '@/network/edition/edition';
import type { ExchangeSymbol, SymbolMap } from './ExchangeSymbol';

/** The pairs of one market. */
export interface ExchangeSymbolDataItem {
  symbolType: keyof typeof ExchangeSymbolType;
  symbols: readonly ExchangeSymbol[];
  /** The list of pairs has loaded. It can be empty, as some editions lack a market. */
  isLoaded: boolean;
  /** `symbols` by key. */
  map: SymbolMap;
  /** Quote coins, in the order of the tabs in pickers. */
  quotes: readonly string[];
}

/** An immutable snapshot of the catalogue. Unchanged pairs are the same objects in the next one. */
export interface ExchangeSymbolData {
  allSymbols: readonly ExchangeSymbol[];
  spotSymbolData: ExchangeSymbolDataItem;
  /** Meme coins. Their pairs are traded like spot pairs. */
  memeSymbolData: ExchangeSymbolDataItem;
  futurePSymbolData: ExchangeSymbolDataItem;
  /** Pairs of all markets by key. */
  symbolMap: SymbolMap;
}

const emptyItem = (symbolType: ExchangeSymbolDataItem['symbolType']): ExchangeSymbolDataItem => ({
  symbolType,
  symbols: [],
  isLoaded: false,
  map: new Map(),
  quotes: [],
});

/** Placeholder for the pairs of any market until they are loaded. */
export const EmptyExchangeSymbolDataItem = emptyItem(ExchangeSymbolType.unknown);

/** The catalogue before any market list is loaded. */
export const EmptyExchangeSymbolData: ExchangeSymbolData = {
  allSymbols: [],
  spotSymbolData: emptyItem(ExchangeSymbolType.spot),
  memeSymbolData: emptyItem(ExchangeSymbolType.spot),
  futurePSymbolData: emptyItem(ExchangeSymbolType.future_perpetual),
  symbolMap: new Map(),
};
