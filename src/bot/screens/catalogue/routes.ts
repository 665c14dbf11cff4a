import type { TradeBotPageTabName } from '@/base/route/names';
import type { OrderListStatus } from '@/bot/list/botFilter';

declare module '@/base/route/params' {
  interface TabRouteParams {
    /** The "Bots" tab. Use `openBotTab` to open it. */
    TRADE:
      | {
          /** Shown tab, as part of the address. */
          tab?: keyof typeof TradeBotPageTabName;
          /** Status by which the list of bots is filtered at first. */
          status?: OrderListStatus;
        }
      | undefined;
  }
}
