import { useEffect, useRef } from 'react';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { $st, useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { ownBalance } from '@/futures/open/investmentSource';
import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { expectTermsUnchanged, futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { orderFeeTypeOf, orderSizeOf, userInputOf } from '@/futures/open/manual/futuresOrder';
import { batchCreateCustomOrders } from '@/futures/open/manual/sendSplitOrder';
import { maxSplitAmount } from '@/futures/open/manual/splitOrder';
import { useFutureTradeParams, useManualBatchTradeParams } from '@/futures/open/useFutureTradeParams';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { type OrderEntry, type OrderKind, typedOrderOf, withoutAmount } from './orderEntry';
import { placeTriggerOrder, triggerDedupeKeyOf } from './placeTriggerOrder';
import { reportPlacedOrder } from './reportPlacedOrder';
import { useExits } from './useExits';
import { useOrderConfirmation } from './useOrderConfirmation';

interface Options {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  /** Text of the submit button. */
  title: string;
  /** Edits the form. */
  change: (part: Partial<OrderEntry>) => void;
  /** The order book level that sets the price. */
  level?: BookLevel;
}

/** The figures of the form, and the function that submits it. */
export const useSubmit = ({ symbol, entry, title, change, level }: Options) => {
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  const params = useFutureTradeParams(typedOrderOf(entry, symbol, level), hasAccount);
  // The kind "grid" is a split order: several limit orders over a price range. `params` only describes a single order.
  const grid = useManualBatchTradeParams(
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
  // The parts of a split order are calculated together.
  const totals: Pick<CalculatedForm, 'form' | 'figures'> =
    entry.kind === 'grid' ? (grid.whole ?? { form: params.form }) : params;
  const exits = useExits(entry, totals);
  const topUp = useTopUp(symbol);
  const { createOrderVerify } = useCreateOrderCheck();

  const latestAmount = useRef(entry.amount);
  useEffect(() => {
    latestAmount.current = entry.amount;
  });
  const reportWith =
    <Reply>(reportResult: (outcome: ChangeOutcome<Reply>) => void) =>
    (outcome: ChangeOutcome<Reply>) => {
      // Clears the amount, so that a second tap can't place the order again.
      if (outcome.status === 'unknown' && latestAmount.current === entry.amount) change(withoutAmount);
      reportOrOfferTopUp(topUp, reportResult)(outcome);
    };
  /** Demo orders are left out of analytics. */
  const report = (event: string, details?: Record<string, unknown>) => {
    if (!isVirtualSymbol(symbol.symbol)) getTradeDependencyInstance().report(event, details);
  };
  const onPlaced = () => {
    if (entry.kind === 'grid') report('futures_order_gridbuy_submit');
    else report('futures_operate_position', { type: entry.side === 'BUY' ? 'buy' : 'sell' });
    if (entry.kind === 'trigger') report('futures_order_trigger_submit');
    // An amount that the user has typed meanwhile stays. The exits are only cleared with the amount, as a second tap would
    // otherwise place the same order without them. Clearing also turns off their checkbox, except for trigger orders.
    const isSent = latestAmount.current === entry.amount;
    const isCleared = isSent && (entry.kind === 'grid' || GetAppPreferences('createdOrderResetAmount'));
    if (isCleared) exits.empty();
    change({
      isSent,
      ...(isCleared && { ...withoutAmount, hasExits: entry.kind === 'trigger' && entry.hasExits }),
    });
  };
  const { form } = params;
  const confirmations = useOrderConfirmation({
    entry,
    title,
    form,
    figures: totals.figures,
    exits,
    level,
    splitFeeType: grid.feeType,
  });

  /** Switches the pair to the one-click form. */
  const switchToOneClick = async () => {
    const { status } = await setSymbolMarginType({ symbol: symbol.symbol, mode: 'COMPLETELY_ISOLATED' });
    if (status !== 'accepted') return;
    // Starts with the user's own funds, as in this form.
    selectInvestmentSource(ownBalance);
    SetAppPreferences('orderType', 'OneClick');
  };

  const placeOrder = async () => {
    // Adds `askUserToVerify` itself.
    await params.createOrder({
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
      checks: [
        exits.check,
        (choice) => {
          if (!CalculateUtils.isFuturesMarket(choice.orderType)) return;
          return checkSlippageWithWarning({
            pair: symbol,
            side: choice.side,
            quantity: orderSizeOf(choice).quantity.toFixed(),
            quantityType: 'base',
            tradeType: choice.reduceOnly ? 'futures_close' : 'futures',
            // A one-click order can't close a manual position: it opens another one beside it.
            actionTypes: choice.reduceOnly || Number(choice.closing) > 0 ? ['limit'] : ['limit', 'oneClick'],
            onRecommendAction: (alternative) => {
              report('slippage_warning_confirm_recommend', {
                symbol: symbol.symbol,
                type: alternative === 'limit' ? 'limit' : 'oneclick',
                marginType: choice.marginType,
              });
              if (alternative === 'limit') change({ kind: 'limit' });
              else void switchToOneClick();
            },
          });
        },
      ],
      confirm: confirmations.order(),
      followUp: exits.isSet ? (sentForm) => exits.followUp({ as: 'order', form: sentForm }) : undefined,
      afterAccepted: onPlaced,
      onOutcome: reportWith(
        reportPlacedOrder({
          symbol,
          side: entry.side,
          leverage: form.leverage,
          figures: params.figures,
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
      // `closing`, the part that closes a position now, can change until the trigger price is reached.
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

  const placeGrid = async () => {
    const [problem] = grid.emptyErrors;
    if (problem === 'grid_order_low' || problem === 'grid_order_high' || problem === 'gird_row_count')
      return toast(st('trade_input_param_please', { param: st(problem) }));
    if (problem) return toast(st(problem));
    await batchCreateCustomOrders(grid, {
      precondition: expectTermsUnchanged(grid.whole?.form ?? form),
      askUserToVerify: createOrderVerify,
      checks: [exits.check],
      confirm: confirmations.grid(),
      followUp: exits.isSet ? (orders) => exits.followUp({ as: 'split', orders }) : undefined,
      afterAccepted: onPlaced,
      onOutcome: reportWith(reportOrderOutcome(st('futures_orders_placed', { count: grid.orders.length }))),
    });
  };

  const submits: Record<OrderKind, () => Promise<void>> = {
    market: placeOrder,
    limit: placeOrder,
    trigger: placeTrigger,
    grid: placeGrid,
  };
  return {
    ...params,
    /** Whether `maxAmount` depends on a price range that isn't complete yet. */
    isMaxProvisional: entry.kind === 'grid' && grid.maxAmount === undefined,
    maxAmount:
      entry.kind === 'grid' ? (grid.maxAmount ?? maxSplitAmount(grid.typed, params)) : params.maxAmount,
    // `params` checks a single order. The parts of a split order could exceed the balance or the position together.
    broken: (entry.kind === 'grid' && grid.whole?.broken) || params.broken,
    figures: totals.figures,
    size: { ...orderSizeOf(totals.form), ...(entry.kind === 'grid' && { quantity: grid.quantity }) },
    feeType: {
      market: () => orderFeeTypeOf(form),
      limit: () => orderFeeTypeOf(form),
      // The market price at the time of the trigger is unknown.
      trigger: () => 'taker' as const,
      grid: () => grid.feeType,
    }[entry.kind](),
    /** Maximum quantity of an order that only closes, in the base coin. Despite its name, `canBuy` also applies to sales. */
    closable: params.figures?.canBuy,
    exits,
    topUp,
    isUnanswered: useUnanswered(
      futuresOrderLockKey(symbol.symbol),
      {
        market: () => userInputOf(form),
        limit: () => userInputOf(form),
        trigger: () => triggerDedupeKeyOf({ form, trigger }),
        grid: () => grid.orders.map(userInputOf),
      }[entry.kind](),
    ),
    submit: submits[entry.kind],
  };
};
