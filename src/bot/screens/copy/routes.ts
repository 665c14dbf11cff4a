import type { ExchangeOrderType } from '@/base/trade/orderTypes';

declare module '@/base/route/params' {
  interface RouteParams {
    BotFeedDetail: {
      hmOrderId: string;
      hmOrderType: ExchangeOrderType | string;
      /** What the user comes from: a post, a message, a link that somebody has shared, or a copy of their own. */
      feedId?: string;
      messageId?: string;
      from?: string;
      followOrderId?: string;
      subOrderId?: string;
      /** 1 opens it with the user's own copies. */
      defaultIndex?: number;
    };
  }
}
