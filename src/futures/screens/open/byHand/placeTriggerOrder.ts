import type { Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { type FollowUp, runFollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { futuresOrderLockKey, reliesOnSettings } from '@/futures/open/byHand/createFutureOrder';
import { type FutureUIOrderParams, typedIn } from '@/futures/open/byHand/futuresOrder';
import { verifyFuturesOrder } from '@/futures/open/byHand/verifyFuturesOrder';
import {
  requestAtOf,
  triggerFormAt,
  triggerTermsOf,
  type WaitingOrder,
} from '@/futures/open/byHand/waitingOrder';
import { type PriceCheck, pricesOfNow } from '@/futures/open/stillAsSeen';
import { type CreatedTrigger, sendTrigger, type TriggerRequest } from '@/futures/orders/triggerChanges';
import { checkTriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';

/** Identifies a retry. Ignores a suggested price, as it changes with the market. */
export const triggerWishOf = ({ form, trigger }: WaitingOrder) => {
  const { triggerPrice, orderType, priceType, isPriceSuggested } = trigger;
  return [typedIn(form), orderType, priceType, isPriceSuggested ? undefined : triggerPrice];
};

interface Handlers {
  /** How the user confirms an order that the server holds. */
  verify: CreateOrderVerify;
  check: PriceCheck<FutureUIOrderParams>;
  confirm?: (request: TriggerRequest) => Observable<boolean>;
  /** The step that follows the order, such as setting its stop-loss. */
  followUp?: (order: WaitingOrder, reportLate: (created: CreatedTrigger) => void) => FollowUp;
  tell: (end: ChangeOutcome<CreatedTrigger>) => void;
}

/** Places a new trigger order. */
export const placeTriggerOrder = (
  choice: WaitingOrder,
  { verify, check, confirm, followUp: createStep, tell }: Handlers,
) =>
  change({
    lockKey: futuresOrderLockKey(choice.form.symbol.symbol),
    what: 'futures.createTrigger',
    choice,
    basis: reliesOnSettings(choice.form),
    dedupeBy: triggerWishOf,
    steps: async (order, tools) => {
      const { form, trigger } = order;
      const { symbol, positionMode } = form;
      const terms = triggerTermsOf(order);
      const triggerForm = triggerFormAt(order, trigger.triggerPrice);
      const request = triggerRequestOf(triggerForm, terms);
      // Shared by both checks.
      let prices: ReturnType<typeof pricesOfNow>;
      await tools.check(async () => {
        const error = checkTriggerForm(triggerForm, terms);
        if (error) throw error;
        // The limits must hold at the trigger price, however far that is from the current one.
        verifyFuturesOrder({ ...form, disableCheckLimitPrice: true });
        prices = pricesOfNow(symbol, form, trigger.priceType);
        const now = await prices;
        const currentPrice = trigger.priceType === 'MARKPRICE' ? now.markPrice : now.curPrice;
        // If the price has passed the trigger price meanwhile, the order would wait for its return, or trade at once.
        const { trigger_type } = triggerRequestOf(triggerForm, { ...terms, currentPrice });
        if (trigger_type !== request.trigger_type) throw new OutdatedError();
      });
      await tools.check(() => check(form, prices));
      if (confirm && !tools.isRefused()) await tools.ask(confirm(request));
      const followUp = createStep?.(order, (found) => tell({ end: 'accepted', reply: found }));
      const created = await sendTrigger(request, tools, {
        verify: positionMode === 'OPENCLOSE' ? verify : undefined,
        followUp,
        requestAt: requestAtOf(order),
      });
      if (followUp) void runFollowUp(followUp);
      return created;
    },
    tell,
  });
