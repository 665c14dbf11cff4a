import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { ExchangeSymbolType } from '@/network/edition/edition';

interface SearchList {
  /** Also contains pairs that `symbolMap` lacks: meme coins for the spot market, and stock tokens for meme coins. */
  allSymbols: readonly ExchangeSymbol[];
  symbolMap: SymbolMap;
  quotes: readonly string[];
}

const emptyList: SearchList = { allSymbols: [], symbolMap: new Map(), quotes: [] };

const searchListOf = (data: ExchangeSymbolData, kind: keyof typeof ExchangeSymbolType): SearchList => {
  const { spotSymbolData: spot, memeSymbolData: meme, futurePSymbolData: futures } = data;
  if (kind === ExchangeSymbolType.spot) {
    const otherMemes = meme.symbols.filter(({ symbol }) => !spot.map.has(symbol));
    return { allSymbols: [...spot.symbols, ...otherMemes], symbolMap: spot.map, quotes: spot.quotes };
  }
  if (kind === ExchangeSymbolType.future_perpetual)
    return { allSymbols: futures.symbols, symbolMap: futures.map, quotes: futures.quotes };
  // Tokens of US stocks are traded on a blockchain, like meme coins.
  if (kind === ExchangeSymbolType.meme) {
    const stocks = data.allSymbols.filter(
      (symbol) => USStocksTokenUtils.isUSStocksTokenSpot(symbol) && !meme.map.has(symbol.symbol),
    );
    return { allSymbols: [...meme.symbols, ...stocks], symbolMap: meme.map, quotes: meme.quotes };
  }
  return emptyList;
};

/** Pairs of a market for searching. */
export const useSymbolSearchList = (kind: keyof typeof ExchangeSymbolType) =>
  searchListOf(useSymbolDataV2(), kind);
