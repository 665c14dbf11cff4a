import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { CloseProfitText } from '@/futures/close/reportManualClose';
import { isHistoryOrder, isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { fetchOneClickOrder, fetchSettledOrder } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { getTotalProfit } from '@/futures/oneClick/profits';
import { oneClickRecordLink } from '@/futures/screens/components/recordLinks';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { goToFuturesPage } from '@/order/tradePage';

/**
 * Reports the closing of a whole position. The message includes the profit if the server has already settled the position.
 * `closeProfitText` formats the total profit.
 */
export const reportClosed = async (
  order: OneClickOrder,
  outcome: ChangeOutcome,
  closeProfitText: CloseProfitText,
) => {
  // The position was still being opened: its page has nothing more to show, so the list opens.
  if (outcome.status === 'accepted' && isNotFullFilledOrder(order))
    goToFuturesPage(`${order.base}/${order.quote}`, { scrollToPosition: 'positions' });
  const latestOrder =
    outcome.status === 'accepted'
      ? await fetchSettledOrder(order.hm_order_id).catch(() => undefined)
      : undefined;
  const isClosed = latestOrder !== undefined && isHistoryOrder(latestOrder);
  const isBooked = isClosed && !latestOrder.is_settling;
  reportOutcome({
    title: $st(isClosed ? 'position_gone_title' : 'close_sent'),
    // The price doesn't matter once the position is closed.
    content: isBooked ? closeProfitText(getTotalProfit(latestOrder, 0)) : undefined,
  })(outcome);
};

/**
 * Reports the closing of a part. Small orders are already filled when their response arrives. For larger ones, the list of
 * positions reports the end.
 */
export const reportPartClosed = async (
  order: OneClickOrder,
  closedQuantity: SafeDecimal,
  outcome: ChangeOutcome,
) => {
  const latestOrder =
    outcome.status === 'accepted'
      ? await fetchOneClickOrder(order.hm_order_id).catch(() => undefined)
      : undefined;
  const quantityBefore = openQuantityOf(order).abs();
  const isFilled =
    latestOrder && openQuantityOf(latestOrder).abs().plus(closedQuantity).lessThanOrEqualTo(quantityBefore);
  reportOutcome(
    $st(isFilled ? 'sr_reduce_position_success' : 'close_sent'),
    oneClickRecordLink(order),
  )(outcome);
};
