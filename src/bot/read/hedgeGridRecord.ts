import { OrderInnerStatus } from '@/base/trade/orderTypes';
import {
  calculatedLaterFields,
  type Data,
  defineRecord,
  enumValue,
  flag,
  numberOrNaN,
  numbersOrNaN,
  numbersOrZero,
  text,
  toNumberOrZero,
  toTimestamp,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { isRunningServerState } from '@/order/orderState';
import type { Pair } from './displayedPair';
import { convertFuturesGrid } from './futuresGridRecord';
import { stopTypeFields } from './gridFields';

// A hedge is a bot that runs two futures grids at once: one profits from rising prices (long), the other from falling ones (short).
// Fields in `calculatedLaterFields` are 0 here. The app calculates them later from the current price.

const optionalTime = (from: string) => ({
  from,
  read: (value: unknown) => toNumberOrZero(toTimestamp(value)),
});
const convertSideFields = defineRecord({
  innerStatus: enumValue(OrderInnerStatus, 'status'),
  msg: text('reason_by'),
  ...calculatedLaterFields('profit', 'profitRate'),
  // Milliseconds, 0 if unknown. A side can start later and close earlier than the bot.
  timestamp: optionalTime('create_time'),
  closeTimestamp: optionalTime('close_time'),
});
const convertSide = (data: unknown, trend: 'long' | 'short', pair: Pair) => {
  if (!isRecord(data)) return undefined;
  const side = convertSideFields(data);
  const { order_status: orderStatus } = data;
  // Without the status of its order, a side counts as running until its own status is "canceled".
  const isRunning =
    orderStatus === undefined
      ? side.innerStatus !== OrderInnerStatus.canceled
      : isRunningServerState(orderStatus);
  return { ...convertFuturesGrid({ ...data, trend }, pair), ...side, trend, isRunning };
};
/** Record of one side of a hedge: its long or its short grid. */
export type HedgeSideRecord = NonNullable<ReturnType<typeof convertSide>>;

const convertCommonFields = defineRecord({
  ...stopTypeFields,
  parameter_hidden: flag(),
  ...numbersOrZero('loss_stop', 'loss_stop_delay', 'profit_stop', 'profit_stop_delay'),
  extra_margin: numberOrNaN(),
  ...numbersOrNaN('trx_history', 'trx_24h'),
  ...calculatedLaterFields(
    'totalProfit',
    'unRealizedProfit',
    'gridProfit',
    'totalProfitPercent',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'total_profit_percentage',
    'grid_profit_percentage',
  ),
});

/**
 * Converts a hedge: a long and a short futures grid, one of which can be missing. Common fields have the same names as in each
 * grid.
 */
export const convertHedgeGrid = (data: Data, pair: Pair) => {
  const [long, short] = [convertSide(data.long, 'long', pair), convertSide(data.short, 'short', pair)];
  // Includes closed sides, whose profit is part of the total.
  const totalCost = SafeDecimal.sum(long?.totalCost ?? 0, short?.totalCost ?? 0).toNumber();
  return { ...convertCommonFields(data), totalCost, long, short };
};
export type HedgeGridOrder = ReturnType<typeof convertHedgeGrid>;
