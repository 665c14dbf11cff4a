import type { ExchangeOrderType } from '@/base/trade/orderTypes';

interface PublishedAddress {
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
}

declare module '@/base/route/params' {
  interface RouteParams {
    BotFeedDetail: PublishedAddress;
    EBBotFeedDetail: PublishedAddress;
  }
}
