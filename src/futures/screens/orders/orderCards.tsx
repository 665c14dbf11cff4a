/*
 * Turns open and ended futures orders into the props of a `TradeCard`: a tag for the side, a note
 * for the state, figures and buttons. There is one component each for plain orders, for trigger
 * orders with the exits among them, and for trend line orders; they share the formatting in
 * `usePairTexts`. Each card derives a busy flag from the id of its order and gives it to all of
 * its buttons. Ended orders get no buttons, and unknown values lead to a missing tag, "--" or
 * fewer buttons rather than to a default.
 */
import { usePartOfUserValue } from '@/base/store/userValue';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { tellEnd } from '@/change/tellEnd';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, usePosition } from '@/futures/account/futuresAccount';
import { guardKindOf } from '@/futures/exits/TPSLUtils';
import { wouldOnlyReduce } from '@/futures/open/byHand/orderFigures';
import { cancelOrder, orderInWork } from '@/futures/orders/cancelOrder';
import type { CustomFuturesOrder } from '@/futures/orders/customOrders';
import { guardedBy, useTPSLByOrderId } from '@/futures/orders/liveTriggers';
import {
  cancelTrendsOrder,
  type FutureTrendOrder,
  isTrendOrderTriggered,
  trendInWork,
} from '@/futures/orders/trendOrders';
import { cancelTriggerOrder, triggerInWork } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { useTierText } from '@/futures/screens/bestPrice/useTierText';
import { cancelAsked, cancelExit } from '@/futures/screens/exits/cancelExit';
import { openExitSheet, openOrderExitSheet } from '@/futures/screens/exits/openExits';
import { openTrackSheet } from '@/futures/screens/exits/openTrackSheet';
import { type CardAction, TradeCard } from '@/futures/screens/pieces/TradeCard';
import { countedExits } from '@/futures/screens/positions/countedExits';
import { orderPoster } from '@/futures/share/orderPoster';
import { buildTierFromOrder, isBBOChaseOrder } from '@/futures/terms/bboTiers';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isUnderstood, type Understood } from '@/order/terms';
import { openPoster } from '@/share/openPoster';
import { openEditOrderSheet } from './openEditOrderSheet';
import { openEditTriggerSheet } from './openEditTriggerSheet';

// All kinds of orders as the one card, open or ended.

interface Shown<Order> {
  order: Order;
  /** An ended order has no buttons. */
  isEnded?: boolean;
}

/** Prices and quantities of a pair, "--" for what is not known. */
const usePairTexts = (key: string) => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(key);
  const { baseDisplay, quoteDisplay } = pair;
  const { month_minute_second: timeText } = useDateFormatter();
  return {
    st,
    num,
    timeText,
    quoteDisplay,
    // Only undefined becomes "--". A value of 0 is known and is shown as a number.
    price: (value?: Numeric) => (value === undefined ? '--' : num(value, priceFormat(pair))),
    quantity: (value?: Numeric) => (value === undefined ? '--' : `${num(value)} ${baseDisplay}`),
  };
};

export const OrderCard = ({ order, isEnded = false }: Shown<CustomFuturesOrder>) => {
  const { st, price, quantity, timeText } = usePairTexts(order.symbol);
  const symbol = useSymbolWithDefault(order.symbol);
  const tierText = useTierText();
  const isBusy = useBusy(orderInWork(order.id));
  const isBuy = order.side === 'BUY';
  const isLimit = CalculateUtils.isFuturesLimit(order.type);
  // An order whose type or side isn't understood can be cancelled, but not changed.
  const known = isUnderstood(order) ? order : undefined;
  // Undefined for an order that isn't understood, which then counts as not closing in the checks
  // below.
  const isClosing = known && CalculateUtils.isClosePosition(known.side, known.position_side);
  /** The exchange moves its price: a new one by hand would end that. */
  const isChasing = isBBOChaseOrder(order.origin.tag);
  const level = buildTierFromOrder(order.origin);
  // Joins only the notes that apply, so there is no separator with a single one. If none applies,
  // the text is empty and the card gets undefined instead.
  const openNote = [isChasing && st('orders_chasing'), isClosing && st('orders_reduces')]
    .filter(Boolean)
    .join(' · ');
  const endedNote = () => {
    // This has to come first: `!NaN` is true, so a filled quantity that is no number would
    // otherwise pass for nothing filled.
    if (Number.isNaN(Number(order.filled))) return undefined;
    if (!Number(order.filled)) return st('order_state_canceled');
    // Compared as decimals and not as text: 0.004 of 0.01 is filled partly, while "0.010" of
    // "0.01" is filled.
    return st(new SafeDecimal(order.filled).lessThan(order.qty) ? 'orders_filled_partly' : 'word_filled');
  };
  const cancel: CardAction = {
    text: st('orders_cancel'),
    onPress: () => void cancelOrder(order),
    isBusy,
  };
  const { isCounted, tpOrder, slOrder } = useTPSLByOrderId(order.id, !isEnded);
  // From 0 to 2, as an order has at most one take-profit and one stop-loss here.
  const exitCount = [tpOrder, slOrder].filter(Boolean).length;
  // Only the rest can still change the position: with 0.004 of 0.01 filled, the check below is
  // made for 0.006.
  const left = new SafeDecimal(order.qty).minus(order.filled);
  const isReducing = usePartOfUserValue(
    customAssets,
    (asset) => known !== undefined && wouldOnlyReduce(asset, { symbol, side: known.side, quantity: left }),
    !isEnded,
  );
  // It opens nothing that could be guarded. Exits that are set already can still be taken back.
  const hasExits = !isClosing && (!isReducing || exitCount > 0);
  // Needs an order that is understood, because both sheets rely on a known side and type. The two
  // buttons are independent: a chasing order can still get exits but no "Edit", and a closing
  // order can be edited but gets no exits.
  const changes = (sided: Understood<CustomFuturesOrder>): CardAction[] => [
    ...(!hasExits
      ? []
      : [
          {
            id: 'exits',
            text: countedExits(st('exits_button'), isCounted, exitCount),
            onPress: () => openOrderExitSheet(sided),
            isBusy,
          },
        ]),
    ...(isChasing ? [] : [{ text: st('orders_edit'), onPress: () => openEditOrderSheet(sided), isBusy }]),
  ];
  // An ended order shows its average price if that is above 0, otherwise the same as an open one.
  // A type that isn't known shows the price of the order, so that it isn't passed off as a market
  // order. Market orders and orders that aren't understood keep only the cancel button while open.
  return (
    <TradeCard
      symbol={order.symbol}
      tag={
        order.side === 'unknown'
          ? undefined
          : { text: st(isBuy ? 'orders_side_buy' : 'orders_side_sell'), isRise: isBuy }
      }
      note={isEnded ? endedNote() : openNote || undefined}
      onShare={
        isEnded || !known
          ? undefined
          : () =>
              openPoster(
                orderPoster({
                  symbol,
                  side: known.side,
                  amount: order.qty,
                  price: order.price,
                  isClosing,
                }),
              )
      }
      figures={[
        {
          title: st('word_price'),
          value:
            isEnded && Number(order.average) > 0
              ? price(order.average)
              : isLimit || order.type === 'unknown'
                ? price(order.price)
                : st('orders_market'),
        },
        { title: st('orders_amount'), value: quantity(order.qty) },
        { title: st('word_filled'), value: quantity(order.filled) },
        { title: st('word_time'), value: timeText(order.timestamp) },
        ...(level ? [{ title: st('bbo_tier'), value: tierText(level) }] : []),
      ]}
      actions={isEnded ? [] : [...(isLimit && known ? changes(known) : []), cancel]}
    />
  );
};

/**
 * `as const` keeps the values as exact message ids, which `st` can check, instead of widening them
 * to plain strings.
 */
const stateTexts = {
  WAITING: 'trigger_state_waiting',
  SUBMITTED: 'order_state_not_triggered',
  CANCELED: 'order_state_canceled',
  REJECTED: 'order_state_rejected',
  TRIGGERED: 'sl_pro_order_trigger',
} as const;

/**
 * The side is that of the order, so an exit names the opposite position: "BUY" closes a short and
 * "SELL" a long. As a hook it has to run on each render of the card, and `useStr` therefore stands
 * before the first early return.
 */
const useTag = (order: FutureTriggerOrder) => {
  const { side } = order;
  const st = useStr();
  const isBuy = side === 'BUY';
  if (side === 'unknown') return undefined;
  // Neither an exit nor trailing, so it is shown as a simple buy or sell.
  if (!guardedBy(order) && !order.callback_type)
    return { text: st(isBuy ? 'orders_side_buy' : 'orders_side_sell'), isRise: isBuy };
  const kind = guardKindOf(order);
  // Which of the two it is can't be told where no side is named.
  if (!kind) return undefined;
  if (kind === 'track') return { text: st(isBuy ? 'track_buy_short' : 'track_sell_long'), isRise: isBuy };
  // Here the colour follows the kind and not the side: a take-profit counts as a rise even if it
  // sells, a stop-loss as a fall even if it buys.
  return kind === 'tp'
    ? { text: st(isBuy ? 'tp_close_short' : 'tp_close_long'), isRise: true }
    : { text: st(isBuy ? 'sl_close_short' : 'sl_close_long'), isRise: false };
};

/**
 * The trailing types are listed too, because their activation price is shown with the same signs.
 * An unknown type gets no sign, as either one could be wrong.
 */
const signs = {
  GREATER_EQUAL: '≥ ',
  TRAILING_UP_BACK: '≥ ',
  LESS_EQUAL: '≤ ',
  TRAILING_DOWN_REV: '≤ ',
  unknown: '',
} as const;

/** The sheet in which an order is changed; nothing for one whose position has not opened yet. */
const editOf = (order: FutureTriggerOrder, position: FuturesPosition | undefined) => {
  // Gives a function to call on press, or undefined, which leaves out the "Edit" button. An exit
  // with a position opens a sheet for that position, unless its kind can't be told. Without a
  // position, only an order that is no exit and is fully understood can be edited, in the sheet
  // for trigger orders.
  const kind = guardKindOf(order);
  if (position) return kind && (() => (kind === 'track' ? openTrackSheet : openExitSheet)(position));
  return guardedBy(order) || !isUnderstood(order) ? undefined : () => openEditTriggerSheet(order);
};

export const TriggerCard = ({ order, isEnded = false }: Shown<FutureTriggerOrder>) => {
  const { st, num, price, quantity, quoteDisplay, timeText } = usePairTexts(order.symbol);
  const isBusy = useBusy(triggerInWork(order.trigger_id));
  // A callback type that is present but unknown counts as trailing too, so such an order is never
  // treated as plain.
  const isTrack = order.callback_type !== undefined;
  // Decides two things below: how the order is cancelled, and what a missing amount means. For an
  // exit that is the whole position, for a plain order just "--".
  const isPlain = !isTrack && !guardedBy(order);
  // The space belongs to the label, so that an unknown price type leaves no gap before the sign.
  const watched = {
    LASTPRICE: `${st('tp_sl_latest')} `,
    MARKPRICE: `${st('tp_sl_mark')} `,
    unknown: '',
  }[order.trigger_price_type];
  // Puts the watched price, the sign and the value together: "MARKPRICE", "LESS_EQUAL" and 40000
  // give the label for the mark price, "≤" and the formatted 40000. A missing value is caught
  // first, so that no label or sign stands before "--".
  const at = (value?: string) =>
    value === undefined ? '--' : `${watched}${signs[order.trigger_type ?? 'unknown']}${price(value)}`;
  // Functions, so that only the entry of the order's own type is formatted. The same field holds a
  // fraction for a rate, where 0.01 is one percent, and an amount in the quote currency for a
  // range.
  const callbacks = {
    CALLBACK_RATE: () => num(order.callback_value, { style: 'percent', precision: 1 }),
    CALLBACK_RANGE: () => `${price(order.callback_value)} ${quoteDisplay}`,
    unknown: () => '--',
  };
  // `usePosition` is a hook and can't be skipped for orders without a position id, hence the
  // fallback for the key.
  const edit = editOf(order, usePosition(order.trigger_position_id ?? '', !isEnded));
  // A plain order is cancelled directly and reports its end with a message. Exits and trailing
  // orders go through `cancelExit`, which gets nothing but the order.
  const cancel = () =>
    isPlain ? cancelTriggerOrder(order, tellEnd(st('cancel_order_by_single_success'))) : cancelExit(order);
  // A trailing order shows its callback and activation price in place of the trigger price and
  // order price. The last figure depends on the state: a triggered order shows when it ended, or
  // "--" if that time is missing or 0, and any other shows its own timestamp.
  return (
    <TradeCard
      symbol={order.symbol}
      tag={useTag(order)}
      note={order.origin_order_state ? st(stateTexts[order.origin_order_state]) : undefined}
      figures={[
        ...(order.callback_type
          ? [
              { title: st('orders_callback'), value: callbacks[order.callback_type]() },
              {
                title: st('track_active_price_label'),
                value: at(order.activation_price),
              },
            ]
          : [
              {
                title: st('orders_trigger'),
                value: at(order.trigger_price),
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
          value: order.amount === undefined && !isPlain ? st('exits_all') : quantity(order.amount),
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

/** What lasts for a moment only has none. */
const trendTexts: Partial<Record<FutureTrendOrder['strategy_status'], PlainMessageId>> = {
  canceled: 'trend_status_canceled',
  rejected: 'trend_status_rejected',
  triggered: 'trend_status_triggered',
  waiting: 'trend_status_waiting',
  prepare: 'trend_status_prepare',
};

export const TrendCard = ({ order, isEnded = false }: Shown<FutureTrendOrder>) => {
  const { st, price, quantity, timeText } = usePairTexts(order.symbol);
  const isBusy = useBusy(trendInWork(order.hm_order_id));
  const isBuy = order.side === 'BUY';
  // The state shown is `strategy_status`. The order also has a `status`, which this card doesn't
  // read.
  const { strategy_status: state, monitor_type, monitor_price } = order;
  const cancel = () => cancelTrendsOrder(order.hm_order_id, tellEnd(st('cancel_order_by_single_success')));
  // Undefined for a state without a text, and the card then has no note. "unknown" has no text
  // either, but is told apart below and shown as "--".
  const stateText = trendTexts[state];
  /** Nothing is told of an order that was cancelled at its line. */
  const ifTriggered = <Value,>(value: Value | undefined, toText: (known: Value) => string) =>
    isTrendOrderTriggered(order) && value ? toText(value) : '--';
  // The result figures are added only for an ended order. They need an order that was triggered
  // and a value that isn't empty, so a `monitor_ts` of 0 gives "--" and not a date in 1970.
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
          title: st('trend_realtime_price'),
          value: monitor_price
            ? `${st('tp_sl_latest')} ${monitor_type === 'LESS_EQUAL' ? '≤' : '≥'} ${price(monitor_price)}`
            : '--',
        },
        ...(isEnded
          ? [
              { title: st('trade_trigger_price'), value: ifTriggered(order.triggered_price, price) },
              { title: st('order_title_avg_price'), value: ifTriggered(order.avg_price, price) },
              { title: st('trend_filled_qty'), value: ifTriggered(order.filled, quantity) },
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
                // `cancel` is handed over and not called here, so that nothing is cancelled before
                // the user has answered the question.
                onPress: () => void cancelAsked(cancel, { content: st('trend_cancel_text') }),
                isBusy,
              },
            ]
      }
    />
  );
};
