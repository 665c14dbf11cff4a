import type { ArbitrageRouterName } from '@/base/route/names';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /**
     * The earn tab, which also contains the page of payment cards (`CARD`). Example: `navigate('main', { screen: 'ARBITRAGE',
     * params: { screen: 'staking' } })`
     */
    ARBITRAGE:
      | {
          screen: keyof typeof ArbitrageRouterName | 'CARD';
          /** Parameters of the page: `{ part: 'dual_page_history' }` selects a tab within dual investments. */
          params?: object;
          /** Dual investment product that a link opens. */
          product_id?: string;
          /** Kind of payment cards to show, and the selected card. */
          card_type?: string;
          card_id?: string;
        }
      | undefined;
  }
}
