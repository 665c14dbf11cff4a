import type { Observable } from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { checkSettings, futuresOrderLockKey } from '@/futures/open/byHand/createFutureOrder';
import { type FutureUIOrderParams, sizeOf, typedIn } from '@/futures/open/byHand/futuresOrder';
import { verifyFuturesOrder } from '@/futures/open/byHand/verifyFuturesOrder';
import { type PriceCheck, pricesOfNow } from '@/futures/open/stillAsSeen';
import { type CreatedTrigger, sendTrigger, type TriggerRequest } from '@/futures/orders/triggerChanges';
import { checkTriggerForm, type TriggerForm, triggerRequestOf } from '@/futures/orders/triggerForm';
import { tradeError } from '@/order/errors/tradeErrors';

interface Choice {
  form: FutureUIOrderParams;
  trigger: Pick<TriggerForm, 'triggerPrice' | 'orderType' | 'priceType'> & {
    /** Nobody has typed its price: it stands there because the book suggested it. */
    isPriceSuggested?: boolean;
  };
}

/** By what a second try is known as the same. A price that the book suggests moves by itself. */
export const triggerWishOf = ({ form, trigger }: Choice) => {
  const { triggerPrice, orderType, priceType, isPriceSuggested } = trigger;
  return [typedIn(form), orderType, priceType, isPriceSuggested ? undefined : triggerPrice];
};

interface Answers {
  /** How the user confirms an order that the server holds. */
  verify: CreateOrderVerify;
  check: PriceCheck<FutureUIOrderParams>;
  confirm?: (request: TriggerRequest) => Observable<boolean>;
  /** Sets what the order must not stand without, also when it is only seen after an unknown end. */
  guard?: (created: CreatedTrigger) => void;
  tell: (end: ChangeOutcome<CreatedTrigger>) => void;
}

/** Places an order that waits for a price: one at a time, and just as its sheet says. */
export const placeTriggerOrder = (choice: Choice, { verify, check, confirm, guard, tell }: Answers) =>
  change({
    lockKey: futuresOrderLockKey(choice.form.symbol.symbol),
    what: 'futures.createTrigger',
    choice,
    basis: basisNotDeclared,
    dedupeBy: triggerWishOf,
    steps: async ({ form, trigger }, tools) => {
      const { symbol, side, reduceOnly = false, positionMode, curPrice, markPrice } = form;
      if (!positionMode) throw tradeError('TRADE_ACCOUNT_NOT_READY');
      const waitingAt = (triggerPrice: string): TriggerForm => {
        const price = trigger.orderType === 'LIMIT' ? form.price : triggerPrice;
        const amount = sizeOf({ ...form, price }).quantity.toFixed();
        return { ...trigger, triggerPrice, price: price ?? '', amount };
      };
      const waiting = waitingAt(trigger.triggerPrice);
      const position_side = CalculateUtils.getPositionSide(positionMode, reduceOnly, side);
      const terms = {
        order: { symbol: symbol.symbol, side, position_side },
        symbolInfo: symbol,
        currentPrice: trigger.priceType === 'MARKPRICE' ? markPrice : curPrice,
        guards: [],
      };
      const request = triggerRequestOf(waiting, terms);
      // Both looks share the prices of their moment.
      let prices: ReturnType<typeof pricesOfNow>;
      await tools.check(async () => {
        const error = checkTriggerForm(waiting, terms);
        if (error) throw error;
        // It must be able to trade as it stands, once its price is there: however far that is.
        verifyFuturesOrder({ ...form, disableCheckLimitPrice: true });
        prices = pricesOfNow(symbol, form, trigger.priceType);
        const [now] = await Promise.all([prices, checkSettings(form)]);
        const currentPrice = trigger.priceType === 'MARKPRICE' ? now.markPrice : now.curPrice;
        // A price that has gone past the trigger meanwhile would wait for the way back, or trade at once.
        const { trigger_type } = triggerRequestOf(waiting, { ...terms, currentPrice });
        if (trigger_type !== request.trigger_type) throw new OutdatedError();
      });
      await tools.check(() => check(form, prices));
      if (confirm && !tools.isRefused()) await tools.ask(confirm(request));
      const created = await sendTrigger(request, tools, {
        verify: positionMode === 'OPENCLOSE' ? verify : undefined,
        onSeenLate: guard,
        onSettled: guard && ((seen) => tell({ end: 'accepted', reply: seen })),
        requestAt: trigger.isPriceSuggested
          ? (price) => triggerRequestOf(waitingAt(price), terms)
          : undefined,
      });
      guard?.(created);
      return created;
    },
    tell,
  });
