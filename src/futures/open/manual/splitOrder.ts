import type { FeeType } from '@/futures/pair/feeRates';
import { GridUtils, roundToPriceDecimals } from '@/futures/pair/gridPrices';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { calculateForm, type CalculatedForm, type LivePrices } from './calculateForm';
import { type FutureUIOrderParams, orderSizeOf } from './futuresOrder';
import { maxOrderSizeOf } from './orderLimits';
import type { TradeTerms } from './orderTerms';
import { problemsOf, type SplitOrderInput, type SplitOrderProblem } from './splitOrderInput';
import { type FutureOrderRequest, verifyFuturesOrder } from './verifyFuturesOrder';

// Limit orders spread over a price range and sent in one request.

export interface SplitOrder {
  /** Text ids of missing input and, despite the name, of invalid input. If there is any, no orders are calculated. */
  emptyErrors: SplitOrderProblem[];
  typed: SplitOrderInput;
  orders: FutureUIOrderParams[];
  /** All orders combined into one. Undefined if the range is invalid or the amount missing. */
  whole?: CalculatedForm;
  /** Total quantity. Each order is rounded separately. */
  quantity: SafeDecimal;
  /** Maximum total amount, in the unit of the input. Undefined until prices are entered. */
  maxAmount?: SafeDecimal;
  feeType: FeeType;
  /** Some orders will be filled immediately. */
  willFilledPartial: boolean;
}

/**
 * Maximum total amount, in the unit of the input. It is limited by the balance or the position (`maxTogether`), and by the pair's
 * maximum for each order.
 */
export const maxSplitAmount = (
  { symbol, investSide, low, count, reduceOnly }: SplitOrderInput,
  { form, maxTogether }: Pick<CalculatedForm, 'form' | 'maxTogether'>,
): SafeDecimal => {
  if (reduceOnly) return maxTogether;
  // The pair limits the quantity of each order. Converted into a value, this maximum is lowest for the order with the lowest price.
  const maxOrderSize = maxOrderSizeOf(symbol, low, { isBase: investSide === 'base', isMarket: false });
  const maxPerOrder = investSide === 'cost' ? maxOrderSize.div(form.leverage || 1) : maxOrderSize;
  return SafeDecimal.min(maxTogether, maxPerOrder.times(count));
};

const sum = (figures: readonly Numeric[]) => SafeDecimal.sum(0, ...figures);

/** Average price per coin of orders that all have the same quantity (`investSide` is "base") or the same value. */
const averagePriceOf = (prices: readonly SafeDecimal[], investSide: SplitOrderInput['investSide']) => {
  const count = new SafeDecimal(prices.length);
  if (investSide === 'base') return sum(prices).div(count);
  // With equal values, more coins are traded at lower prices. Their average price is the harmonic mean.
  return count.div(sum(prices.map((price) => new SafeDecimal(1).div(price))));
};

/**
 * Calculates the parts of a split order and their totals. Without `terms`, which are undefined while loading, the limits are 0.
 */
export const calculateSplitOrder = (
  grid: SplitOrderInput,
  livePrices: LivePrices,
  terms?: TradeTerms,
): SplitOrder => {
  const { low, high, count, steps, amount, ...sharedFields } = grid;
  const { symbol, side, investSide } = sharedFields;
  const emptyErrors = problemsOf(grid, livePrices);
  if (emptyErrors.length)
    return {
      emptyErrors,
      typed: grid,
      orders: [],
      quantity: sum([]),
      willFilledPartial: false,
      feeType: 'taker',
    };

  const limitOrder = { ...sharedFields, orderType: 'LIMIT' } as const;
  const orders = GridUtils.getPriceInterverArr(high, low, count, steps).map((exact) => {
    const price = roundToPriceDecimals(exact, symbol).toFixed();
    const { form } = calculateForm({ ...limitOrder, amount, price }, livePrices, terms);
    // Margin, leverage and the position to close are checked for all orders together.
    return { ...form, canBuy: undefined, esNotional: undefined, closing: undefined };
  });
  const sizes = orders.map(orderSizeOf);
  const [quantity, value] = [sum(sizes.map((size) => size.quantity)), sum(sizes.map((size) => size.value))];
  const isEmpty = quantity.isZero();
  // The maximum amount depends on the average price, also before an amount is entered.
  const averagePrice = isEmpty
    ? averagePriceOf(
        sizes.map((size) => size.tradePrice),
        investSide,
      )
    : value.div(quantity);
  const whole = calculateForm(
    {
      ...limitOrder,
      // The pair's limits apply to single orders.
      symbol: { ...symbol, limit: undefined },
      amount: investSide === 'base' ? quantity.toFixed() : new SafeDecimal(amount).times(count).toFixed(),
      price: averagePrice.toFixed(),
    },
    livePrices,
    terms,
    count,
  );
  const current = new SafeDecimal(orNaN(livePrices.curPrice));
  const willFilledPartial = side === 'BUY' ? current.lessThan(high) : current.greaterThan(low);
  return {
    emptyErrors,
    typed: grid,
    orders,
    whole: isEmpty ? undefined : whole,
    quantity,
    maxAmount: maxSplitAmount(grid, whole),
    willFilledPartial,
    // The higher fee rate, as some orders may trade immediately.
    feeType: willFilledPartial || current.isNaN() ? 'taker' : 'maker',
  };
};

export const requestsOf = (orders: readonly FutureUIOrderParams[]) =>
  orders.map((order) => verifyFuturesOrder(order).request);

/** Validates each order, then their total. Throws a `TradeError`. */
export const verifyCanGridTrade = ({ orders, whole }: SplitOrder): FutureOrderRequest[] => {
  // `orders` start with the lowest price. With equal quantities, the first one has the smallest value. With equal values, the last
  // one has the smallest quantity.
  const haveEqualQuantities = orders[0]?.investSide === 'base';
  const smallestFirst = haveEqualQuantities ? orders : orders.toReversed();
  // Only validates. If the smallest order is too small, the error states a minimum amount that suffices for all orders.
  requestsOf(smallestFirst);
  const requests = requestsOf(orders);
  if (!whole) throw tradeError('TRADE_NO_INVEST');
  if (whole.broken) throw whole.broken;
  return requests;
};
