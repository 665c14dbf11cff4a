import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { isShort } from './spotResult';

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

/** The prices at which it ends: newer ones can also go by their profit. */
const stopPricesOf = ({ exchangeGridV5Order: newest }: ExchangeOrder, { trailing, stop }: GridOrder) => ({
  takeProfit: newest && !isPriceStop(newest.profit_stop_type) ? undefined : trailing,
  stopLoss: newest && !isPriceStop(newest.loss_stop_type) ? undefined : stop,
});

/** Why a stop ends the bot at once, where it is or where it is to begin, or would never come. */
export const spotStopProblem = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: ChangeTriggerPriceType,
  price: string,
  latest: string,
) => {
  const waits = grid.isConditionAndNotTriggered;
  const beginning = type === triggerPrice ? price : grid.condition;
  const trend = isShort(grid) ? GridFuturesTrend.short : GridFuturesTrend.long;
  const wrong = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice: waits ? beginning : latest,
    ...(type === triggerPrice
      ? stopPricesOf(order, grid)
      : { [type === stopProfit ? 'takeProfit' : 'stopLoss']: price }),
  });
  if (wrong) return waits ? $st('running_ends_at_once') : wrong;
  return type === stopLoss ? lateStopProblem(price, trend, liquidationOfLoan(order)) : undefined;
};
