import type { ExchangeOrderType } from '@/base/trade/orderTypes';

interface PublishedAddress {
  hmOrderId: string;
  hmOrderType: ExchangeOrderType | string;
  /** Post or message that linked to the bot, and the origin of a shared link. */
  feedId?: string;
  messageId?: string;
  from?: string;
  /** Id of the user's copy. */
  followOrderId?: string;
  /** Id of the user's own lending bot. */
  subOrderId?: string;
  /** 1 opens the tab with the user's own copies. */
  defaultIndex?: number;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * The public page of a bot. Both names open it. Links to lock-fund grids, long-term grids whose coin balance is part of their
     * result, use the second one.
     */
    BotFeedDetail: PublishedAddress;
    EBBotFeedDetail: PublishedAddress;
  }
}
