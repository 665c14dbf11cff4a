/*
 * Turns a filled order form into a trigger request and sends it, as the steps of a single
 * `change`. The form is checked first, then the caller's own `check` runs, then the user is asked,
 * and only then is the request sent. An error thrown by either check ends the steps before the
 * sheet opens.
 */
import type { Observable } from 'rxjs';
import { change } from '@/component/change/change';
import type { End } from '@/component/change/tellEnd';
import { CalculateUtils } from '../../account/CalculateUtils';
import { type CreatedTrigger, sendTrigger, type TriggerRequest } from '../../exit/triggerChanges';
import { checkTriggerForm, type TriggerForm, triggerRequestOf } from '../../exit/triggerForm';
import { futuresOrderInWork } from '../../order/createFutureOrder';
import { type FutureUIOrderParams, sizeOf, typedIn } from '../../order/futuresOrder';
import { tradeError } from '../../order/tradeErrors';

interface Choice {
  form: FutureUIOrderParams;
  trigger: Pick<TriggerForm, 'triggerPrice' | 'orderType'>;
}

interface Answers {
  check: () => void;
  /**
   * Receives the finished request, the same object that is sent afterwards, so a sheet built from
   * it can't differ from the order. Without this function, the order is sent unasked.
   */
  confirm?: (request: TriggerRequest) => Observable<boolean>;
  tell: (end: End<CreatedTrigger>) => void;
}

/** Places an order that waits for a price: one at a time, and just as its sheet says. */
export const placeTriggerOrder = (choice: Choice, { check, confirm, tell }: Answers) =>
  change({
    thing: futuresOrderInWork(choice.form.symbol.symbol),
    what: 'createTrigger',
    choice,
    sameBy: ({ form, trigger }) => [typedIn(form), trigger],
    steps: async ({ form, trigger }, tools) => {
      const { symbol, side, reduceOnly = false, positionMode, price = '', curPrice } = form;
      // The position side below is derived from the mode, so no request can be built before the
      // mode is known.
      if (!positionMode) throw tradeError('TRADE_ACCOUNT_NOT_READY');
      // `trigger` is spread first, so the fields written out here win over its own.
      const waiting: TriggerForm = {
        ...trigger,
        priceType: 'LASTPRICE',
        price,
        amount: sizeOf(form).quantity.toFixed(),
      };
      const position_side = CalculateUtils.getPositionSide(positionMode, reduceOnly, side);
      const terms = {
        order: { symbol: symbol.symbol, side, position_side },
        symbolInfo: symbol,
        currentPrice: curPrice,
        guards: [],
      };
      const error = checkTriggerForm(waiting, terms);
      if (error) throw error;
      // May throw to stop the order. It comes after the form's own error, which therefore takes
      // precedence, and before the user is asked to confirm.
      check();
      const request = triggerRequestOf(waiting, terms);
      if (confirm) await tools.ask(confirm(request));
      return sendTrigger(request, tools);
    },
    tell,
  });
