import type { ExchangeSymbol } from '../catalogue/ExchangeSymbol';
import { SymbolUtils } from '../catalogue/SymbolUtils';
import { isCMOrCoinByCoinSymbol } from '../coinMargined/coinMarginedSymbols';
import { MarketMenuNS } from './MarketMenuNS';
import { USStocksTokenUtils } from './tagPredicates';

const { PerpMainUsdtM, PerpMainCoinM, PerpMainCoinFutures, PerpMainStockToken } = MarketMenuNS.MarketMenuId;

/** The list in which the exchange arranges a futures pair. */
export const futuresMenuOf = (symbol: ExchangeSymbol) => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return PerpMainCoinM;
  if (isCMOrCoinByCoinSymbol(symbol.symbol)) return PerpMainCoinFutures;
  return USStocksTokenUtils.isUSStocksTokenFuture(symbol) ? PerpMainStockToken : PerpMainUsdtM;
};
