import { $st as translate, useStr } from '@/base/texts/translate';
import { closeReasonText } from '@/bot/errors/orderStates';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { PagedRows } from '@/component/list/PagedRows';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { isPurchase } from '@/spot/orders/isPurchase';
import { spotOrderLockKey } from '@/spot/orders/liveSpotOrders';
import {
  isFilledStop,
  pricesAndFillsOf,
  sendCancelStopLimit,
  stopTimeOf,
  useStopLimitProOrders,
} from '@/spot/orders/stopLimitPro';
import { SpotOrderRow } from './SpotOrderRow';
import { useSpotOrderTexts } from './useSpotOrderTexts';

const cancelStopLimit = async ({ id }: ExchangeOrder) => {
  await change({
    lockKey: spotOrderLockKey(id),
    kind: 'spot.cancelStopLimit',
    choice: id,
    precondition: noPrecondition('cancels an order, which never changes'),
    steps: sendCancelStopLimit,
    onOutcome: reportOrderOutcome(translate('spot_order_cancelled')),
  });
  await queries.refresh(['stopLimitPro']);
};

/** A stop-limit order, open or ended. The server keeps these orders as bots, hence the type of `order`. */
export const StopLimitOrder = ({ order }: { order: ExchangeOrder }) => {
  const st = useStr();
  const { priceText, amountText, valueText, sizeText } = useSpotOrderTexts(
    useSymbolWithDefault(order.symbol),
  );
  const { stop, limit, filled_amount: filled, filled_value: value } = pricesAndFillsOf(order);
  const { type, side, quantity, amount } = order.exchangeSLProOrder ?? {};
  // Market purchases have a `quantity` in the quote coin, all other orders an `amount` in the base coin.
  const size = quantity || amount;
  const isSizeInQuote = type === 'market' && isPurchase(side);
  const orderedText = () => {
    // Records without `type` are limit orders if they have a price.
    const isLimitOrder = type === 'limit' || limit > 0;
    // If the price is unknown (`NaN`), the text contains "--" instead.
    if (isLimitOrder) return sizeText(size, limit);
    const orderedSize = isSizeInQuote ? valueText(size ?? Number.NaN) : amountText(size);
    return st('spot_order_at_best', { amount: orderedSize });
  };
  /** Shows the average price of the fills, which can be better than the limit. */
  const filledText = () =>
    filled > 0 && value > 0 ? sizeText(filled, new SafeDecimal(value).div(filled)) : orderedText();
  const stateText = () => {
    if (order.isRunning) return `${st('word_trigger_price')}: ${priceText(stop)}`;
    if (isFilledStop(order)) return st('spot_order_filled');
    return order.msg
      ? // Ids that are only known at run time need a default text.
        closeReasonText(order.msg, (id, values) => translate(id, values, id))
      : st('order_state_canceled');
  };
  const partText = () =>
    filled > 0 && !isFilledStop(order)
      ? ` · ${st('spot_order_filled_part', { filled: amountText(filled) })}`
      : '';
  return (
    <SpotOrderRow
      symbol={order.symbol}
      isBuy={isPurchase(side)}
      fact={isFilledStop(order) ? filledText() : orderedText()}
      note={stateText() + partText()}
      time={stopTimeOf(order)}
      isBusy={useBusy(spotOrderLockKey(order.id))}
      actions={
        order.isRunning ? [{ text: st('orders_cancel'), onPress: () => void cancelStopLimit(order) }] : []
      }
    />
  );
};

/** Open stop-limit orders. */
export const StopLimitOrders = () => {
  const st = useStr();
  return (
    <PagedRows showsListEnd pages={useStopLimitProOrders('running')} emptyState={st('spot_orders_stop_none')}>
      {(order) => <StopLimitOrder key={order.id} order={order} />}
    </PagedRows>
  );
};
