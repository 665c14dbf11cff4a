import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { defineOneClickChange } from '@/futures/oneClick/defineOneClickChange';
import { addedMarginOf, openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey, withPositionRefresh } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { MarginDirection } from './transferFuturesMargin';

/** Fields of the transfer request, which also identify a retry. */
export const oneClickMarginDedupeKey = (
  { quote: coin }: Pick<OneClickOrder, 'quote'>,
  amount: string,
  direction: MarginDirection,
) => ({ amount, coin, direction });

/** Adds margin to a one-click position, which moves its liquidation price away, or withdraws it. */
export const moveOneClickMargin = defineOneClickChange({
  // Nothing is sent if one of these values has changed since the form opened, for example on another device.
  ifUnchanged: (order, direction: MarginDirection) => {
    // Added margin lowers the risk, whatever has changed.
    if (direction === 'in') return undefined;
    const [, stopLoss] = order.exits ?? [];
    return {
      size: openQuantityOf(order).toFixed(),
      margin: totalInvestedIn(order).toFixed(),
      stopLoss,
    };
  },
  run: (
    // `defineOneClickChange` adds the last two: `precondition` checks the values of `ifUnchanged` before sending.
    { hm_order_id, quote, precondition, sendAndCompare },
    direction: MarginDirection,
    amount: string,
    onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
  ): Promise<ChangeOutcome> =>
    change({
      lockKey: oneClickLockKey(hm_order_id),
      kind: 'futures.marginOneClick',
      choice: oneClickMarginDedupeKey({ quote }, amount, direction),
      precondition,
      steps: (transfer, tools) =>
        // After a lost response, compares the added margin to find out whether the request has arrived.
        sendAndCompare(tools, {
          valueOf: addedMarginOf,
          request: (requestId) => OneClickAPI.moveMargin(hm_order_id, transfer, requestId),
        }),
      onOutcome: withPositionRefresh(onOutcome),
    }),
});
