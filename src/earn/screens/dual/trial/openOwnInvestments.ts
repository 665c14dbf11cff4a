import { navigateTo } from '@/base/route/navigation';

/** Opens the list of dual investments that users buy with their own money instead of trial money. */
export const openOwnInvestments = () =>
  navigateTo('ARBITRAGE', { screen: 'dual_investment', params: { part: 'dual_page_products' } });
