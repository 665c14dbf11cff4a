import { forkJoin, map } from 'rxjs';
import { recordsOf } from '@/network/answer/fields';
import { getCopyBotOrderFollowers, getCopyBotOrderShareSettledProfit } from '@/trade_api/bots/botRecords';
import { botQuestions } from '@/trade_api/live/botOrders';

/** Whether others follow a bot, or have left something of their profits to its owner. */
export const hasFollowers = ({ id: orderId, orderType }: { id: string; orderType: string }) => ({
  key: [...botQuestions, 'followers', orderId],
  ask: () => {
    const about = { orderId, orderType };
    return forkJoin([getCopyBotOrderFollowers(about), getCopyBotOrderShareSettledProfit(about)]).pipe(
      map((lists) => lists.some(({ results }) => recordsOf(results).length > 0)),
    );
  },
});
