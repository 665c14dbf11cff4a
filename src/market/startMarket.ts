import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { DunraUtils } from '@/network/edition/DunraUtils';
import type { ExchangeSymbol } from './catalogue/ExchangeSymbol';
import { SymbolDataProvider } from './catalogue/SymbolDataProvider';
import { futureSymbolFormatter, spotSymbolFormatter } from './catalogue/SymbolFormatter';
import { initDefaultAreaSetting } from './chart/defaultAreaSetting';
import { initFuturePriceType } from './chart/futurePriceType';
import { initIndicatorSetting } from './chart/indicatorSetting';
import { getDefaultExchange, getExchangeByBase } from './quotation/exchanges';
import { enableWS3Channel } from './quotation/enableWS3Channel';
import { getGlobalQuotationSocketMgr } from './quotation/getGlobalQuotationSocketMgr';
import { injectQuotationDependency } from './quotation/quotationDependency';
import {
  initExchangeSymbolInfo,
  initFutureCoinSymbolInfo,
  initFutureSymbolInfo,
  initFutureUsdtSymbolInfo,
} from './selection/restoreSelectedSymbols';

/** The sister edition shows no pair of a coin that it may not show. */
const isAllowed = (symbol: ExchangeSymbol) =>
  !DunraUtils.isDunraForbidSymbol(symbol) && !DunraUtils.isDunraForbidCoin(symbol.quote);

/** The favourites' prices are asked for before a page needs them, for users who have this switch. */
const isWsPreInit = StorageUtils.getBoolean('app_ws_pre_init') === true;

const initQuotationWS = () => {
  const tickers = getGlobalQuotationSocketMgr().getTickerWebSocket();
  tickers.initTickerCachePrepare();
  const favourites = StorageUtils.getObject<string[]>(LocalStorageKey.KEY_FAVOR_SYMBOLS_LIST);
  if (!isWsPreInit || !Array.isArray(favourites) || !favourites.length) return;
  const pairs = favourites.map((symbol) => {
    const [base = '', quote = ''] = symbol.split('/');
    return { base, quote, market: getDefaultExchange() };
  });
  tickers.getTickerObservableBatchMap(pairs).subscribe({ error: () => {} });
};

/** Layers that know no market learn of pairs and prices by way of the app. */
const lendSymbols = () =>
  getTradeDependencyInstance().lend({
    getMarketSymbol: (market) =>
      SymbolDataProvider.data$.value.allSymbols.filter(({ base }) => getExchangeByBase(base) === market),
    getSymbolInfo: SymbolDataProvider.getSymbol,
    getTickerWsStream: () => getGlobalQuotationSocketMgr().getTickerWebSocket().getTickerObservable(),
  });

/** Brings the pairs, the user's last choices and live prices to life. */
export const startMarket = () => {
  for (const formatter of [spotSymbolFormatter, futureSymbolFormatter]) formatter.injectFiltersFn(isAllowed);
  injectQuotationDependency({ enableWS3Channel, getAllSymbols: () => SymbolDataProvider.data$ });
  SymbolDataProvider.init();
  lendSymbols();
  initExchangeSymbolInfo();
  initFutureSymbolInfo();
  initFutureCoinSymbolInfo();
  initFutureUsdtSymbolInfo();
  initIndicatorSetting();
  initFuturePriceType();
  initDefaultAreaSetting();
  initQuotationWS();
};
