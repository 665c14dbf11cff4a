import { StackActions } from '@react-navigation/native';
import { MainTabRouterName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { selectSymbol } from '@/market/screens/picker/pages/pickSymbol';
import { marketKindOf } from '@/market/views/pair/marketKinds';

/** Selects a pair for trading, and returns to the trade tab. */
export const openTrade = (symbol: ExchangeSymbol) => {
  selectSymbol(symbol);
  if (!navigationContainerRef.isReady()) return;
  // "manual" is the page for spot trading.
  const screen = marketKindOf(symbol) === 'spot' ? 'manual' : 'futures_perp';
  const params = { screen: MainTabRouterName.TRADE_MANUAL, params: { screen } };
  navigationContainerRef.dispatch(StackActions.popTo('main', params));
};
