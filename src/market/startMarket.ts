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
import { initPairsOfUser } from './selection/restoreSelectedSymbols';
import { getTickerTimeZone, getTickerTimeZone$ } from './ticker/changeZone';
import { initEarlyPrices } from './ticker/earlyPrices';

/** The sister edition shows no pair of a coin that it may not show. */
const isAllowed = (symbol: ExchangeSymbol) =>
  !DunraUtils.isDunraForbidSymbol(symbol) && !DunraUtils.isDunraForbidCoin(symbol.quote);

/** Each generation of the socket keeps its own tickers for the next run. */
const restoreTickers = () => {
  const manager = getGlobalQuotationSocketMgr();
  for (const tickers of new Set([manager.tickerWebSocket, manager.getTickerWebSocket()]))
    tickers.initTickerCachePrepare();
};

/** Layers that know no market learn of pairs and prices by way of the app. */
const lendSymbols = () =>
  getTradeDependencyInstance().lend({
    getMarketSymbol: (market) => (isOwnExchange(market) ? SymbolDataProvider.data$.value.allSymbols : []),
    getSymbolInfo: SymbolDataProvider.getSymbol,
    getTickerWsStream: () => getGlobalQuotationSocketMgr().getTickerWebSocket().getTickerObservable(),
  });

/** Brings the pairs, the user's last choices and live prices to life. */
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
  lendSymbols();
  initPairsOfUser();
  initIndicatorSetting();
  initFuturePriceType();
  initDefaultAreaSetting();
  restoreTickers();
  initEarlyPrices();
};
