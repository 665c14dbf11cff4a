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

/** Puts the selected pair into the address of the current page. */
const setPairInAddress = (pair: string) => {
  const page = navigationContainerRef.getCurrentRoute();
  if (page?.params && 'pair' in page.params)
    navigationContainerRef.dispatch({ ...CommonActions.setParams({ pair }), source: page.key });
};

/** Returns to the page that opened the picker. */
const closePicker = (pair: string) => {
  // After a reload in a browser, that page has lost its callback, and reads the pair from its address instead.
  const isClosed = goBackAfterReload(() => setPairInAddress(pair));
  if (!isClosed) goBack();
};

/**
 * Returns the function that a picker calls when the user taps a pair. Only the first tap counts, as it closes the picker. `tab`
 * is the key of the list with the pair: the lists for prop trading and for coin-margined futures are handled differently.
 */
export const createPick = () => {
  let isPicked = false;
  return (symbol: ExchangeSymbol, tab: string, params: SymbolPickerParams) => {
    const { onSymbolPickResult, pickFutures, from, type: propTradingKind } = params;
    if (isPicked) return;
    isPicked = true;
    if (tab === TickerPageName.FUTURE_PROP_TRADING && propTradingKind) {
      // If the form can't be opened, the picker stays open, and the user can tap again.
      void tradeWithExchangeFunds(symbol, propTradingKind).finally(() => (isPicked = false));
      return;
    }
    // Without a callback, the pair is selected for the trade pages. Links can contain anything instead of a function.
    if (typeof onSymbolPickResult !== 'function') selectSymbol(symbol);
    else if (tab === TickerPageName.FUTURE_COIN_STANDARD)
      onSymbolPickResult({ ...symbol, options: { futuresMode: GridFuturesMode.coin_m } });
    else onSymbolPickResult(symbol);
    // A futures pair that was picked in the tab for manual trading opens the futures page, not the previous one.
    if (pickFutures && from === MainTabRouterName.TRADE_MANUAL) openFuturesTrade();
    else closePicker(symbol.symbol);
  };
};
