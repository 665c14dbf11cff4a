import { switchMap, tap } from 'rxjs';
import { noPrecondition } from '@/change/precondition';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { submitOrder } from '@/order/submit/submitOrder';
import { checkLimitPrice } from '@/spot/orders/checkLimitPrice';
import { createSpotOrder, spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import { refreshSpotOrders } from '@/spot/orders/liveSpotOrders';
import { reportSpotOrder } from '@/spot/orders/reportSpotOrder';
import { checkSpotSize, type SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { confirmSpotOrder } from './confirmSpotOrder';
import { createPriceGuard } from './createPriceGuard';
import {
  type SpotChoice,
  dedupeKeyOf,
  type SpotOptions,
  requiresConfirmation,
  checkForm,
  checkMarketOrder,
  declarationFor,
} from './orderChecks';

/**
 * Submits a limit or market order of the spot form: checks it, asks the user to confirm it, checks it again, sends it, and shows
 * the outcome.
 */
export const submitSpotOrder = (
  choice: SpotChoice,
  { available, askUserToVerify, mayTrade, clearForm, displayedPrice, ...feeRates }: SpotOptions,
) => {
  const { base, quote } = choice.symbol;
  // Users can turn confirmations off (`spotTradeOrder`). Market orders are still confirmed while the form shows no price.
  const needsConfirmation =
    choice.orderType === 'LIMIT'
      ? GetAppPreferences('spotTradeOrder')
      : requiresConfirmation({ displayedPrice });
  // Rejects a market order if its price becomes much worse than the one that the user has seen: on the confirmation, for which the
  // first check loads it, or else in the form.
  const priceGuard = createPriceGuard(choice, needsConfirmation ? undefined : displayedPrice);
  // `curPrice` only matters for market orders. If there is a confirmation, it is 0 until `priceGuard.check` has loaded it.
  const withSeenPrice = (order: SpotChoice): SpotUIOrder => ({
    ...order,
    curPrice: priceGuard.seenPrice(),
  });
  const checkMarketPriceAndSize = (order: SpotChoice) =>
    priceGuard.check().pipe(
      switchMap(() => {
        checkSpotSize(withSeenPrice(order));
        return checkMarketOrder(order);
      }),
    );
  /**
   * A limit order that doesn't trade at once waits for its price, and pays the maker fee. Set by `checkLimitPriceAndSize`, and
   * shown by the confirmation.
   */
  let isWaiting = false;
  const checkLimitPriceAndSize = (order: SpotChoice) => {
    const { side, price = '', isPostOnly = false } = order;
    checkSpotSize(withSeenPrice(order));
    return checkLimitPrice({ pair: { base, quote }, side, price, isPostOnly }).pipe(
      tap((result) => {
        // Otherwise, the result is a warning, or undefined if the order book is unavailable.
        isWaiting = result === true;
      }),
    );
  };
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.create',
    choice,
    precondition: noPrecondition('a new order changes no existing record; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [
      (order) => checkForm(order, { available, ...feeRates }),
      (order) =>
        order.orderType === 'LIMIT' ? checkLimitPriceAndSize(order) : checkMarketPriceAndSize(order),
    ],
    declare: ({ symbol }) => declarationFor(symbol, mayTrade),
    confirm: needsConfirmation
      ? (order) => confirmSpotOrder(withSeenPrice(order), { ...feeRates, isWaiting })
      : undefined,
    send: (order, requestId, txnID) => createSpotOrder(withSeenPrice(order), requestId, txnID),
    find: (order, sent) => findSpotOrder(withSeenPrice(order), sent),
    askUserToVerify,
    // For unknown outcomes. `afterAccepted` is for accepted orders.
    reload: refreshSpotOrders,
    afterAccepted: () => void refreshSpotOrders(),
    clearForm,
    onOutcome: reportSpotOrder(choice, feeRates.feeRate),
  });
};
