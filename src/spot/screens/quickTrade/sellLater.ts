import { firstValueFrom, map } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { TradeProgressState } from '@/market/meme/TradeProgressState';
import { toNumberOrZero } from '@/network/answer/fields';
import { formatNumber } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { getSessionNumber } from '@/network/user/userChange';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { botRequestOf } from '@/spot/orders/botRequestOf';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { findOrderByRequest, hasEndedUnfilled, querySalesSince } from '@/spot/orders/orderRequests';
import { partFillText } from '@/spot/orders/partFillText';
import { feeIn } from '@/spot/orders/SpotOrder';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { removePendingSale, replaceSale } from './salesInProgress';

// Quick trades of meme coins have an option to sell at a profit: once the purchase is filled, the app places a limit order that
// sells the coins at twice their price.

/**
 * Sells what is left of a purchase, after fees in the coin itself, at twice its average price. `sold`: quantity sold since.
 * Undefined if nothing is left.
 */
export const saleOf = (
  { amount: decimals, precision }: Pick<ExchangeSymbol, 'amount' | 'precision'>,
  { base, exchangeCustomOrder: purchase }: Pick<SpotOrder, 'base' | 'exchangeCustomOrder'>,
  sold: Numeric = 0,
): { amount: string; price: string } | undefined => {
  if (!(purchase.filled_amount > 0) || !(purchase.avgDealPrice > 0)) return undefined;
  // An unknown fee counts as 0: the exchange rejects to sell more than the balance.
  const fee = toNumberOrZero(feeIn(base, purchase));
  const amount = new SafeDecimal(purchase.filled_amount)
    .minus(fee)
    .minus(sold)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  if (!amount.greaterThan(0)) return undefined;
  return {
    amount: amount.toFixed(),
    price: new SafeDecimal(purchase.avgDealPrice)
      .times(2)
      .toDecimalPlaces(precision, SafeDecimal.ROUND_UP)
      .toFixed(),
  };
};

/** Describes a sale: price, and the quantity that isn't sold yet. */
export const onSaleText = (
  { amount: decimals, precision, baseDisplay, quoteDisplay }: ExchangeSymbol,
  { amount, price, filled_amount = 0 }: { amount: Numeric; price: Numeric; filled_amount?: Numeric },
) => {
  const { locale } = localeData.read();
  const remaining = new SafeDecimal(amount).minus(filled_amount);
  return $st('meme_sale_placed', {
    amount: `${formatNumber(remaining, locale, { precision: decimals })} ${baseDisplay}`,
    price: `${formatNumber(price, locale, { precision })} ${quoteDisplay}`,
  });
};

/** Quantity that the user has sold since the purchase, or has put on sale. `NaN` if the server omits a quantity. */
const querySoldSince = ({ base, quote, timestamp }: SpotOrder) =>
  querySalesSince({ base, quote }, timestamp).pipe(
    map((orders) =>
      orders.reduce(
        (sum, { isRunning, exchangeCustomOrder: { amount, filled_amount } }) =>
          sum.plus(isRunning ? amount : filled_amount),
        new SafeDecimal(0),
      ),
    ),
  );

interface Options {
  /** Budget of the purchase, to report if it was filled only in part. */
  spending?: string;
  /** The purchase was found after a lost response or a restart: the user may have sold its coins on another device. */
  isLate?: boolean;
  /** Quantity that the user has sold since the purchase. Set if the user was told about it, and has chosen to sell the rest. */
  knownSold?: SafeDecimal;
}

/**
 * Waits until a purchase is filled, and then places the sale of its coins at twice their price. Can be called again after a
 * failure: the sale is placed only once.
 */
export const sellLater = async (
  symbol: ExchangeSymbol,
  orderId: string,
  { spending, isLate = false, knownSold }: Options = {},
): Promise<void> => {
  const session = getSessionNumber();
  const setState = (state: TradeProgressState) => {
    // Another user may have signed in.
    if (session === getSessionNumber()) replaceSale(orderId, { symbol, orderId, state });
  };
  setState(TradeProgressState.CHECK_ORDER_POLLING);
  const order = await waitUntilFilled(symbol.symbol, orderId);
  if (session !== getSessionNumber()) return undefined;
  // Without a fill, there is nothing to sell, and nothing else reports the purchase.
  if (order && hasEndedUnfilled(order)) {
    toast($st('order_untraded'), 6000);
    return removePendingSale(orderId);
  }
  const sale = order && saleOf(symbol, order, knownSold);
  if (!sale) return setState(TradeProgressState.CHECK_ORDER_ERROR);
  const partFill =
    spending && partFillText({ symbol, side: 'BUY', amount: spending }, order.exchangeCustomOrder);
  const saleText = onSaleText(symbol, sale);
  let successMessage: string | SuccessMessage = partFill ? { title: saleText, content: partFill } : saleText;
  setState(TradeProgressState.CREATE_SELL_ORDER);
  const lockKey = `meme/sale/${orderId}`;

  /**
   * Whole quantity that the user has sold since the purchase, if it is more than `knownSold` or unknown (`NaN`). The precondition
   * then rejects the sale, and `offerRest` follows.
   */
  let unexpectedlySold: SafeDecimal | undefined;
  const loadUnexpectedlySold = () =>
    querySoldSince(order).pipe(
      map((sold) => {
        const isKnown = sold.lte(knownSold ?? 0);
        unexpectedlySold = isKnown ? undefined : sold;
        return unexpectedlySold;
      }),
    );
  /** Explains why the coins weren't put on sale, and offers to sell what is left of them. */
  const offerRest = (sold: SafeDecimal) => {
    const content = $st('meme_sale_sold_since', { coin: symbol.baseDisplay });
    const rest = saleOf(symbol, order, sold);
    const isSellable = rest && !TradeValidator.validateLimitQty(rest.amount, symbol, rest.price);
    const sellRest = () => void sellLater(symbol, orderId, { spending, isLate: true, knownSold: sold });
    const next = isSellable ? { text: $st('common_try_again'), open: sellRest } : undefined;
    return showPersistentNotice({ content, next }, lockKey);
  };

  const outcome = await change({
    lockKey,
    kind: 'spot.sellLater',
    choice: { symbol, ...sale },
    precondition: isLate
      ? // Expects no other sale since the purchase: a second one could take coins that the user had before.
        expectUnchanged({ displayed: undefined, load: loadUnexpectedlySold })
      : noPrecondition('sells what the purchase brought, which was just loaded'),
    dedupeBy: () => orderId,
    steps: async (choice, tools) => {
      // The type requires `curPrice`, but only market orders use it.
      const saleOrder = { ...choice, side: 'SELL', orderType: 'LIMIT', curPrice: choice.price } as const;
      // An earlier call may have placed this sale already. Its request id is unknown, so this searches for an order with the same
      // values since the purchase. `lockKey` only fills the required `id`, and matches no order.
      const searchedRequest = { id: lockKey, since: order.timestamp };
      // `knownSold` already includes such a sale.
      const earlierSale = knownSold
        ? undefined
        : await firstValueFrom(findOrderByRequest(searchedRequest, botRequestOf(saleOrder)));
      // A sale that was cancelled without a fill is placed again.
      if (earlierSale && !hasEndedUnfilled(earlierSale)) {
        successMessage = earlierSale.isRunning
          ? onSaleText(symbol, earlierSale.exchangeCustomOrder)
          : $st('change_earlier');
        return { id: earlierSale.id };
      }
      return sendOrder(tools, {
        lockKey,
        request: (requestId, txnID) => createSpotOrder(saleOrder, requestId, txnID),
        look: (sent) => findSpotOrder(saleOrder, sent),
      });
    },
    onOutcome: (result) =>
      unexpectedlySold ? offerRest(unexpectedlySold) : reportOrderOutcome(successMessage)(result),
  });
  void refreshSpotOrders();
  if (outcome.status === 'rejected' && unexpectedlySold) return removePendingSale(orderId);
  if (outcome.status !== 'accepted') return setState(TradeProgressState.SELL_ERROR);
  // The sale is now listed with the other open orders.
  removePendingSale(orderId);
};
