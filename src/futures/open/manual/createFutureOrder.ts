import { defer, type Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import type { CheckWarning } from '@/change/checks';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { symbolSettingsOf } from '@/futures/account/symbolSettings';
import { type PriceCheck, withSharedPrices } from '@/futures/open/sharedPrices';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { queries } from '@/network/query/queries';
import { type Submission, submitOrder } from '@/order/submit/submitOrder';
import { closedQuantityOf } from './affectedPositions';
import { fetchPricesFor, withCurrentPrices } from './currentPrices';
import { findOrderOfForm } from './findFuturesOrder';
import { type FutureUIOrderParams, orderSizeOf, userInputOf } from './futuresOrder';
import { postCustomOrder, postTwapOrderApi, refetchOrders } from './postOrder';
import { type FutureOrderRequest, verifyFuturesOrder as toValidRequest } from './verifyFuturesOrder';

/** Lock for new orders of a pair. */
export const futuresOrderLockKey = (symbol: string) => `futures/order/${symbol}`;

interface OrderOptions {
  /** Confirms large orders, which the server holds back: see `useCreateOrderCheck`. */
  askUserToVerify: CreateOrderVerify;
  /** Asks for confirmation if the limit is far from the market price. */
  confirmPrice: (request: FutureOrderRequest) => CheckWarning;
  /** Further checks before the order is sent. They throw an error to stop it, or return a warning that the user must confirm. */
  checks?: readonly PriceCheck<FutureUIOrderParams>[];
  /** Shows the order before it is sent. Undefined if the user has turned this off. */
  confirm?: (request: FutureOrderRequest, form: FutureUIOrderParams) => Observable<boolean>;
  /** Called after an accepted order. */
  afterAccepted?: (created: CreatedOrder, form: FutureUIOrderParams) => void;
  /** The step that follows the order, such as setting its stop-loss. */
  followUp?: Submission<FutureUIOrderParams, CreatedOrder>['followUp'];
  /** Reports the outcome to the user, instead of the default messages. */
  onOutcome?: (outcome: ChangeOutcome<CreatedOrder>) => void;
}

/**
 * Checks the settings of the pair, and how much of an opposite position the order closes first (`closedQuantity`). Another device
 * or a stop-loss may have changed them since the form was filled in.
 */
export const expectTermsUnchanged = (form: FutureUIOrderParams) => {
  const { symbol, side, reduceOnly, leverage, marginType, positionMode, closing: closedQuantity } = form;
  if (reduceOnly)
    return noPrecondition('an order that only reduces a position depends on none of these terms');
  return expectUnchanged({
    displayed: { leverage, marginType, positionMode, closedQuantity },
    load: () =>
      defer(async () => {
        const [settings] = await Promise.all([
          queries.fetch({ ...symbolSettingsOf(symbol.symbol), staleTime: 0 }),
          // Updates `customAssets`.
          refetchAccount(),
        ]);
        const asset = customAssets.read();
        const { quantity } = orderSizeOf(form);
        return {
          leverage: settings.leverage,
          marginType: settings.marginType,
          positionMode: asset?.positionMode ?? positionMode,
          closedQuantity:
            asset && closedQuantity !== undefined
              ? closedQuantityOf(asset, { symbol, side, quantity }).toFixed()
              : closedQuantity,
        };
      }),
  });
};

/**
 * Checks, confirms and sends the order of a form, which can also be a TWAP order. `toValidRequest` builds the request at each step,
 * and throws if the form is invalid.
 */
export const createFutureOrder = (
  form: FutureUIOrderParams,
  { confirmPrice, confirm, checks = [], afterAccepted, ...options }: OrderOptions,
): Promise<ChangeOutcome<CreatedOrder>> => {
  let startTime = 0;
  return submitOrder<FutureUIOrderParams, CreatedOrder>({
    ...options,
    lockKey: futuresOrderLockKey(form.symbol.symbol),
    kind: 'futures.create',
    // Without a pair, its maintenance isn't checked: users can reduce a position at any time.
    pair: form.reduceOnly ? undefined : form.symbol,
    // The form at the moment of the tap, which all functions below get as `choice`. The request also contains the best prices that
    // the user saw.
    choice: { ...form, ...displayedBestPrices(form.symbol) },
    precondition: expectTermsUnchanged(form),
    dedupeBy: userInputOf,
    checks: [
      // Validates the form before any request.
      (choice) => void toValidRequest(choice),
      // These checks share one request for the current prices. They get its promise, as some of them don't need the prices.
      ...withSharedPrices<FutureUIOrderParams>(fetchPricesFor, [
        ...checks,
        async (choice, currentPrices) => {
          const { request, status } = toValidRequest(await withCurrentPrices(choice, currentPrices));
          const isFarFromMarket = status === 'LimitPriceExceed';
          return isFarFromMarket ? confirmPrice(request) : true;
        },
      ]),
    ],
    confirm: confirm && ((choice) => confirm(toValidRequest(choice).request, choice)),
    // After `askUserToVerify`, the order is sent again, with `txnID` as the proof.
    send: (choice, requestId, txnID) => {
      const { request, isTwap } = toValidRequest(choice);
      startTime = now();
      return (isTwap ? postTwapOrderApi : postCustomOrder)(request, requestId, txnID);
    },
    find: findOrderOfForm,
    reload: refetchOrders,
    afterAccepted: (created, choice) => {
      getTradeDependencyInstance().report('create_future_order_success', {
        symbol: choice.symbol.symbol,
        orderType: choice.orderType,
        investSide: choice.investSide,
        leverage: choice.leverage,
        duration: now() - startTime,
      });
      afterAccepted?.(created, choice);
    },
  });
};
