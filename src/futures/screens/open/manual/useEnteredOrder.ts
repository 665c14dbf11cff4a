import type { CalculatedForm } from '@/futures/open/manual/calculateForm';
import { orderFeeTypeOf, orderSizeOf, type SizedOrder } from '@/futures/open/manual/futuresOrder';
import { maxSplitTotal, type SplitOrder } from '@/futures/open/manual/splitOrder';
import { useFutureTradeParams, useManualBatchTradeParams } from '@/futures/open/useFutureTradeParams';
import type { FeeType } from '@/futures/pair/feeRates';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderEntry, OrderKind } from './orderEntry';
import { typedOrderOf } from './typedOrder';

interface OrderValues {
  /** The user's input with data of the account and the pair. */
  form: CalculatedForm['form'];
  /** Costs and liquidation price. Undefined while loading, and for a split order until the form is complete. */
  figures: CalculatedForm['figures'];
  size: SizedOrder;
  feeType: FeeType;
  /** Maximum of the slider, in the unit of the amount. */
  maxAmount: SafeDecimal;
  /** `maxAmount` depends on a price range that isn't complete yet. */
  isMaxProvisional: boolean;
  /** The limit that the order exceeds. */
  broken: CalculatedForm['broken'];
}

const singleOrderValues = (
  { form, figures, maxAmount, broken }: CalculatedForm,
  kind: OrderKind,
): OrderValues => {
  // The market price at the time of the trigger is unknown.
  const feeType: FeeType = kind === 'trigger' ? 'taker' : orderFeeTypeOf(form);
  return { form, figures, size: orderSizeOf(form), feeType, maxAmount, isMaxProvisional: false, broken };
};

/**
 * Until the form is complete, a split order has no totals (`whole`). They are then replaced by the values of `highestPart`, a single
 * order at the highest price. That one needs the most margin per coin, so its limits are rather too low than too high.
 */
const splitOrderValues = (splitOrder: SplitOrder, highestPart: CalculatedForm): OrderValues => {
  const { typed, whole, quantity, feeType, maxTotal } = splitOrder;
  const form = whole?.form ?? highestPart.form;
  return {
    form,
    figures: whole?.figures,
    // Each part is rounded separately, so the total quantity is their sum.
    size: { ...orderSizeOf(form), quantity },
    feeType,
    maxAmount: maxTotal ?? maxSplitTotal(typed, highestPart),
    isMaxProvisional: maxTotal === undefined,
    // The parts can exceed the balance or the position together, even if each of them doesn't.
    broken: whole?.broken ?? highestPart.broken,
  };
};

/**
 * Calculates the order in the form for manual futures orders, at current prices: its size, cost and limits.
 *
 * A split order (the kind `grid`) consists of several limit orders over a price range. Its values are the totals of all parts. Both
 * kinds of orders are always calculated, as hooks can't be called conditionally.
 */
export const useEnteredOrder = (symbol: ExchangeSymbol, entry: OrderEntry, level?: BookLevel) => {
  const hasAccount = useHasFuturesAccount();
  // For a split order, this is a single one at the highest price of its range.
  const singleOrder = useFutureTradeParams(typedOrderOf(entry, symbol, level), hasAccount);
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
  const values =
    entry.kind === 'grid'
      ? splitOrderValues(splitOrder, singleOrder)
      : singleOrderValues(singleOrder, entry.kind);
  return {
    ...values,
    /** While false, every order is rejected. */
    isReady: singleOrder.isReady,
    /** Maximum quantity of an order that only closes, in the base coin. */
    closable: singleOrder.figures?.maxQuantity,
    /** Sends a market or limit order. */
    createOrder: singleOrder.createOrder,
    splitOrder,
  };
};
