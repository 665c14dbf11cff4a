/*
 * Sets the exits of a position that doesn't exist yet, because its order is still open.
 * `openOrderExitSheet` opens a sheet that looks up the order in the live list on each render.
 * While the order is there, `OrderExits` builds the parameters of both sides from it and shows
 * `ExitForm`; otherwise a notice replaces the form.
 */
import { useStr } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useFuturesSymbolTradeInfo } from '../../account/symbolSettings';
import { type CustomFuturesOrder, useCustomOrders } from '../../exit/customOrders';
import { useTPSLByOrderId } from '../../exit/liveTriggers';
import { useOrderExits } from '../../exit/useTPSLParams';
import { ExitForm } from './ExitForm';
import { orderedIn } from './setExits';

interface Props {
  order: CustomFuturesOrder;
  onDone: () => void;
}

const OrderExits = ({ order, onDone }: Props) => {
  const st = useStr();
  const { id, side, amount, price } = order;
  // Either can be undefined. The form receives only those that exist.
  const { tpOrder, slOrder } = useTPSLByOrderId(id);
  // Reckons with the order's amount and price in place of a position's. Leverage counts as 1 while
  // the symbol's trade info is unavailable. Below, `orderFor` ties each exit to this order's id.
  const { tp, sl } = useOrderExits(side, {
    symbol: order.symbol,
    qty: amount,
    investSide: 'base',
    leverage: useFuturesSymbolTradeInfo(order.symbol)?.leverage ?? 1,
    price,
  });
  return (
    <ExitForm
      guardedId={id}
      most={() => orderedIn(order)}
      symbol={useSymbolWithDefault(order.symbol)}
      quantity={amount}
      openedAt={{ title: st('orders_price'), price: price ?? 0 }}
      known={[tpOrder, slOrder].filter((known) => known !== undefined)}
      tp={{ ...tp, order: tp.orderFor({ side, orderId: id }) }}
      sl={{ ...sl, order: sl.orderFor({ side, orderId: id }) }}
      onDone={onDone}
    />
  );
};

/** Follows the order while it is open: once it has filled, its position is what can be closed. */
const OrderExitSheet = ({ order: shown, onDone }: Props) => {
  const st = useStr();
  const orders = useCustomOrders();
  // Until the list has loaded, the order passed in is used, so the notice doesn't appear too
  // early. Afterwards the live entry replaces it, and a missing one means that the order is no
  // longer open.
  const order = orders ? orders.find(({ id }) => id === shown.id) : shown;
  if (order) return <OrderExits order={order} onDone={onDone} />;
  return (
    <SheetFrame title={st('exits_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('orders_gone')}
    </SheetFrame>
  );
};

/** Sets what closes the position that an order will open. */
export const openOrderExitSheet = (order: CustomFuturesOrder) => {
  // `close` is assigned only after `openSheet` returns. The arrow function delays reading it until
  // `onDone` is called.
  const close = openSheet(<OrderExitSheet order={order} onDone={() => close()} />, ['90%']);
};
