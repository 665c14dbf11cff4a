import type { ExchangeOrderType } from '@/base/trade/orderTypes';

interface PublishedAddress {
  hmOrderId: string;
  hmOrderType: ExchangeOrderType | string;
  /** Id of the post that linked to the bot. */
  feedId?: string;
  /** Id of the message that linked to the bot. */
  messageId?: string;
  /** Origin of a shared link. */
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
     * Both names open the public page of a bot. `EBBotFeedDetail` is the name in links to lock-fund grids, a type of long-term
     * grid.
     */
    BotFeedDetail: PublishedAddress;
    EBBotFeedDetail: PublishedAddress;
  }
}
