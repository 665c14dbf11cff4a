import type { TradeBotPageTabName } from '@/base/route/names';
import type { OrderListStatus } from '@/bot/list/botFilter';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** `openBotTab` opens it. */
    TRADE:
      | {
          /** What its user has chosen there, which the address tells. */
          tab?: keyof typeof TradeBotPageTabName;
          screen?: 'bot';
          params?: { screen: keyof typeof TradeBotPageTabName; params?: { status?: OrderListStatus } };
        }
      | undefined;
  }
}
