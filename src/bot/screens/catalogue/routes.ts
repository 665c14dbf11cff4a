import type { TradeBotPageTabName } from '@/base/route/names';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** `navigate('main', { screen: 'TRADE', params: { screen: 'bot', params: { screen: 'botOrderList' } } })` */
    TRADE:
      | { screen: 'bot'; params?: { screen: keyof typeof TradeBotPageTabName; params?: object } }
      | undefined;
  }
}
