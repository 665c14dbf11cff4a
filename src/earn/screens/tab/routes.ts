import type { ArbitrageRouterName } from '@/base/route/names';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** `navigate('main', { screen: 'ARBITRAGE', params: { screen: 'staking' } })` */
    ARBITRAGE:
      | {
          screen: keyof typeof ArbitrageRouterName | 'CARD';
          params?: object;
          /** Of links: the dual investment that they open. */
          product_id?: string;
          /** The cards to begin with, and the one in front. */
          card_type?: string;
          card_id?: string;
        }
      | undefined;
  }
}
