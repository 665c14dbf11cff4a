import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { MarketMenuNS } from './MarketMenuNS';
import { USStocksTokenUtils } from './tagPredicates';

const { PerpMainUsdtM, PerpMainCoinM, PerpMainCoinFutures, PerpMainStockToken } = MarketMenuNS.MarketMenuId;

/** Id of the server's menu entry that contains a futures pair. */
export const futuresMenuOf = (symbol: ExchangeSymbol) => {
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return PerpMainCoinM;
  // Perpetuals that are priced in another coin, such as "ETH.PERP/BTC".
  if (isCMOrCoinByCoinSymbol(symbol.symbol)) return PerpMainCoinFutures;
  return USStocksTokenUtils.isUSStocksTokenFuture(symbol) ? PerpMainStockToken : PerpMainUsdtM;
};
