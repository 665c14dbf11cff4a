import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { createUserAgent } from '@/network/edition/edition';
import type { ExchangeSymbol } from './catalogue/ExchangeSymbol';
import { SymbolDataProvider } from './catalogue/SymbolDataProvider';
import { futureSymbolFormatter, spotSymbolFormatter } from './catalogue/SymbolFormatter';
import { initDefaultAreaSetting } from './chart/defaultAreaSetting';
import { initFuturePriceType } from './chart/futurePriceType';
import { initIndicatorSetting } from './chart/indicators/indicatorSetting';
import { isOwnExchange } from './quotation/exchanges';
import { getGlobalQuotationSocketMgr } from './quotation/getGlobalQuotationSocketMgr';
import { watchNetwork } from './quotation/platform/watchNetwork';
import { injectQuotationDependency } from './quotation/quotationDependency';
import { initSelectedPairs } from './selection/restoreSelectedSymbols';
import { getTickerTimeZone, getTickerTimeZone$ } from './ticker/changeZone';
import { subscribeFavouritesEarly } from './ticker/earlyPrices';

/** One edition of the app hides coins that it may not offer. */
const isAllowed = (symbol: ExchangeSymbol) =>
  !DunraUtils.isDunraForbidSymbol(symbol) && !DunraUtils.isDunraForbidCoin(symbol.quote);

/** Loads the prices that were stored in the last run, so that pages have some before the first live ones arrive. */
const restoreTickers = () => {
  const manager = getGlobalQuotationSocketMgr();
  // `tickerWebSocket` always belongs to version 2 of the protocol, and `getTickerWebSocket` returns the version in use. Both store
  // prices. They are mostly the same object, which a `Set` contains only once.
  for (const tickers of new Set([manager.tickerWebSocket, manager.getTickerWebSocket()]))
    tickers.initTickerCachePrepare();
};

/** Gives lower layers access to pairs and prices, as they can't import this area. */
const provideSymbols = () =>
  getTradeDependencyInstance().addDependencies({
    getMarketSymbol: (market) => (isOwnExchange(market) ? SymbolDataProvider.data$.value.allSymbols : []),
    getSymbolInfo: SymbolDataProvider.getSymbol,
    getTickerWsStream: () => getGlobalQuotationSocketMgr().getTickerWebSocket().getTickerObservable(),
  });

/** Loads the pairs and the user's stored choices, and connects to live prices. */
export const startMarket = () => {
  for (const formatter of [spotSymbolFormatter, futureSymbolFormatter]) formatter.injectFiltersFn(isAllowed);
  injectQuotationDependency({
    getAllSymbols: () => SymbolDataProvider.data$,
    getNetworkInformation: watchNetwork(),
    getTickerTimeZone,
    getTickerTimeZone$,
    getUserAgent: createUserAgent,
  });
  SymbolDataProvider.init();
  provideSymbols();
  initSelectedPairs();
  initIndicatorSetting();
  initFuturePriceType();
  initDefaultAreaSetting();
  restoreTickers();
  subscribeFavouritesEarly();
};
