import { CommonActions } from '@react-navigation/native';
import { MainTabRouterName } from '@/base/route/names';
import { goBack, navigateTo, navigationContainerRef } from '@/base/route/navigation';
import type { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import type { SymbolPickerParams } from '@/market/screens/picker/routes';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { leaveReloadedPage } from '@/platform/page/reloadedPage';

/** Shows the futures trade page, which follows the selected pair. */
const openFuturesTrade = () =>
  navigateTo('main', { screen: MainTabRouterName.TRADE_MANUAL, params: { screen: 'futures_perp' } });

/** Makes a pair the one that the trade pages show. */
export const selectSymbol = (symbol: ExchangeSymbol) => {
  if (symbol.symbolType === ExchangeSymbolType.future_perpetual) changeFutureSymbolInfo(symbol.symbol);
  else changeExchangeSymbolInfo(symbol);
};

const tradeForExchange = async ({ symbol }: ExchangeSymbol, kind: MultiRichOrderType) => {
  const { openWithFunding } = await import('@/futures/open/oneClick/openWithFunding');
  await openWithFunding({ source: 'stage', kind, left: '' }, symbol);
};

/** A reload has lost the function that tells the page before: what its address says of a pair is changed instead. */
const tellByAddress = (pair: string) => {
  const page = navigationContainerRef.getCurrentRoute();
  if (page?.params && 'pair' in page.params)
    navigationContainerRef.dispatch({ ...CommonActions.setParams({ pair }), source: page.key });
};

/** What becomes of the pair that was chosen on a tab of a picker. Only the first choice of a page counts. */
export const createPick = () => {
  let isPicked = false;
  return (symbol: ExchangeSymbol, tab: string, params: SymbolPickerParams) => {
    const { onSymbolPickResult, pickFutures, from, type } = params;
    if (isPicked) return;
    isPicked = true;
    if (tab === TickerPageName.FUTURE_PROP_TRADING && type) {
      void tradeForExchange(symbol, type).finally(() => (isPicked = false));
      return;
    }
    const isCoinMargined = tab === TickerPageName.FUTURE_COIN_STANDARD;
    // An address can't bring a function along.
    if (typeof onSymbolPickResult === 'function')
      onSymbolPickResult(
        isCoinMargined ? { ...symbol, options: { futuresMode: GridFuturesMode.coin_m } } : symbol,
      );
    else selectSymbol(symbol);
    if (pickFutures && from === MainTabRouterName.TRADE_MANUAL) openFuturesTrade();
    else if (!leaveReloadedPage(() => tellByAddress(symbol.symbol))) goBack();
  };
};
