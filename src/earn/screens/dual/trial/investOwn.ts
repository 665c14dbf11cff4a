import { navigateTo } from '@/base/route/navigation';

/** Leads from lent money to what one's own can be put into. */
export const investOwn = () =>
  navigateTo('ARBITRAGE', { screen: 'dual_investment', params: { part: 'dual_page_products' } });
