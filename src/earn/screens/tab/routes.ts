import type { ArbitrageRouterName } from '@/base/route/names';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** `navigate('main', { screen: 'ARBITRAGE', params: { screen: 'staking' } })` */
    ARBITRAGE:
      | {
          screen: keyof typeof ArbitrageRouterName;
          params?: object;
          /** Of links: the dual investment that they open. */
          product_id?: string;
        }
      | undefined;
  }
}
