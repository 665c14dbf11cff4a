import { useBusy } from '@/change/busy';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { cancelOrder, orderLockKey } from '@/futures/orders/cancelOrder';
import type { CustomFuturesOrder } from '@/futures/orders/customOrders';
import { useTPSLByOrderId } from '@/futures/orders/liveTriggers';
import { useTierText } from '@/futures/screens/bestPrice/useTierText';
import { type CardAction, TradeCard } from '@/futures/screens/components/TradeCard';
import { openOrderExitSheet } from '@/futures/screens/exits/openExits';
import { labelWithExitCount } from '@/futures/screens/positions/labelWithExitCount';
import { orderPoster } from '@/futures/share/orderPoster';
import { buildTierFromOrder, isBBOChaseOrder } from '@/futures/terms/bboTiers';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hasNoUnknownValues, type WithoutUnknowns } from '@/order/terms';
import { openPoster } from '@/share/openPoster';
import { openEditOrderSheet } from './openEditOrderSheet';
import { type OrderCardProps, usePairTexts } from './pairTexts';

/** A futures order of the user, open or ended. Open orders can be changed and cancelled. */
export const OrderCard = ({ order, isEnded = false }: OrderCardProps<CustomFuturesOrder>) => {
  const { st, price, quantity, timeText } = usePairTexts(order.symbol);
  const symbol = useSymbolWithDefault(order.symbol);
  const tierText = useTierText();
  const isBusy = useBusy(orderLockKey(order.id));
  const isBuy = order.side === 'BUY';
  const isLimit = CalculateUtils.isFuturesLimit(order.type);
  // An order with an unknown type or side can be cancelled, but not changed.
  const knownOrder = hasNoUnknownValues(order) ? order : undefined;
  /** The order can only close a position, whose side it names in `position_side`. */
  const isClosing = knownOrder && CalculateUtils.isClosePosition(knownOrder.side, knownOrder.position_side);
  /** The exchange adjusts the price to the order book until the order is filled. A manual change would end that. */
  const isChasing = isBBOChaseOrder(order.origin.tag);
  /** Level of the order book that determines the price, if any. */
  const level = buildTierFromOrder(order.origin);
  const openNote = [isChasing && st('orders_chasing'), isClosing && st('orders_reduces')]
    .filter(Boolean)
    .join(' · ');
  const endedNote = () => {
    if (Number.isNaN(Number(order.filled))) return undefined;
    if (!Number(order.filled)) return st(order.isRejected ? 'order_state_rejected' : 'order_state_canceled');
    return st(new SafeDecimal(order.filled).lessThan(order.qty) ? 'orders_filled_partly' : 'word_filled');
  };
  const priceText = () => {
    if (isEnded && Number(order.average) > 0) return price(order.average);
    return isLimit || order.type === 'unknown' ? price(order.price) : st('orders_market');
  };
  const cancel: CardAction = {
    text: st('orders_cancel'),
    onPress: () => void cancelOrder(order),
    isBusy,
  };
  // `exits`: take-profit and stop-loss of the order. `isCounted`: all are loaded and of known kinds, so that the button can show
  // their number.
  const { isCounted, exits } = useTPSLByOrderId(order.id, !isEnded);
  const editActions = (editableOrder: WithoutUnknowns<CustomFuturesOrder>): CardAction[] => [
    ...(isClosing
      ? []
      : [
          {
            id: 'exits',
            text: labelWithExitCount(st('exits_button'), isCounted, exits.length),
            onPress: () => openOrderExitSheet(editableOrder),
            isBusy,
          },
        ]),
    ...(isChasing
      ? []
      : [{ text: st('orders_edit'), onPress: () => openEditOrderSheet(editableOrder), isBusy }]),
  ];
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
        isEnded || !knownOrder
          ? undefined
          : () =>
              openPoster(
                orderPoster({
                  symbol,
                  side: knownOrder.side,
                  amount: order.qty,
                  price: isLimit ? order.price : undefined,
                  isClosing,
                }),
              )
      }
      figures={[
        { title: st('word_price'), value: priceText() },
        { title: st('orders_amount'), value: quantity(order.qty) },
        { title: st('word_filled'), value: quantity(order.filled) },
        { title: st('word_time'), value: timeText(order.timestamp) },
        ...(level ? [{ title: st('bbo_tier'), value: tierText(level) }] : []),
      ]}
      actions={isEnded ? [] : [...(isLimit && knownOrder ? editActions(knownOrder) : []), cancel]}
    />
  );
};
