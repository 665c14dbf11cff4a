/*
 * Picks the message that follows the sending of a spot order. An accepted order is looked up for a
 * short time, and what it has traded decides between a plain toast and a detailed message with a
 * link to the coin received. Ends of another kind skip the lookup and go to `tellOrder`.
 */
import { catchError, map, type Observable, of, takeUntil, timeout } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { tellDone } from '@/component/banner/tellDone';
import type { End } from '@/component/change/tellEnd';
import { toast } from '@/component/toast/toast';
import type { CustomOrderSide } from '@/trade_api/orderTerms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import type { Filled } from '@/spot/oneClick/SpotLiteApi';
import { getSpotOrder } from '@/trade_api/spot/spotOrders';
import { tellOrder } from '@/trade_api/submit/tellOrder';

interface Order {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
}

const tellTraded = ({ symbol, side }: Order, filled: Filled | undefined) => {
  // Zero and unknown are both falsy but mean different things: exactly 0 says that nothing was
  // traded, while `undefined` or `NaN` only says that the order was placed.
  if (!filled?.amount) return toast($st(filled?.amount === 0 ? 'order_untraded' : 'order_submit_success'));
  const { quote, quoteDisplay, baseDisplay, precision } = symbol;
  // The fee counts as paid in the quote coin unless the record names another one.
  const { amount, price, fee, feeCoin = quote } = filled;
  const isBuy = side === 'BUY';
  // The coin that the user receives: for BTC/USDT, a purchase gives BTC and a sale USDT. The link
  // below leads to it.
  const got = isBuy ? symbol.base : quote;
  const name = SymbolDataProvider.getCoinDisplay(got);
  // A price or fee that is zero or unknown becomes `false` and is filtered out below; if both are,
  // `content` is `undefined` instead of an empty text. The fee keeps three significant digits:
  // 0.0012345 becomes 0.00123.
  const facts = [
    price > 0 && $st('spot_order_filled_at', { price: $num(price, { precision, coin: quoteDisplay }) }),
    fee > 0 &&
      $st('spot_order_filled_fee', {
        fee: $num(new SafeDecimal(fee).toSignificantDigits(3), {
          coin: SymbolDataProvider.getCoinDisplay(feeCoin),
        }),
      }),
  ];
  return tellDone({
    title: $st(isBuy ? 'spot_order_bought' : 'spot_order_sold', {
      amount: $num(amount, { precision: symbol.amount, coin: baseDisplay }),
    }),
    content: facts.filter(Boolean).join(' · ') || undefined,
    next: {
      text: $st('spot_order_see', { coin: name }),
      open: () => navigate('SpotCoinOverView', { coin: got }),
    },
  });
};

/** Milliseconds that the message waits for what has become of the order. */
const patience = 2000;

/**
 * Tells how an order has ended. One that fills at once is not among the open orders: without a word of what it has brought,
 * it would look as if nothing had happened. `filledIn` gives what an order that is over has traded.
 */
export const tellFilled =
  <Reply>(order: Order, filledIn: (reply: Reply) => Observable<Filled | undefined>) =>
  (end: End<Reply>): void => {
    if (end.end !== 'accepted') return tellOrder()(end);
    // A lookup that fails or is too slow becomes `undefined`, so the user still gets a message.
    // `takeUntil` comes last: after a change of user, the stream ends without a message about the
    // previous user's order. `filledIn` should emit once and complete, since each value shows a
    // message and the time limit also applies to the wait after a value.
    filledIn(end.reply)
      .pipe(
        timeout(patience),
        catchError(() => of(undefined)),
        takeUntil(userChange$),
      )
      .subscribe((filled) => tellTraded(order, filled));
  };

export const tellSpotOrder = (order: Order) =>
  tellFilled<{ id: string }>(order, ({ id }) =>
    getSpotOrder(order.symbol.symbol, id).pipe(
      map((placed) => {
        // An order that is still running counts as unknown even if a part of it is filled, and so
        // does one that isn't found. Both get the plain message.
        const filled = placed?.isRunning ? undefined : placed?.exchangeCustomOrder;
        return (
          filled && {
            amount: filled.filled_amount,
            price: filled.avgDealPrice,
            fee: filled.fee,
            feeCoin: filled.feeCoin,
          }
        );
      }),
    ),
  );
