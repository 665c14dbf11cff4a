import { map, type Observable } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Filled, reportFillOutcome } from '@/order/submit/reportFillOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { openOrderText } from './openOrderText';
import { getSpotOrder } from './orderRequests';
import { partFillText } from './partFillText';
import { feeIn } from './SpotOrder';
import type { SpotUIOrder } from './spotOrderSize';

interface Order {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
}
/** `amount` is the entered one: in the quote coin for purchases at the market price, else in the base coin. */
type PlacedOrder = Order & Partial<Pick<SpotUIOrder, 'orderType' | 'amount'>>;

/**
 * What the user received after the fee. Undefined for purchases whose fee was paid in another coin: they received the quantity in
 * the title.
 */
const receivedText = ({ symbol, side }: Order, filled: Filled) => {
  const { base, baseDisplay, quote, quoteDisplay, precision, amount: decimals } = symbol;
  const { amount, price, fee, feeCoin = quote } = filled;
  const isBuy = side === 'BUY';
  const deducted = feeIn(isBuy ? base : quote, { fee, feeCoin });
  if (isBuy && deducted === 0) return undefined;
  const received = new SafeDecimal(amount).times(isBuy ? 1 : price).minus(deducted);
  const format = isBuy
    ? { precision: decimals, coin: baseDisplay }
    : { precision: Math.max(precision, 2), coin: quoteDisplay };
  return received.greaterThan(0)
    ? $st('spot_order_received', { amount: $num(received, { ...format, rounding: 'floor' }) })
    : undefined;
};

/**
 * Reports the outcome of any spot order, and links to the received coin. `loadFill` returns what was traded, another message to
 * show, or undefined if the result is unknown: the order is then only reported as placed. For manual orders, use `reportSpotOrder`.
 */
export const reportCoinOrder = <Reply>(
  { symbol, side }: Order,
  loadFill: (reply: Reply) => Observable<Filled | SuccessMessage | undefined>,
) => {
  const coin = side === 'BUY' ? symbol.base : symbol.quote;
  const next = {
    text: $st('spot_order_see', { coin: SymbolDataProvider.getCoinDisplay(coin) }),
    open: () => navigate('SpotCoinOverView', { coin }),
  };
  // Follows the amount, price and fee in the message.
  const extraTextOf = (filled: Filled) => receivedText({ symbol, side }, filled);
  return reportFillOutcome(() => ({ symbol, side, next, extraTextOf }), loadFill);
};

/** Message about an open order: its limit price, what was filled so far, and a link to the open orders. */
const openOrderMessage = (
  { symbol, side }: Order,
  { price, amount, filled_amount }: { price: number; amount: number; filled_amount: number },
  feeRate?: Numeric,
): SuccessMessage => ({
  title: filled_amount
    ? $st(side === 'BUY' ? 'spot_order_bought' : 'spot_order_sold', {
        amount: $num(filled_amount, { coin: symbol.baseDisplay }),
      })
    : $st('order_submit_success'),
  content: openOrderText({
    symbol,
    side,
    price,
    amount: new SafeDecimal(amount).minus(filled_amount),
    feeRate,
  }),
  next: {
    text: $st('spot_order_see_open'),
    open: () =>
      navigate('main', {
        screen: 'TRADE_MANUAL',
        // The spot page can show another pair: meme coins are traded on a page of their own.
        params: { screen: 'manual', params: { initSubTab: 'limitMarket', pairs: 'all' } },
      }),
  },
});

/** Reports the outcome of a manual order. `feeRate` is for the part of a limit order that is still open. */
export const reportSpotOrder = ({ orderType, amount, ...order }: PlacedOrder, feeRate?: Numeric) =>
  reportCoinOrder<{ id: string }>(order, ({ id }) =>
    getSpotOrder(order.symbol.symbol, id).pipe(
      map((placed) => {
        if (!placed) return undefined;
        const details = placed.exchangeCustomOrder;
        if (placed.isRunning) {
          // A market order that is still open is being filled, so its result is unknown.
          const isLimitOrder = details.price > 0;
          return isLimitOrder ? openOrderMessage(order, details, feeRate) : undefined;
        }
        return {
          amount: details.filled_amount,
          price: details.avgDealPrice,
          fee: details.fee,
          feeCoin: details.feeCoin,
          partFill:
            orderType === 'MARKET' && amount ? partFillText({ ...order, amount }, details) : undefined,
        };
      }),
    ),
  );
