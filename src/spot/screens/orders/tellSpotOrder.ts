import { catchError, map, type Observable, of, takeUntil, timeout } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import type { End } from '@/component/change/tellEnd';
import { toast } from '@/component/toast/toast';
import type { CustomOrderSide } from '@/trade_api/orderTerms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { formatNumber } from '@/network/number/formatNumber';
import { userChange$ } from '@/network/user/userChange';
import { getSpotOrder } from '@/trade_api/spot/spotOrders';
import { tellOrder } from '@/trade_api/submit/tellOrder';

interface Order {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
}

const textOf = ({ symbol, side }: Order, filled: number | undefined) => {
  if (filled === 0) return $st('order_untraded');
  if (!filled) return $st('order_submit_success');
  const size = formatNumber(filled, localeData.read().locale, { precision: symbol.amount });
  const amount = `${size} ${symbol.baseDisplay}`;
  return $st(side === 'BUY' ? 'spot_order_bought' : 'spot_order_sold', { amount });
};

/** Milliseconds that the message waits for what has become of the order. */
const patience = 2000;

/**
 * Tells how an order has ended. One that fills at once is not among the open orders: without a word of what it has brought,
 * it would look as if nothing had happened. `filledIn` gives how much an order that is over has traded.
 */
export const tellFilled =
  <Reply>(order: Order, filledIn: (reply: Reply) => Observable<number | undefined>) =>
  (end: End<Reply>): void => {
    if (end.end !== 'accepted') return tellOrder()(end);
    filledIn(end.reply)
      .pipe(
        timeout(patience),
        catchError(() => of(undefined)),
        takeUntil(userChange$),
      )
      .subscribe((filled) => toast(textOf(order, filled)));
  };

export const tellSpotOrder = (order: Order) =>
  tellFilled<{ id: string }>(order, ({ id }) =>
    getSpotOrder(order.symbol.symbol, id).pipe(
      map((placed) => (placed?.isRunning ? undefined : placed?.exchangeCustomOrder?.filled_amount)),
    ),
  );
