/*
 * Lets the user change the price and amount of one futures order in a sheet. `openEditOrderSheet`
 * mounts the sheet, which feeds the shared `EditOrderForm` and follows the stream of order
 * updates. Saving goes to `editOrder`, which gets the confirmation and the verification as
 * callbacks and closes the sheet through `onCancelled`.
 */
import { useEffect, useState } from 'react';
import { filter } from 'rxjs';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useStr } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { openSheet } from '@/component/sheet/appSheet';
import { orderLockKey } from '@/futures/orders/cancelOrder';
import { type CustomFuturesOrder, customOrderUpdates$ } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import type { WithoutUnknowns } from '@/order/terms';
import { EditOrderForm } from '@/order/views/EditOrderForm';

interface Props {
  order: WithoutUnknowns<CustomFuturesOrder>;
  onDone: () => void;
}

const EditOrderSheet = ({ order, onDone }: Props) => {
  const st = useStr();
  const { createOrderVerify: askUserToVerify } = useCreateOrderCheck();
  const symbol = useSymbolWithDefault(order.symbol);
  // The order can be filled while the sheet is open.
  const [latest, setLatest] = useState<CustomFuturesOrder>(order);
  useEffect(() => {
    const subscription = customOrderUpdates$.pipe(filter(({ id }) => id === order.id)).subscribe(setLatest);
    return () => subscription.unsubscribe();
  }, [order.id]);
  const confirm = () =>
    AlertOb({
      title: st('orders_edit_ask'),
      cancelText: st('cancel_order_keep'),
      okText: st('orders_edit_yes'),
    });
  // Price and amount come from the order as it was when the sheet opened, and only the filled
  // quantity from `latest`, so an update doesn't replace what the form was given. An order without
  // a price starts with an empty field.
  return (
    <EditOrderForm
      symbol={symbol}
      order={{ price: order.price ?? '', amount: order.qty }}
      filled={latest.filled}
      lockKey={orderLockKey(order.id)}
      // Saving replaces the order. The sheet closes once the old one is cancelled, to not cover questions about the new one.
      onSave={(edited) => editOrder(order, edited, symbol, { confirm, askUserToVerify, onCancelled: onDone })}
      onDone={onDone}
    />
  );
};

/**
 * `close` is assigned only after `openSheet` returns, so `onDone` has to read it inside a
 * function.
 */
export const openEditOrderSheet = (order: Props['order']) => {
  const close = openSheet(<EditOrderSheet order={order} onDone={() => close()} />);
};
