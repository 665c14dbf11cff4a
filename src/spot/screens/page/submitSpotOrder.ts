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
  confirmCoinRisks,
} from './orderChecks';

type FeeRates = Pick<SpotOptions, 'feeRate' | 'waitingFeeRate'>;

/** The type requires `curPrice`, but only market orders use it. */
const toLimitOrder = (order: SpotChoice): SpotUIOrder => ({ ...order, curPrice: order.price ?? '' });

/** The steps of `submitSpotOrder` that differ for market orders. */
const limitOrderSteps = (feeRates: FeeRates) => {
  /** The order doesn't trade at once, but waits for its price, and pays the maker fee. `check` updates this for `confirm`. */
  let isWaiting = false;
  return {
    toUIOrder: toLimitOrder,
    check: (order: SpotChoice) => {
      const { symbol, side, price = '', isPostOnly = false } = order;
      const pair = { base: symbol.base, quote: symbol.quote };
      checkSpotSize(toLimitOrder(order));
      return checkLimitPrice({ pair, side, price, isPostOnly }).pipe(
        tap((result) => {
          // Otherwise, the result is a warning, or undefined if the order book is unavailable.
          isWaiting = result === true;
        }),
      );
    },
    confirm: (order: SpotChoice) => confirmSpotOrder(toLimitOrder(order), { ...feeRates, isWaiting }),
  };
};

/**
 * Rejects the order if the price becomes much worse than the one that the user has seen. `priceInForm`: omit it if there is a
 * confirmation. The user then sees the price there, which the first `check` loads.
 */
const marketOrderSteps = (choice: SpotChoice, feeRates: FeeRates, priceInForm?: number) => {
  const priceGuard = createPriceGuard(choice, priceInForm);
  const toUIOrder = (order: SpotChoice): SpotUIOrder => ({ ...order, curPrice: priceGuard.seenPrice() });
  return {
    toUIOrder,
    check: (order: SpotChoice) =>
      priceGuard.check().pipe(
        switchMap(() => {
          checkSpotSize(toUIOrder(order));
          return checkMarketOrder(order);
        }),
      ),
    confirm: (order: SpotChoice) => confirmSpotOrder(toUIOrder(order), feeRates),
  };
};

/**
 * Submits a limit or market order of the spot form: checks it, asks the user to confirm it, checks it again, sends it, and shows
 * the outcome.
 */
export const submitSpotOrder = (
  choice: SpotChoice,
  { available, askUserToVerify, mayTrade, clearForm, displayedPrice, ...feeRates }: SpotOptions,
) => {
  const isLimitOrder = choice.orderType === 'LIMIT';
  // Users can turn confirmations off (`spotTradeOrder`). Market orders are still confirmed while the form shows no price.
  const needsConfirmation = isLimitOrder
    ? GetAppPreferences('spotTradeOrder')
    : requiresConfirmation({ displayedPrice });
  const { toUIOrder, check, confirm } = isLimitOrder
    ? limitOrderSteps(feeRates)
    : marketOrderSteps(choice, feeRates, needsConfirmation ? undefined : displayedPrice);
  return submitOrder({
    lockKey: spotFormLockKey(choice.symbol.symbol),
    pair: choice.symbol,
    kind: 'spot.create',
    choice,
    precondition: noPrecondition('a new order changes no existing record; `checks` compare prices'),
    dedupeBy: dedupeKeyOf,
    checks: [(order) => checkForm(order, { available, ...feeRates }), check],
    declare: ({ symbol }) => confirmCoinRisks(symbol, mayTrade),
    confirm: needsConfirmation ? confirm : undefined,
    send: (order, requestId, txnID) => createSpotOrder(toUIOrder(order), requestId, txnID),
    find: (order, sent) => findSpotOrder(toUIOrder(order), sent),
    askUserToVerify,
    // For unknown outcomes. `afterAccepted` is for accepted orders.
    reload: refreshSpotOrders,
    afterAccepted: () => void refreshSpotOrders(),
    clearForm,
    onOutcome: reportSpotOrder(choice, feeRates.feeRate),
  });
};
