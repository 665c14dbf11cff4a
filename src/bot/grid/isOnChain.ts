import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

/** Whether a pair is traded on a blockchain: a meme coin, or a token of a US stock. Its grids have a category of their own. */
export const isOnChain = (pair: Pick<ExchangeSymbol, 'tags'>): boolean =>
  SymbolUtils.isMemeSymbol(pair) || USStocksTokenUtils.isUSStocksTokenSpot(pair);
