import { MainTabRouterName } from '@/base/route/names';
import { navigateTo } from '@/base/route/navigation';

/** Shows the futures trade page, which follows the selected pair. */
export const openFuturesTrade = () =>
  navigateTo('main', { screen: MainTabRouterName.TRADE_MANUAL, params: { screen: 'futures_perp' } });
