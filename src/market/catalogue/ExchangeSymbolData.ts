import { ExchangeSymbolType } from '@/network/edition/edition';
import type { ExchangeSymbol, SymbolMap } from './ExchangeSymbol';

/** One market's part of the catalogue. */
export interface ExchangeSymbolDataItem {
  symbolType: keyof typeof ExchangeSymbolType;
  symbols: readonly ExchangeSymbol[];
  /** The same pairs by key. */
  map: SymbolMap;
  /** The market's quote coins, in the order of the pickers' tabs. */
  quotes: readonly string[];
}

/** The whole catalogue at one moment. A change makes a new one, in which unchanged pairs keep their object. */
export interface ExchangeSymbolData {
  allSymbols: readonly ExchangeSymbol[];
  spotSymbolData: ExchangeSymbolDataItem;
  memeSymbolData: ExchangeSymbolDataItem;
  futurePSymbolData: ExchangeSymbolDataItem;
  /** Every pair by key. */
  symbolMap: SymbolMap;
}

const emptyItem = (symbolType: ExchangeSymbolDataItem['symbolType']): ExchangeSymbolDataItem => ({
  symbolType,
  symbols: [],
  map: new Map(),
  quotes: [],
});

export const EmptyExchangeSymbolDataItem = emptyItem(ExchangeSymbolType.unknown);

/** What there is before any market list is known. */
export const EmptyExchangeSymbolData: ExchangeSymbolData = {
  allSymbols: [],
  spotSymbolData: emptyItem(ExchangeSymbolType.spot),
  memeSymbolData: emptyItem(ExchangeSymbolType.spot),
  futurePSymbolData: emptyItem(ExchangeSymbolType.future_perpetual),
  symbolMap: new Map(),
};
