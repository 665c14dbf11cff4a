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
import { goBackAfterReload } from '@/platform/page/reloadedPage';

/** Opens the page for trading futures, which shows the selected pair. */
const openFuturesTrade = () =>
  navigateTo('main', { screen: MainTabRouterName.TRADE_MANUAL, params: { screen: 'futures_perp' } });

/** Selects a pair for the trade pages. */
export const selectSymbol = (symbol: ExchangeSymbol) => {
  if (symbol.symbolType === ExchangeSymbolType.future_perpetual) changeFutureSymbolInfo(symbol.symbol);
  else changeExchangeSymbolInfo(symbol);
};

/** Opens the one-click form for prop trading, in which the user trades with funds of the exchange. */
const tradeWithExchangeFunds = async ({ symbol }: ExchangeSymbol, kind: MultiRichOrderType) => {
  const { openWithSource } = await import('@/futures/open/oneClick/openWithSource');
  // Only the choice of prop trading is stored. The form loads the remaining funds (`left`) itself.
  await openWithSource({ type: 'propTrading', kind, left: '' }, symbol);
};

/** Puts the selected pair into the address of the previous page. Used after a reload, when its callback no longer exists. */
const setPairInAddress = (pair: string) => {
  const page = navigationContainerRef.getCurrentRoute();
  if (page?.params && 'pair' in page.params)
    navigationContainerRef.dispatch({ ...CommonActions.setParams({ pair }), source: page.key });
};

/**
 * Returns a function that handles the selection of a pair. It ignores further taps, as the page is closing then. `tab`: key of
 * the tab with the pair, as some tabs stand for another kind of trading.
 */
export const createPick = () => {
  let isPicked = false;
  return (symbol: ExchangeSymbol, tab: string, params: SymbolPickerParams) => {
    const { onSymbolPickResult, pickFutures, from, type } = params;
    if (isPicked) return;
    isPicked = true;
    // `type` is set for users who can trade with funds of the exchange. The picker stays open if their form can't be opened.
    if (tab === TickerPageName.FUTURE_PROP_TRADING && type) {
      void tradeWithExchangeFunds(symbol, type).finally(() => (isPicked = false));
      return;
    }
    const isCoinMargined = tab === TickerPageName.FUTURE_COIN_STANDARD;
    // Validated, as the parameters can come from a link.
    if (typeof onSymbolPickResult === 'function')
      onSymbolPickResult(
        isCoinMargined ? { ...symbol, options: { futuresMode: GridFuturesMode.coin_m } } : symbol,
      );
    else selectSymbol(symbol);
    // A futures pair that was picked in the tab for manual trading opens the futures page, not the previous one.
    if (pickFutures && from === MainTabRouterName.TRADE_MANUAL) openFuturesTrade();
    else if (!goBackAfterReload(() => setPairInAddress(symbol.symbol))) goBack();
  };
};
