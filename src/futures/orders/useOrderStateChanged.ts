import { useEffect, useRef } from 'react';
import { delay, EMPTY, mergeMap, of } from 'rxjs';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { toast } from '@/component/toast/toast';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { nameWithMarket } from '@/market/pair/nameWithMarket';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderChangedNotifyType } from '@/order/terms';
import { orderLockKey } from './cancelOrder';
import { type CustomFuturesOrder, customOrderUpdates$, useCustomOrders } from './customOrders';

/** Milliseconds before the message appears, so that it doesn't cover the one about its cause, such as a closed position. */
const messageDelay = 2500;

/**
 * How the exchange has reduced or ended an order. Undefined for expected changes, such as a fill. "IOC": the exchange cancels
 * what a market order can't fill immediately.
 */
export const orderChangeOf = (
  order: Pick<CustomFuturesOrder, 'type' | 'isOpen' | 'qty' | 'filled'>,
  /** Last known quantity. Undefined for new orders. */
  qtyBefore?: string,
): OrderChangedNotifyType | undefined => {
  const isReduced = qtyBefore !== undefined && new SafeDecimal(order.qty).lessThan(qtyBefore);
  if (isReduced) return order.isOpen ? 'qtyChangedNotComplete' : 'qtyChangedComplete';
  if (!CalculateUtils.isFuturesMarket(order.type) || order.isOpen) return undefined;
  if (Number.isNaN(Number(order.filled))) return undefined;
  // Checked without `qty`, which orders placed by value may not have.
  if (!(Number(order.filled) > 0)) return 'marketBeenIOCCancelled';
  return new SafeDecimal(order.filled).lessThan(order.qty) ? 'marketBeenIOCComplete' : undefined;
};

const showMessage = ({ symbol, side, qty, filled }: CustomFuturesOrder, change: OrderChangedNotifyType) => {
  const pair = SymbolDataProvider.getSymbol(symbol);
  if (!pair) return;
  const unit = pair.baseDisplay;
  const order = {
    symbolName: nameWithMarket(pair, $st),
    side: side === 'unknown' ? '' : $st(side === 'BUY' ? 'buy_string_param' : 'sell_string_param'),
  };
  if (change === 'qtyChangedNotComplete')
    return toast($st('order_qty_been_cut_changed_toast', { ...order, value: $stn(qty), unit }), 6000);
  // All other changes have ended the order. If its filled quantity is unknown, the message contains the reduced one.
  const filledQuantity = Number.isNaN(Number(filled)) ? qty : filled;
  if (Number(filledQuantity) > 0)
    return toast(
      $st('order_qty_been_cut_closed_toast', { ...order, value: $stn(filledQuantity), unit }),
      6000,
    );
  toast($st('order_been_ioc_cancelled_toast', order), 6000);
};

/** Notifies the user when the exchange has reduced or ended an order, for example because there was nothing left to close. */
export const useOrderStateChanged = (isActive: boolean) => {
  const orders = useCustomOrders(isActive);
  const sizes = useRef(new Map<string, string>());
  useEffect(() => {
    sizes.current = new Map(orders?.map(({ id, qty }) => [id, qty]));
  }, [orders]);
  useEffect(() => {
    if (!isActive) return;
    const subscription = customOrderUpdates$
      .pipe(
        mergeMap((order) => {
          const change = orderChangeOf(order, sizes.current.get(order.id));
          sizes.current.set(order.id, order.qty);
          // If the user cancels an order, that change reports its own outcome.
          return change && !isBusy(orderLockKey(order.id)) ? of([order, change] as const) : EMPTY;
        }),
        delay(messageDelay),
      )
      .subscribe(([order, change]) => showMessage(order, change));
    return () => subscription.unsubscribe();
  }, [isActive]);
};
