import { useEffect, useRef } from 'react';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { $st, useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { expectTermsUnchanged, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { orderFeeTypeOf, orderSizeOf, userInputOf } from '@/futures/open/manual/futuresOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { maxSplitAmount } from '@/futures/open/manual/splitOrder';
import { useFutureTradeParams, useManualBatchTradeParams } from '@/futures/open/useFutureTradeParams';
import type { FeeType } from '@/futures/pair/feeRates';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { type ChangeEntry, type OrderEntry, type OrderKind, withoutAmount } from './orderEntry';
import { placeTriggerOrder, triggerDedupeKeyOf } from './placeTriggerOrder';
import { reportSubmission } from './reportOrderEvent';
import { reportPlacedOrder } from './reportPlacedOrder';
import { slippageCheckFor } from './slippageCheckFor';
import { typedOrderOf } from './typedOrder';
import { useExits } from './useExits';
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
 * Calculates the figures of the form for manual futures orders, and submits it. Each order type has its own function below:
 * `placeOrder` (market and limit), `placeTrigger` and `placeSplitOrder`. After the order is accepted, all of them call
 * `onPlaced`.
 *
 * A split order (the kind "grid") consists of several limit orders over a price range. Its figures come from `splitOrder`, those
 * of all other kinds from `singleOrder`. Both are always calculated, as hooks can't be called conditionally.
 */
export const useSubmit = ({ symbol, entry, title, change, level }: Options) => {
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  const singleOrder = useFutureTradeParams(typedOrderOf(entry, symbol, level), hasAccount);
  const isSplit = entry.kind === 'grid';
  const splitOrder = useManualBatchTradeParams(
    {
      symbol,
      side: entry.side,
      reduceOnly: entry.isClosing,
      investSide: entry.investSide,
      amount: entry.amount,
      low: entry.low,
      high: entry.high,
      count: Number(entry.count),
      steps: entry.steps,
    },
    hasAccount,
  );
  /** The order of the form. For a split order, the sum of its parts, without `figures` until the form is complete. */
  const wholeOrder: Pick<CalculatedForm, 'form' | 'figures'> = isSplit
    ? (splitOrder.whole ?? { form: singleOrder.form })
    : singleOrder;
  // Take-profit and stop-loss.
  const exits = useExits(entry, wholeOrder);
  const topUp = useTopUp(symbol);
  const { createOrderVerify } = useCreateOrderCheck();

  const latestAmount = useRef(entry.amount);
  useEffect(() => {
    latestAmount.current = entry.amount;
  });
  /**
   * For callbacks of a request: whether the form still contains the submitted amount. The user can type the next one while
   * waiting for the response. The callbacks belong to the render that sent the request, so their `entry.amount` is the submitted
   * one.
   */
  const isAmountUnchanged = () => latestAmount.current === entry.amount;
  /** Returns a callback for the outcome of an order. It calls `reportResult`, or offers to add funds if the balance was too low. */
  const reportWith =
    <Reply>(reportResult: (outcome: ChangeOutcome<Reply>) => void) =>
    (outcome: ChangeOutcome<Reply>) => {
      // Clears the amount, so that a second tap can't place the order again.
      if (outcome.status === 'unknown' && isAmountUnchanged()) change(withoutAmount);
      reportOrOfferTopUp(topUp, reportResult)(outcome);
    };
  /** Prepares the form for the next order. `isSent` hides errors until the user changes the form. */
  const onPlaced = () => {
    reportSubmission(symbol, entry);
    // The user has already typed the amount of the next order. Keep it, and show its errors.
    if (!isAmountUnchanged()) {
      change({ isSent: false });
      return;
    }
    // Users can turn off in the settings that the amount is cleared. The exits then stay, too: without them, a second tap would
    // place the same order unprotected.
    const keepsAmount = !isSplit && !GetAppPreferences('createdOrderResetAmount');
    if (keepsAmount) {
      change({ isSent: true });
      return;
    }
    exits.clear();
    // Also turns off the checkbox of the exits, except for trigger orders.
    change({ isSent: true, ...withoutAmount, hasExits: entry.kind === 'trigger' && entry.hasExits });
  };
  const { form } = singleOrder;
  const confirmations = useOrderConfirmation({
    entry,
    title,
    form,
    figures: wholeOrder.figures,
    exits,
    level,
    splitFeeType: splitOrder.feeType,
  });

  const placeOrder = async () => {
    // `createOrder` asks the user to verify large orders itself. The functions below need `askUserToVerify` for that.
    await singleOrder.createOrder({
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
      confirm: confirmations.order(),
      followUp: exits.isSet ? (sentForm) => exits.followUp({ as: 'order', form: sentForm }) : undefined,
      afterAccepted: onPlaced,
      onOutcome: reportWith(
        reportPlacedOrder({
          symbol,
          side: entry.side,
          leverage: form.leverage,
          figures: singleOrder.figures,
        }),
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
    const outcome = await placeTriggerOrder(
      // Without `closing`, the part that would close an opposite position now: an order is rejected if this has changed before it
      // is sent. Here it may, as the order only closes or opens something when the trigger price is reached.
      { form: { ...form, closing: undefined }, trigger },
      {
        askUserToVerify: createOrderVerify,
        check: exits.check,
        followUp: exits.isSet ? (order) => exits.followUp({ as: 'trigger', order }) : undefined,
        confirm: confirmations.trigger(),
        onOutcome: reportWith(reportOrderOutcome(st('order_submit_success'))),
      },
    );
    if (outcome.status === 'accepted') onPlaced();
  };

  const placeSplitOrder = async () => {
    const [problem] = splitOrder.emptyErrors;
    // These texts are names of fields: "Please enter …". The others are sentences.
    if (problem === 'grid_order_low' || problem === 'grid_order_high' || problem === 'gird_row_count')
      return toast(st('trade_input_param_please', { param: st(problem) }));
    if (problem) return toast(st(problem));
    await batchCreateCustomOrders(splitOrder, {
      precondition: expectTermsUnchanged(splitOrder.whole?.form ?? form),
      askUserToVerify: createOrderVerify,
      checks: [exits.check],
      confirm: confirmations.splitOrder(),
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
  const getFeeType = (): FeeType => {
    if (isSplit) return splitOrder.feeType;
    // The market price at the time of the trigger is unknown.
    return entry.kind === 'trigger' ? 'taker' : orderFeeTypeOf(form);
  };
  /** The user's input. If it is the same as in a request without a response, submitting it again counts as a retry. */
  const getDedupeKey = () => {
    if (isSplit) return splitOrder.orders.map(userInputOf);
    return entry.kind === 'trigger' ? triggerDedupeKeyOf({ form, trigger }) : userInputOf(form);
  };
  return {
    ...singleOrder,
    /** Whether `maxAmount` depends on a price range that isn't complete yet. */
    isMaxProvisional: isSplit && splitOrder.maxAmount === undefined,
    maxAmount: isSplit
      ? (splitOrder.maxAmount ?? maxSplitAmount(splitOrder.typed, singleOrder))
      : singleOrder.maxAmount,
    // The limit that the order exceeds. The parts of a split order can exceed the balance or the position together, which only
    // `splitOrder` finds.
    broken: (isSplit && splitOrder.whole?.broken) || singleOrder.broken,
    figures: wholeOrder.figures,
    size: { ...orderSizeOf(wholeOrder.form), ...(isSplit && { quantity: splitOrder.quantity }) },
    feeType: getFeeType(),
    /** Maximum quantity of an order that only closes, in the base coin. Despite its name, `canBuy` also applies to sales. */
    closable: singleOrder.figures?.canBuy,
    exits,
    topUp,
    isUnanswered: useUnanswered(futuresOrderLockKey(symbol.symbol), getDedupeKey()),
    submit: submits[entry.kind],
  };
};
