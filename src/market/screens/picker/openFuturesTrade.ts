import { MainTabRouterName } from '@/app/base/route/names';
import { navigateTo } from '@/app/base/route/navigation';

/** Shows the futures trade page, which follows the selected pair. */
export const openFuturesTrade = () =>
  navigateTo('main', { screen: MainTabRouterName.TRADE_MANUAL, params: { screen: 'futures_perp' } });
