import type { PlainMessageId } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import {
  cancelTrendsOrder,
  type FutureTrendOrder,
  isTrendOrderTriggered,
  trendLockKey,
} from '@/futures/orders/trendOrders';
import { TradeCard } from '@/futures/screens/components/TradeCard';
import { confirmAndCancel } from '@/futures/screens/exits/cancelExit';
import { type OrderCardProps, usePairTexts } from './pairTexts';

/** States that last only a moment have no text. */
const trendTexts: Partial<Record<FutureTrendOrder['strategy_status'], PlainMessageId>> = {
  canceled: 'trend_status_canceled',
  rejected: 'trend_status_rejected',
  triggered: 'trend_status_triggered',
  waiting: 'trend_status_waiting',
  prepare: 'trend_status_prepare',
};

/** An order that is triggered at a line which the user has drawn in the website's chart. */
export const TrendCard = ({ order, isEnded = false }: OrderCardProps<FutureTrendOrder>) => {
  const { st, price, quantity, timeText } = usePairTexts(order.symbol);
  const isBusy = useBusy(trendLockKey(order.hm_order_id));
  const isBuy = order.side === 'BUY';
  const { strategy_status: state, monitor_type, monitor_price } = order;
  const cancel = () =>
    cancelTrendsOrder(order.hm_order_id, reportOutcome(st('cancel_order_by_single_success')));
  const stateText = trendTexts[state];
  /** Orders that were never triggered have no result. */
  const ifTriggered = <Value,>(value: Value | undefined, toText: (known: Value) => string) =>
    isTrendOrderTriggered(order) && value ? toText(value) : '--';
  return (
    <TradeCard
      symbol={order.symbol}
      tag={
        order.side === 'unknown'
          ? undefined
          : { text: st(isBuy ? 'trend_buy_long' : 'trend_sell_short'), isRise: isBuy }
      }
      note={state === 'unknown' ? '--' : stateText && st(stateText)}
      figures={[
        {
          // The order is triggered when the latest price reaches the drawn line, whose price is `monitor_price`.
          title: st('trend_realtime_price'),
          value:
            monitor_price && monitor_type !== 'unknown'
              ? `${st('tp_sl_latest')} ${monitor_type === 'LESS_EQUAL' ? '≤' : '≥'} ${price(monitor_price)}`
              : '--',
        },
        ...(isEnded
          ? [
              { title: st('trade_trigger_price'), value: ifTriggered(order.triggered_price, price) },
              { title: st('order_title_avg_price'), value: ifTriggered(order.avg_price, price) },
              { title: st('trend_filled_qty'), value: ifTriggered(order.filled, quantity) },
              // Despite its name, `monitor_ts` is the time of the trigger.
              { title: st('trend_trigger_time'), value: ifTriggered(order.monitor_ts, timeText) },
            ]
          : []),
        { title: st('trend_monitor_time'), value: order.create_time ? timeText(order.create_time) : '--' },
      ]}
      actions={
        isEnded
          ? []
          : [
              {
                text: st('orders_cancel'),
                onPress: () => void confirmAndCancel(cancel),
                isBusy,
              },
            ]
      }
    />
  );
};
