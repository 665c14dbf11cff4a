import { catchError, type Observable, of, takeUntil, timeout } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showSuccessBanner, type SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { priceFormat } from '@/market/pair/priceFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import type { CustomOrderSide } from '@/order/terms';
import { reportOrderOutcome } from './reportOrderOutcome';

/** The fill of an order: what it has traded. Price and fee are 0 or `NaN` if the server omits them. */
export interface Filled {
  /** Quantity in the base coin. */
  amount: number;
  price: number;
  fee: number;
  /** Default: the quote coin. */
  feeCoin?: string;
  /** From `partFillText`, if not everything was traded. */
  partFill?: string;
}

/** The order, as far as the text about its fill needs it. */
interface TradedOrder<Trade extends Filled> {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** Additional text about the trade. */
  extraTextOf?: (filled: Trade) => string | undefined;
}

interface Order<Trade extends Filled> extends TradedOrder<Trade> {
  /** Link to the bought coins or the position. */
  next: SuccessMessage['next'];
  /** Message while it is unknown whether the order has traded. */
  placed?: string;
}

/** "Bought 0.5 BTC", and at which price and fee. */
export const fillMessage = <Trade extends Filled>(
  { symbol, side, extraTextOf }: TradedOrder<Trade>,
  filled: Trade,
): Pick<SuccessMessage, 'title' | 'content'> => {
  const { quote, quoteDisplay, baseDisplay } = symbol;
  const { amount, price, fee, feeCoin = quote, partFill } = filled;
  const details = [
    partFill,
    price > 0 &&
      $st('spot_order_filled_at', {
        price: $num(price, { ...priceFormat(symbol), coin: quoteDisplay }),
      }),
    fee > 0 &&
      $st('spot_order_filled_fee', {
        fee: $num(new SafeDecimal(fee).toSignificantDigits(3, SafeDecimal.ROUND_HALF_UP), {
          coin: SymbolDataProvider.getCoinDisplay(feeCoin),
        }),
      }),
    extraTextOf?.(filled),
  ];
  return {
    title: $st(side === 'BUY' ? 'spot_order_bought' : 'spot_order_sold', {
      amount: $num(amount, { coin: baseDisplay }),
    }),
    content: details.filter(Boolean).join(' · ') || undefined,
  };
};

/** Shows what `loadFill` has returned: a message for the user, a fill, or undefined. */
const showFill = <Trade extends Filled>(order: Order<Trade>, filled: Trade | SuccessMessage | undefined) => {
  const isMessage = filled && 'title' in filled;
  if (isMessage) return showSuccessBanner(filled);
  const { next, placed = $st('order_submit_success') } = order;
  if (filled?.amount === 0) return toast($st('order_untraded'));
  // Without a fill, or with an unknown amount (`NaN`), the order is only reported as placed.
  if (!filled?.amount) return toast(placed);
  return showSuccessBanner({ ...fillMessage(order, filled), next });
};

/** Milliseconds to wait for the fill before the order is reported as placed. */
const waitLimit = 2000;

/**
 * Reports the outcome of an order, including its fill: an order that is filled at once never appears among the open orders.
 * `loadFill` returns the fill of an ended order, a message about one that is still open, or undefined to report it as placed.
 */
export const reportFillOutcome =
  <Reply, Trade extends Filled>(
    orderOf: (reply: Reply) => Order<Trade>,
    loadFill: (reply: Reply) => Observable<Trade | SuccessMessage | undefined>,
  ) =>
  (outcome: ChangeOutcome<Reply>): void => {
    if (outcome.status !== 'accepted') return reportOrderOutcome()(outcome);
    loadFill(outcome.reply)
      .pipe(
        timeout(waitLimit),
        catchError(() => of(undefined)),
        takeUntil(userChange$),
      )
      .subscribe((filled) => showFill(orderOf(outcome.reply), filled));
  };
