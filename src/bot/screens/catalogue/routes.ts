import type { TradeBotPageTabName } from '@/base/route/names';
import type { OrderListStatus } from '@/bot/list/botFilter';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** Use `openBotTab` to open it. */
    TRADE:
      | {
          /** Tab selected by the user, as part of the address. */
          tab?: keyof typeof TradeBotPageTabName;
          screen?: 'bot';
          params?: { screen: keyof typeof TradeBotPageTabName; params?: { status?: OrderListStatus } };
        }
      | undefined;
  }
}
