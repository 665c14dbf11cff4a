import { forkJoin, map } from 'rxjs';
import { botQueryKey } from '@/bot/live/botOrders';
import { toRecordList } from '@/network/answer/fields';
import { getCopyBotOrderFollowers, getCopyBotOrderShareSettledProfit } from './records/recordRequests';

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
