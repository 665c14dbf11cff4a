import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EditedOrder } from '@/order/submit/editedOrder';
import { priceWithFee } from './fees';
import { isPurchase } from './isPurchase';
import type { SpotOrder } from './SpotOrder';
import { checkSpotSize, type SpotUIOrder } from './spotOrderSize';

// Editing a spot order cancels it, and places a new one for the part that was not filled: see `editSpotOrder`. These functions
// calculate the new order.

/** Quantity that is not filled yet. `NaN` if the exchange omits the filled one. */
export const unfilledAmountOf = ({ exchangeCustomOrder: details }: SpotOrder, amount: string | number) =>
  new SafeDecimal(amount).minus(details.filled_amount);

/** Returns the order that replaces `order`. Throws if nothing is left to trade, or too little for an order. */
export const createReplacement = (
  order: SpotOrder,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
): SpotUIOrder => {
  const remainingAmount = unfilledAmountOf(order, amount);
  const { filled_amount: filled, side, type } = order.exchangeCustomOrder;
  const isBuy = isPurchase(side);
  if (remainingAmount.isNaN() || isBuy === undefined) throw new Error($st('error_code_FIGURE_UNKNOWN'));
  if (!remainingAmount.greaterThan(0))
    throw new Error($st('orders_edit_below_filled', { filled: $stn(filled), coin: symbol.baseDisplay }));
  const form: SpotUIOrder = {
    symbol,
    side: isBuy ? 'BUY' : 'SELL',
    orderType: 'LIMIT',
    isPostOnly: type === ExchangeOrderType.post,
    amount: remainingAmount.toFixed(),
    price,
    // Only matters for market orders.
    curPrice: price,
  };
  // Throws if the pair doesn't allow the size.
  checkSpotSize(form, filled);
  return form;
};

/** Balance that an order locks: in the quote coin for purchases, including the fee, and in the base coin for sales. */
export const lockedBalanceOf = (
  order: SpotOrder,
  price: string | number,
  amount: string | number,
  feeRate: number,
) =>
  unfilledAmountOf(order, amount).times(
    isPurchase(order.exchangeCustomOrder.side) ? priceWithFee(price, feeRate) : 1,
  );
