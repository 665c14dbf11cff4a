import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { $st, useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { expectTermsUnchanged, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { userInputOf } from '@/futures/open/manual/futuresOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { ChangeEntry, OrderEntry, OrderKind } from './orderEntry';
import { placeTriggerOrder, triggerDedupeKeyOf } from './placeTriggerOrder';
import { reportSubmission } from './reportOrderEvent';
import { reportPlacedOrder } from './reportPlacedOrder';
import { slippageCheckFor } from './slippageCheckFor';
import { useEnteredOrder } from './useEnteredOrder';
import { useExits } from './useExits';
import { useNextOrder } from './useNextOrder';
import { useOrderConfirmation } from './useOrderConfirmation';

interface Options {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  /** Text of the submit button. */
  title: string;
  /** Edits the form. */
  change: ChangeEntry;
  /** The order book level that sets the price. */
  level?: BookLevel;
}

/**
 * Calculates the manual futures order in the form, and submits it. Each order type has its own function below: `placeOrder` (market
 * and limit), `placeTrigger` and `placeSplitOrder`. After the order is accepted, all of them call `onPlaced`.
 */
export const useSubmit = ({ symbol, entry, title, change, level }: Options) => {
  const st = useStr();
  const { createOrder, splitOrder, ...enteredOrder } = useEnteredOrder(symbol, entry, level);
  const { form, figures } = enteredOrder;
  // Take-profit and stop-loss.
  const exits = useExits(entry, enteredOrder);
  const topUp = useTopUp(symbol);
  const { createOrderVerify } = useCreateOrderCheck();
  const { clearSubmittedAmount, prepareNextOrder } = useNextOrder(entry, change, exits.clear);
  const onPlaced = () => {
    reportSubmission(symbol, entry);
    prepareNextOrder();
  };
  /** Returns a callback for the outcome of an order. It calls `reportResult`, or offers to add funds if the balance was too low. */
  const reportWith =
    <Reply>(reportResult: (outcome: ChangeOutcome<Reply>) => void) =>
    (outcome: ChangeOutcome<Reply>) => {
      if (outcome.status === 'unknown') clearSubmittedAmount();
      reportOrOfferTopUp(topUp, reportResult)(outcome);
    };
  const confirmations = useOrderConfirmation({
    entry,
    title,
    form,
    figures,
    exits,
    level,
    splitFeeType: splitOrder.feeType,
  });

  const placeOrder = async () => {
    // `createOrder` asks the user to verify large orders itself. The functions below need `askUserToVerify` for that.
    await createOrder({
      confirmPrice: ({ side, price = '' }) =>
        warnOfFarPrice({
          pair: symbol,
          side,
          price,
          toTrigger: () => {
            change({ kind: 'trigger', triggerPrice: price, chosenPrices: ['triggerPrice'] });
            toast(st('sf_deal_warning_to_trigger_success'));
          },
        }),
      checks: [exits.check, slippageCheckFor(symbol, change)],
      confirm: confirmations.isEnabled() ? confirmations.order : undefined,
      followUp: exits.isSet ? (sentForm) => exits.followUp({ as: 'order', form: sentForm }) : undefined,
      afterAccepted: onPlaced,
      onOutcome: reportWith(
        reportPlacedOrder({ symbol, side: entry.side, leverage: form.leverage, figures }),
      ),
    });
  };

  const trigger = {
    triggerPrice: entry.triggerPrice,
    priceType: entry.triggerPriceType,
    orderType: entry.isThenLimit ? 'LIMIT' : 'MARKET_QTY',
    isPriceSuggested: !entry.chosenPrices.includes('triggerPrice'),
  } as const;
  const placeTrigger = async () => {
    if (!form.reduceOnly && SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: true }))
      return;
    await placeTriggerOrder(
      // Leaves out `closing`, the part that would close an opposite position now: it may change until the trigger price is reached.
      { form: { ...form, closing: undefined }, trigger },
      {
        askUserToVerify: createOrderVerify,
        check: exits.check,
        followUp: exits.isSet ? (order) => exits.followUp({ as: 'trigger', order }) : undefined,
        confirm: confirmations.isEnabled() ? confirmations.trigger : undefined,
        afterAccepted: onPlaced,
        onOutcome: reportWith(reportOrderOutcome(st('order_submit_success'))),
      },
    );
  };

  const placeSplitOrder = async () => {
    const [problem] = splitOrder.emptyErrors;
    // These texts are names of fields: "Please enter …". The others are sentences.
    if (problem === 'grid_order_low' || problem === 'grid_order_high' || problem === 'gird_row_count')
      return toast(st('trade_input_param_please', { param: st(problem) }));
    if (problem) return toast(st(problem));
    await batchCreateCustomOrders(splitOrder, {
      precondition: expectTermsUnchanged(form),
      askUserToVerify: createOrderVerify,
      checks: [exits.check],
      confirm: confirmations.isEnabled() ? confirmations.splitOrder : undefined,
      followUp: exits.isSet ? (orders) => exits.followUp({ as: 'split', orders }) : undefined,
      afterAccepted: onPlaced,
      onOutcome: reportWith(
        reportOrderOutcome(st('futures_orders_placed', { count: splitOrder.orders.length })),
      ),
    });
  };

  const submits: Record<OrderKind, () => Promise<void>> = {
    market: placeOrder,
    limit: placeOrder,
    trigger: placeTrigger,
    grid: placeSplitOrder,
  };
  /** The user's input. If it is the same as in a request without a response, submitting it again counts as a retry. */
  const getDedupeKey = () => {
    if (entry.kind === 'grid') return splitOrder.orders.map(userInputOf);
    return entry.kind === 'trigger' ? triggerDedupeKeyOf({ form, trigger }) : userInputOf(form);
  };
  return {
    ...enteredOrder,
    exits,
    topUp,
    isUnanswered: useUnanswered(futuresOrderLockKey(symbol.symbol), getDedupeKey()),
    submit: submits[entry.kind],
  };
};
