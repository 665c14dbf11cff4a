import { map } from 'rxjs';
import { gridV4AdjustParams } from '@/bot/change/botActions';
import type { Bot } from '@/bot/change/changeBot';
import type { NewRange } from '@/bot/grid/runningGrid';
import { GridAdjustPositionType } from '@/bot/terms';

/** The request that gives a running spot grid its range, and so much more money of the quote coin: it always names both. */
export const adjustmentOf =
  ({ id: orderId, orderType }: Bot, wanted: NewRange & { quote_invest: string }) =>
  (once: string) => {
    const params = { ...wanted, type: GridAdjustPositionType.adjustParams, unique_id: once };
    return gridV4AdjustParams({ orderId, orderType, params }, once).pipe(map(() => ({})));
  };
