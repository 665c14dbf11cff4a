import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { cancelTriggerOrder, triggerLockKey } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { ownerIdOf } from '@/futures/orders/triggersByOwner';
import { TradeCard } from '@/futures/screens/components/TradeCard';
import { cancelExit } from '@/futures/screens/exits/cancelExit';
import { openExitSheet } from '@/futures/screens/exits/openExits';
import { openTrailingStopSheet } from '@/futures/screens/exits/openTrailingStopSheet';
import { hasNoUnknownValues } from '@/order/terms';
import { openEditTriggerSheet } from './openEditTriggerSheet';
import { type OrderCardProps, usePairTexts } from './pairTexts';

const stateTexts = {
  // The price hasn't reached the activation price of a trailing stop yet.
  WAITING: 'trigger_state_waiting',
  SUBMITTED: 'order_state_not_triggered',
  CANCELED: 'order_state_canceled',
  REJECTED: 'order_state_rejected',
  TRIGGERED: 'sl_pro_order_trigger',
} as const;

/**
 * Whether the order is an exit: a take-profit, stop-loss or trailing stop. Others are independent, such as a purchase at a trigger
 * price.
 */
const isExitOrder = (order: FutureTriggerOrder) => {
  // Only trailing stops have a callback.
  const isTrailingStop = order.callback_type !== undefined;
  // The position that the exit closes, or the pending order that will open this position.
  const hasOwner = Boolean(ownerIdOf(order));
  return isTrailingStop || hasOwner;
};

/**
 * Names an exit by what it closes, such as "Take-profit of a long", and any other order by its side. `isRise` selects the colour:
 * that of a rising price for purchases and take-profits, that of a falling one for sales and stop-losses.
 */
const useTag = (order: FutureTriggerOrder) => {
  const { side } = order;
  const st = useStr();
  const isBuy = side === 'BUY';
  if (side === 'unknown') return undefined;
  if (!isExitOrder(order)) return { text: st(isBuy ? 'orders_side_buy' : 'orders_side_sell'), isRise: isBuy };
  const kind = exitKindOf(order);
  // Without a position side, a take-profit can't be told from a stop-loss.
  if (!kind) return undefined;
  if (kind === 'trailingStop')
    return { text: st(isBuy ? 'track_buy_short' : 'track_sell_long'), isRise: isBuy };
  return kind === 'tp'
    ? { text: st(isBuy ? 'tp_close_short' : 'tp_close_long'), isRise: true }
    : { text: st(isBuy ? 'sl_close_short' : 'sl_close_long'), isRise: false };
};

/** From which side the market reaches the trigger price, or the activation price of a trailing stop. */
const signs = {
  GREATER_EQUAL: '≥ ',
  TRAILING_UP_BACK: '≥ ',
  LESS_EQUAL: '≤ ',
  TRAILING_DOWN_REV: '≤ ',
  unknown: '',
} as const;

/**
 * Returns a function that opens the form for the order. Undefined for exits whose position isn't open yet, and for orders with
 * values that this version of the app doesn't know.
 */
const findEditAction = (order: FutureTriggerOrder, position: FuturesPosition | undefined) => {
  if (position) {
    const kind = exitKindOf(order);
    if (!kind) return undefined;
    return () => (kind === 'trailingStop' ? openTrailingStopSheet(position) : openExitSheet(position));
  }
  const isExitWithoutPosition = Boolean(ownerIdOf(order));
  if (isExitWithoutPosition || !hasNoUnknownValues(order)) return undefined;
  return () => openEditTriggerSheet(order);
};

/** Card of a trigger order, which can also be a take-profit, a stop-loss or a trailing stop. */
export const TriggerCard = ({ order, isEnded = false }: OrderCardProps<FutureTriggerOrder>) => {
  const { st, num, price, quantity, quoteDisplay, timeText } = usePairTexts(order.symbol);
  const isBusy = useBusy(triggerLockKey(order.trigger_id));
  const isExit = isExitOrder(order);
  const sides = { side: order.side, position_side: order.position_side };
  // Exits name what they close in their tag.
  const isClosing =
    !isExit && hasNoUnknownValues(sides) && CalculateUtils.isClosePosition(sides.side, sides.position_side);
  const watchedPriceText = {
    LASTPRICE: `${st('tp_sl_latest')} `,
    MARKPRICE: `${st('tp_sl_mark')} `,
    unknown: '',
  }[order.trigger_price_type];
  const triggerText = (value?: string) =>
    value === undefined
      ? '--'
      : `${watchedPriceText}${signs[order.trigger_type ?? 'unknown']}${price(value)}`;
  /** Distance from the best price at which a trailing stop closes, by `callback_type`. */
  const callbackTexts = {
    CALLBACK_RATE: () => num(order.callback_value, { style: 'percent', precision: 1 }),
    CALLBACK_RANGE: () => `${price(order.callback_value)} ${quoteDisplay}`,
    unknown: () => '--',
  };
  const edit = findEditAction(order, usePosition(order.trigger_position_id ?? '', !isEnded));
  const cancel = () =>
    isExit
      ? cancelExit(order)
      : cancelTriggerOrder(order, reportOutcome(st('cancel_order_by_single_success')));
  return (
    <TradeCard
      symbol={order.symbol}
      tag={useTag(order)}
      note={
        [
          order.origin_order_state && st(stateTexts[order.origin_order_state]),
          isClosing && st('orders_reduces'),
        ]
          .filter(Boolean)
          .join(' · ') || undefined
      }
      figures={[
        ...(order.callback_type
          ? [
              { title: st('orders_callback'), value: callbackTexts[order.callback_type]() },
              {
                title: st('track_active_price_label'),
                value: triggerText(order.activation_price),
              },
            ]
          : [
              {
                title: st('orders_trigger'),
                value: triggerText(order.trigger_price),
              },
              {
                title: st('word_price'),
                value:
                  order.type === 'LIMIT' || order.type === 'unknown'
                    ? price(order.price)
                    : st('orders_market'),
              },
            ]),
        {
          title: st('orders_amount'),
          // Exits without an amount close the whole position, or all that their order opens.
          value:
            order.amount === undefined && isExit
              ? st(order.trigger_position_id ? 'exits_all' : 'exits_all_ordered')
              : quantity(order.amount),
        },
        order.origin_order_state === 'TRIGGERED'
          ? { title: st('trend_trigger_time'), value: order.close_time ? timeText(order.close_time) : '--' }
          : { title: st('word_time'), value: timeText(order.timestamp) },
      ]}
      actions={
        isEnded
          ? []
          : [
              ...(edit ? [{ text: st('orders_edit'), onPress: edit, isBusy }] : []),
              { text: st('orders_cancel'), onPress: () => void cancel(), isBusy },
            ]
      }
    />
  );
};
