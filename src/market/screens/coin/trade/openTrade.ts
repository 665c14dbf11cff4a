import { StackActions } from '@react-navigation/native';
import { MainTabRouterName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { marketKindOf } from '../../../views/pair/marketKinds';

/** Makes a pair the one that is traded, and goes back to the tab where that is done. */
export const openTrade = (symbol: ExchangeSymbol) => {
  changeExchangeSymbolInfo(symbol);
  if (!navigationContainerRef.isReady()) return;
  const isFutures = marketKindOf(symbol) !== 'spot';
  const params = {
    screen: MainTabRouterName.TRADE_MANUAL,
    params: isFutures ? { screen: 'futures_perp' } : undefined,
  };
  navigationContainerRef.dispatch(StackActions.popTo('main', params));
};
