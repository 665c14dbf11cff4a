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

interface Handlers {
  /** How the user confirms an order that the server holds back. In one-way mode (`BUYSELL`), such an order fails instead. */
  askUserToVerify: CreateOrderVerify;
  /** Further checks, with the prices that were just loaded. */
  check: PriceCheck<FutureUIOrderParams>;
  confirm?: (request: TriggerRequest) => Observable<boolean>;
  /** The step that follows the order, such as setting its stop-loss. */
  followUp?: (order: NewTriggerOrder) => FollowUp;
  onOutcome: (outcome: ChangeOutcome<CreatedTrigger>) => void;
}

/**
 * Places a new trigger order, which the exchange executes when the market reaches the trigger price. Checks the form with the
 * latest prices, lets the user confirm the request, sends it, and then runs the follow-up.
 */
export const placeTriggerOrder = (
  choice: NewTriggerOrder,
  { askUserToVerify, check, confirm, followUp: createFollowUp, onOutcome }: Handlers,
) =>
  change({
    lockKey: futuresOrderLockKey(choice.form.symbol.symbol),
    kind: 'futures.createTrigger',
    choice,
    precondition: expectTermsUnchanged(choice.form),
    dedupeBy: triggerDedupeKeyOf,
    steps: async (order, tools) => {
      const { form, trigger } = order;
      const { symbol, positionMode } = form;
      // Pair, side, and the price at the tap.
      const terms = triggerTermsOf(order);
      // The input in the format that new orders share with edited ones, for the checks and the request. If the user has entered a
      // value, the amount in coins depends on the trigger price.
      const triggerForm = triggerFormAtPrice(order, trigger.triggerPrice);
      const request = triggerRequestOf(triggerForm, terms);
      // Loaded by the first check, and reused by the second one, which only runs if the first succeeds.
      let prices: ReturnType<typeof fetchCurrentPrices>;
      await tools.check(async () => {
        const error = checkTriggerForm(triggerForm, terms);
        if (error) throw error;
        // All limits apply, except for the distance between the order's price and the current one.
        verifyFuturesOrder({ ...form, disableCheckLimitPrice: true });
        prices = fetchCurrentPrices(symbol, form, trigger.priceType);
        const currentPrices = await prices;
        const currentPrice =
          trigger.priceType === 'MARKPRICE' ? currentPrices.markPrice : currentPrices.curPrice;
        // `trigger_type` says whether the price has to rise or to fall to the trigger price. If this has changed since the tap, the
        // price has passed the trigger price: the order would wait for its return, or trade at once.
        const { trigger_type } = triggerRequestOf(triggerForm, { ...terms, currentPrice });
        if (trigger_type !== request.trigger_type) throw new OutdatedError();
      });
      await tools.check(() => check(form, prices));
      // Usually, a failed check has stopped the order by now. The exception is a retry after a lost response: the balance can be too
      // low because the first request was accepted. `sendTriggerOrder` then only searches for that order, and sends nothing new.
      const needsConfirmation = !tools.isOnlySearching();
      if (confirm && needsConfirmation) await tools.askUser(confirm(request));
      // Stored with the request, so that it also runs if the response is lost or the app is closed.
      const followUp = createFollowUp?.(order);
      const created = await sendTriggerOrder(request, tools, {
        askUserToVerify: positionMode === 'OPENCLOSE' ? askUserToVerify : undefined,
        followUp,
        // After a lost response, the order is also found if it was sent at another suggested price.
        requestAt: triggerRequestAtPrice(order),
      });
      if (followUp) void runFollowUp(followUp);
      return created;
    },
    onOutcome,
  });
