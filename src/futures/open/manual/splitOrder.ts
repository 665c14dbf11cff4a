import type { FeeType } from '@/futures/pair/feeRates';
import { GridUtils, roundToPriceDecimals } from '@/futures/pair/gridPrices';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { calculateForm, type CalculatedForm, type LivePrices, type TypedOrder } from './calculateForm';
import { type FutureUIOrderParams, orderSizeOf, type SizedOrder } from './futuresOrder';
import { maxOrderSizeOf } from './orderLimits';
import type { TradeTerms } from './orderTerms';
import { toEnteredUnit } from './sizeUnits';
import { problemsOf, type SplitOrderInput, type SplitOrderProblem } from './splitOrderInput';
import { type FutureOrderRequest, verifyFuturesOrder } from './verifyFuturesOrder';

// A split order consists of several limit orders, which are spread over a price range and sent in one request. The user enters the
// amount of each order. Some names call it a "grid" or a "batch".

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
  maxTotal?: SafeDecimal;
  feeType: FeeType;
  /** Some orders will be filled immediately. */
  willFilledPartial: boolean;
}

/** Maximum total amount, in the unit of the input. */
export const maxSplitTotal = (
  { symbol, investSide, low, count, reduceOnly }: SplitOrderInput,
  { form, maxWithoutPairLimit }: Pick<CalculatedForm, 'form' | 'maxWithoutPairLimit'>,
): SafeDecimal => {
  if (reduceOnly) return maxWithoutPairLimit;
  // The pair limits the quantity of each order. Converted into a value, this maximum is lowest for the order with the lowest price.
  const maxOrderSize = maxOrderSizeOf(symbol, low, { isBase: investSide === 'base', isMarket: false });
  const maxPerOrder = toEnteredUnit(maxOrderSize, { investSide, leverage: form.leverage });
  return SafeDecimal.min(maxWithoutPairLimit, maxPerOrder.times(count));
};

const sum = (figures: readonly Numeric[]) => SafeDecimal.sum(0, ...figures);

/** Average price per coin of orders that all have the same quantity (`investSide` is "base") or the same value. */
const averagePriceOf = (prices: readonly SafeDecimal[], investSide: SplitOrderInput['investSide']) => {
  const count = new SafeDecimal(prices.length);
  if (investSide === 'base') return sum(prices).div(count);
  // With equal values, more coins are traded at lower prices. Their average price is the harmonic mean.
  return count.div(sum(prices.map((price) => new SafeDecimal(1).div(price))));
};

/** Combines all orders into one at their average price, to compare their total with the balance and the position. */
const combineOrders = (
  part: Omit<TypedOrder, 'price'>,
  sizes: readonly SizedOrder[],
  count: number,
): TypedOrder => {
  const { symbol, investSide, amount } = part;
  const quantity = sum(sizes.map((size) => size.quantity));
  const value = sum(sizes.map((size) => size.value));
  const prices = sizes.map(({ tradePrice }) => tradePrice);
  // Before an amount is entered, the form already shows the maximum at this price.
  const averagePrice = quantity.isZero() ? averagePriceOf(prices, investSide) : value.div(quantity);
  return {
    ...part,
    // The pair's limits apply to single orders.
    symbol: { ...symbol, limit: undefined },
    amount: investSide === 'base' ? quantity.toFixed() : new SafeDecimal(amount).times(count).toFixed(),
    price: averagePrice.toFixed(),
  };
};

/**
 * Removes the balance and the position, with which `verifyFuturesOrder` would compare each order. `verifyCanGridTrade` compares the
 * total with them.
 */
const withoutFunds = (form: FutureUIOrderParams): FutureUIOrderParams => ({
  ...form,
  canBuy: undefined,
  esNotional: undefined,
  closing: undefined,
});

/** Calculates the orders and their total. Without `terms`, which are undefined while loading, the limits are 0. */
export const calculateSplitOrder = (
  input: SplitOrderInput,
  livePrices: LivePrices,
  terms?: TradeTerms,
): SplitOrder => {
  const { low, high, count, steps, ...sharedFields } = input;
  const emptyErrors = problemsOf(input, livePrices);
  if (emptyErrors.length)
    return {
      emptyErrors,
      typed: input,
      orders: [],
      quantity: sum([]),
      willFilledPartial: false,
      feeType: 'taker',
    };

  const part = { ...sharedFields, orderType: 'LIMIT' } as const;
  const orders = GridUtils.getPriceInterverArr(high, low, count, steps).map((exactPrice) => {
    const price = roundToPriceDecimals(exactPrice, part.symbol).toFixed();
    return withoutFunds(calculateForm({ ...part, price }, livePrices, terms).form);
  });
  const sizes = orders.map(orderSizeOf);
  const quantity = sum(sizes.map((size) => size.quantity));
  const total = calculateForm(combineOrders(part, sizes, count), livePrices, terms, { orderCount: count });
  const current = new SafeDecimal(orNaN(livePrices.curPrice));
  const willFilledPartial = part.side === 'BUY' ? current.lessThan(high) : current.greaterThan(low);
  return {
    emptyErrors,
    typed: input,
    orders,
    whole: quantity.isZero() ? undefined : total,
    quantity,
    maxTotal: maxSplitTotal(input, total),
    willFilledPartial,
    // The higher fee rate, as some orders may trade immediately.
    feeType: willFilledPartial || current.isNaN() ? 'taker' : 'maker',
  };
};

/** Throws a `TradeError` if an order is invalid. */
export const validatedRequestsOf = (orders: readonly FutureUIOrderParams[]) =>
  orders.map((order) => verifyFuturesOrder(order).request);

/** Validates each order, then their total. Throws a `TradeError`. */
export const verifyCanGridTrade = ({ orders, whole }: SplitOrder): FutureOrderRequest[] => {
  // The smallest order is validated first. If it is too small, the error states a minimum amount that suffices for all orders.
  // `orders` start with the lowest price: with equal quantities, that order has the smallest value. With equal values, the last one
  // has the smallest quantity.
  const haveEqualQuantities = orders[0]?.investSide === 'base';
  const smallestFirst = haveEqualQuantities ? orders : orders.toReversed();
  for (const order of smallestFirst) verifyFuturesOrder(order);
  if (!whole) throw tradeError('TRADE_NO_INVEST');
  const { broken: exceededLimit } = whole;
  if (exceededLimit) throw exceededLimit;
  return validatedRequestsOf(orders);
};
