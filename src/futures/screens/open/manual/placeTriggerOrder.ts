import type { Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import type { FollowUp } from '@/change/recovery/followUps';
import { runFollowUp } from '@/change/recovery/runFollowUp';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { expectTermsUnchanged, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { type FutureUIOrderParams, userInputOf } from '@/futures/open/manual/futuresOrder';
import {
  type NewTriggerOrder,
  triggerFormAtPrice,
  triggerRequestAtPrice,
  triggerTermsOf,
} from '@/futures/open/manual/newTriggerOrder';
import { verifyFuturesOrder } from '@/futures/open/manual/verifyFuturesOrder';
import { fetchCurrentPrices, type PriceCheck } from '@/futures/open/sharedPrices';
import { type CreatedTrigger, sendTriggerOrder, type TriggerRequest } from '@/futures/orders/triggerChanges';
import { checkTriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';

/** Identifies a retry. Ignores a suggested price, as it changes with the market. */
export const triggerDedupeKeyOf = ({ form, trigger }: NewTriggerOrder) => {
  const { triggerPrice, orderType, priceType, isPriceSuggested } = trigger;
  return [userInputOf(form), orderType, priceType, isPriceSuggested ? undefined : triggerPrice];
};

/** The input in the format that new orders share with edited ones. */
const triggerFormOf = (order: NewTriggerOrder) => triggerFormAtPrice(order, order.trigger.triggerPrice);

/** Throws the first limit that the input exceeds. */
const checkInput = (order: NewTriggerOrder) => {
  const error = checkTriggerForm(triggerFormOf(order), triggerTermsOf(order));
  if (error) throw error;
  // All limits apply, except for the distance between the order's price and the current one.
  verifyFuturesOrder({ ...order.form, disableCheckLimitPrice: true });
};

/**
 * `trigger_type` of the request is the direction in which the price has to move to reach the trigger price. If that has changed
 * since the tap, the price has passed the trigger price: the order would wait for its return, or trade at once.
 */
const checkDirection = (
  order: NewTriggerOrder,
  request: TriggerRequest,
  { curPrice, markPrice }: Awaited<ReturnType<typeof fetchCurrentPrices>>,
) => {
  const currentPrice = order.trigger.priceType === 'MARKPRICE' ? markPrice : curPrice;
  const currentRequest = triggerRequestOf(triggerFormOf(order), { ...triggerTermsOf(order), currentPrice });
  if (currentRequest.trigger_type !== request.trigger_type) throw new OutdatedError();
};

interface Handlers {
  /** How the user confirms an order that the server holds back. In one-way mode (`BUYSELL`), such an order fails instead. */
  askUserToVerify: CreateOrderVerify;
  /** Further checks, with the prices that were just loaded. */
  check: PriceCheck<FutureUIOrderParams>;
  confirm?: (request: TriggerRequest) => Observable<boolean>;
  /** The step that follows the order, such as setting its stop-loss. */
  followUp?: (order: NewTriggerOrder) => FollowUp;
  /** Called after an accepted order, once its outcome is reported. */
  afterAccepted?: () => void;
  onOutcome: (outcome: ChangeOutcome<CreatedTrigger>) => void;
}

/**
 * Places a new trigger order, which the exchange executes when the market reaches the trigger price. Checks the form with the
 * latest prices, lets the user confirm the request, sends it, and then runs the follow-up.
 */
export const placeTriggerOrder = (
  enteredOrder: NewTriggerOrder,
  { askUserToVerify, check, confirm, followUp: createFollowUp, afterAccepted, onOutcome }: Handlers,
) =>
  change({
    lockKey: futuresOrderLockKey(enteredOrder.form.symbol.symbol),
    kind: 'futures.createTrigger',
    choice: enteredOrder,
    precondition: expectTermsUnchanged(enteredOrder.form),
    dedupeBy: triggerDedupeKeyOf,
    steps: async (order, tools) => {
      const { form, trigger } = order;
      const request = triggerRequestOf(triggerFormOf(order), triggerTermsOf(order));
      // Loaded by the first check, and reused by the second one, which only runs if the first succeeds.
      let prices: ReturnType<typeof fetchCurrentPrices>;
      await tools.check(async () => {
        checkInput(order);
        prices = fetchCurrentPrices(form.symbol, form, trigger.priceType);
        checkDirection(order, request, await prices);
      });
      await tools.check(() => check(form, prices));
      await tools.confirmSending(() => confirm?.(request));
      // Stored with the request, so that it also runs if the response is lost or the app is closed.
      const followUp = createFollowUp?.(order);
      const created = await sendTriggerOrder(request, tools, {
        askUserToVerify: form.positionMode === 'OPENCLOSE' ? askUserToVerify : undefined,
        followUp,
        // After a lost response, the order is also found if it was sent at another suggested price.
        requestAtSuggestedPrices: triggerRequestAtPrice(order),
      });
      if (followUp) void runFollowUp(followUp);
      return created;
    },
    onOutcome: (outcome) => {
      onOutcome(outcome);
      if (outcome.status === 'accepted') afterAccepted?.();
    },
  });
