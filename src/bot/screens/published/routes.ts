import type { ExchangeOrderType } from '@/base/trade/orderTypes';

interface PublishedAddress {
  hmOrderId: string;
  hmOrderType: ExchangeOrderType | string;
  /** Origin of the visit: a post, a message, a shared link or an own copy. */
  feedId?: string;
  messageId?: string;
  from?: string;
  followOrderId?: string;
  subOrderId?: string;
  /** 1 opens the tab with the user's own copies. */
  defaultIndex?: number;
}

declare module '@/base/route/params' {
  interface RouteParams {
    BotFeedDetail: PublishedAddress;
    EBBotFeedDetail: PublishedAddress;
  }
}
