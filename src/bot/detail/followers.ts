import { forkJoin, map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { supportsPublishing } from '@/bot/change/publish/publishing';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toRecordList } from '@/network/answer/fields';
import { getCopyBotOrderFollowers, getCopyBotOrderShareSettledProfit } from './records/recordRequests';

/** Futures grids can't be published, but other users can copy them by link and then pay the owner a share of their profit. */
export const couldHaveFollowers = (bot: ExchangeOrder): boolean =>
  supportsPublishing(bot) ||
  (bot.orderType === ExchangeOrderType.gridV4Futures &&
    !isFollow(bot) &&
    // Set for the strategies of a copy bot or leading bot, which can't be copied separately.
    bot.copy_bot_order_id === undefined);

/** Query for whether a bot has followers, or has earned a share of their profits. */
export const followersQuery = ({ id: orderId, orderType }: { id: string; orderType: string }) => ({
  key: [...botQueryKey, 'followers', orderId],
  queryFn: () => {
    const botReference = { orderId, orderType };
    return forkJoin([
      getCopyBotOrderFollowers(botReference),
      getCopyBotOrderShareSettledProfit(botReference),
    ]).pipe(map((lists) => lists.some(({ results }) => toRecordList(results).length > 0)));
  },
});
