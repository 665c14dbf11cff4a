import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { TradeProgressState } from '@/market/meme/TradeProgressState';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { getSessionNumber } from '@/network/user/userChange';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { hasEndedUnfilled } from '@/spot/orders/orderRequests';
import { partFillText } from '@/spot/orders/partFillText';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { CoinsSoldError, type PlacedSale, placeSale, saleLockKey } from './placeSale';
import { onSaleText, saleOf } from './saleOf';
import { removePendingSale, replaceSale } from './salesInProgress';

// Quick trades of meme coins have an option to sell at a profit: once the purchase is filled, the app places a limit order that
// sells the coins at twice their price.

interface Options {
  /** Budget of the purchase, to report if it was filled only in part. */
  spending?: string;
  /**
   * Quantity that the user has sold since the purchase, as far as the app knows. If the user has sold more, nothing is put on sale:
   * a notice says so, and offers to sell the rest. Omit this right after the purchase, when the user can't have sold anything.
   */
  expectedSold?: Numeric;
}

/** Quantity that the user has sold since the purchase, if the sale was rejected for that reason. */
const unexpectedlySoldOf = (outcome: ChangeOutcome): SafeDecimal | undefined =>
  outcome.status === 'rejected' && outcome.error instanceof CoinsSoldError ? outcome.error.sold : undefined;

/**
 * Waits until a purchase is filled, and then places the sale of its coins at twice their price. Can be called again after a
 * failure: the sale is placed only once.
 */
export const sellLater = async (
  symbol: ExchangeSymbol,
  orderId: string,
  { spending, expectedSold }: Options = {},
): Promise<void> => {
  const session = getSessionNumber();
  const setState = (state: TradeProgressState) => {
    // Another user may have signed in.
    if (session === getSessionNumber()) replaceSale(orderId, { symbol, orderId, state });
  };
  setState(TradeProgressState.CHECK_ORDER_POLLING);
  const purchase = await waitUntilFilled(symbol.symbol, orderId);
  if (session !== getSessionNumber()) return undefined;
  // Without a fill, there is nothing to sell, and nothing else reports the purchase.
  if (purchase && hasEndedUnfilled(purchase)) {
    toast($st('order_untraded'), 6000);
    return removePendingSale(orderId);
  }
  const sale = purchase && saleOf(symbol, purchase, expectedSold);
  if (!sale) return setState(TradeProgressState.CHECK_ORDER_ERROR);

  const successMessage = ({ earlierSale }: PlacedSale): string | SuccessMessage => {
    if (earlierSale)
      return earlierSale.isRunning
        ? onSaleText(symbol, earlierSale.exchangeCustomOrder)
        : $st('change_earlier');
    const title = onSaleText(symbol, sale);
    const partFill =
      spending && partFillText({ symbol, side: 'BUY', amount: spending }, purchase.exchangeCustomOrder);
    return partFill ? { title, content: partFill } : title;
  };
  /** Explains why the coins weren't put on sale, and offers to sell what is left of them. */
  const offerRest = (sold: SafeDecimal) => {
    const rest = saleOf(symbol, purchase, sold);
    const isSellable = rest && !TradeValidator.validateLimitQty(rest.amount, symbol, rest.price);
    const sellRest = () => void sellLater(symbol, orderId, { spending, expectedSold: sold });
    showPersistentNotice(
      {
        content: $st('meme_sale_sold_since', { coin: symbol.baseDisplay }),
        next: isSellable ? { text: $st('common_try_again'), open: sellRest } : undefined,
      },
      saleLockKey(orderId),
    );
  };
  const report = (outcome: ChangeOutcome<PlacedSale>) => {
    const unexpectedlySold = unexpectedlySoldOf(outcome);
    if (unexpectedlySold) return offerRest(unexpectedlySold);
    const message = outcome.status === 'accepted' ? successMessage(outcome.reply) : undefined;
    return reportOrderOutcome(message)(outcome);
  };

  setState(TradeProgressState.CREATE_SELL_ORDER);
  const outcome = await placeSale(symbol, purchase, sale, {
    purchaseId: orderId,
    expectedSold,
    onOutcome: report,
  });
  void refreshSpotOrders();
  // An accepted sale is now listed with the other open orders. After `offerRest`, the user continues from its notice.
  const isDone = outcome.status === 'accepted' || unexpectedlySoldOf(outcome) !== undefined;
  if (isDone) removePendingSale(orderId);
  else setState(TradeProgressState.SELL_ERROR);
};
