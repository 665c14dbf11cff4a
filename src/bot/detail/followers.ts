import { forkJoin, map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { supportsPublishing } from '@/bot/change/publish/publishing';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toRecordList } from '@/network/answer/fields';
import { getCopyBotOrderFollowers, getCopyBotOrderShareSettledProfit } from './records/recordRequests';

/** Futures grids can't be published, but their owners still get a share from users who copied them by link. */
export const couldHaveFollowers = (bot: ExchangeOrder): boolean =>
  supportsPublishing(bot) ||
  (bot.orderType === ExchangeOrderType.gridV4Futures &&
    !isFollow(bot) &&
    // Strategies of a copy bot can't be copied separately.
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
