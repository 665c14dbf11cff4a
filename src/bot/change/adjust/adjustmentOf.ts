import { gridV4AdjustParams } from '@/bot/change/botActions';
import type { Bot } from '@/bot/change/changeBot';
import type { NewRange } from '@/bot/grid/runningGrid';
import { GridAdjustPositionType } from '@/bot/terms';

/** Creates the request for a new range of a running spot grid, with an added investment in the quote coin. */
export const adjustmentOf =
  ({ id: orderId, orderType }: Bot, newRange: NewRange & { quote_invest: string }) =>
  (requestId: string) => {
    const params = { ...newRange, type: GridAdjustPositionType.adjustParams, unique_id: requestId };
    return gridV4AdjustParams({ orderId, orderType, params }, requestId);
  };
