import { navigateTo } from '@/base/route/navigation';

/** Opens the products for the user's own money. */
export const openOwnInvestments = () =>
  navigateTo('ARBITRAGE', { screen: 'dual_investment', params: { part: 'dual_page_products' } });
