import type { FeeType } from '@/futures/pair/feeRates';
import { GridUtils, type PriceSteps, roundToPriceDecimals } from '@/futures/pair/gridPrices';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { calculateForm, type CalculatedForm, type LivePrices, type TypedOrder } from './calculateForm';
import { type FutureUIOrderParams, orderSizeOf } from './futuresOrder';
import { maxOrderSizeOf } from './orderLimits';
import type { TradeTerms } from './orderTerms';
import { type FutureOrderRequest, verifyFuturesOrder } from './verifyFuturesOrder';

// Limit orders spread over a price range and sent in one request.

export interface SplitOrderInput extends Omit<TypedOrder, 'orderType' | 'price' | 'amount'> {
  low: string;
  high: string;
  count: number;
  steps: PriceSteps;
  /** Amount of each order: in the base coin, or in the quote coin if `investSide` is `quote` (value) or `cost` (margin). */
  amount: string;
}

type GridProblem =
  | ReturnType<typeof GridUtils.checkRequiredParamsEmpty>[number]
  | 'gird_price_range_error'
  | 'trade_grid_bottom_gt_cur_price'
  | 'trade_grid_top_lt_cur_price'
  | 'futures_grid_close_min_base';

export interface SplitOrder {
  /** Text ids of missing input and, despite the name, of invalid input. If there is any, no orders are calculated. */
  emptyErrors: GridProblem[];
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

const problemsOf = (grid: SplitOrderInput, { curPrice }: LivePrices): GridProblem[] => {
  const { low, high, count, side, reduceOnly, amount, investSide, symbol } = grid;
  const missing = GridUtils.checkRequiredParamsEmpty(high, low, count);
  if (missing.length) return missing;
  const [top, bottom] = [new SafeDecimal(high), new SafeDecimal(low)];
  if (!top.greaterThan(bottom) || count < 2) return ['gird_price_range_error'];
  const current = new SafeDecimal(orNaN(curPrice));
  // If the whole range is beyond the market price, all orders would be filled immediately.
  if (current.greaterThan(0) && side === 'BUY' && bottom.greaterThan(current))
    return ['trade_grid_bottom_gt_cur_price'];
  if (current.greaterThan(0) && side === 'SELL' && top.lessThan(current))
    return ['trade_grid_top_lt_cur_price'];
  // Finds amounts below the minimum, if that is the same for all orders: for quantities that close a position. In other cases, it
  // depends on the price of each order, and `verifyCanGridTrade` checks it.
  if (!reduceOnly || investSide !== 'base' || !(Number(amount) > 0)) return [];
  const [minQuantity] = TradeValidator.getLimitQtyRange(symbol, low, reduceOnly);
  return minQuantity.greaterThan(amount) ? ['futures_grid_close_min_base'] : [];
};

/**
 * Maximum total amount, in the unit of the input. It is limited by the balance or the position (`maxTogether`), and by the pair's
 * maximum for each order.
 */
export const maxSplitAmount = (
  { symbol, investSide, low, count, reduceOnly }: SplitOrderInput,
  { form, maxTogether }: Pick<CalculatedForm, 'form' | 'maxTogether'>,
): SafeDecimal => {
  if (reduceOnly) return maxTogether;
  // A value buys most at the lowest price. A maximum quantity doesn't depend on the price.
  const maxOrderSize = maxOrderSizeOf(symbol, low, { isBase: investSide === 'base', isMarket: false });
  const maxPerOrder = investSide === 'cost' ? maxOrderSize.div(form.leverage || 1) : maxOrderSize;
  return SafeDecimal.min(maxTogether, maxPerOrder.times(count));
};

const sum = (figures: readonly Numeric[]) => SafeDecimal.sum(0, ...figures);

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
  const prices = sizes.map((size) => size.tradePrice);
  /** Average price of the coins, on which the maximum amount depends. */
  const averagePrice = () => {
    if (!isEmpty) return value.div(quantity);
    // Before an amount is entered, the average follows from the prices. All orders have the same quantity or the same value.
    if (investSide === 'base') return sum(prices).div(count);
    // With equal values, more coins are traded at lower prices. Their average price is the harmonic mean.
    return new SafeDecimal(count).div(sum(prices.map((price) => new SafeDecimal(1).div(price))));
  };
  const whole = calculateForm(
    {
      ...limitOrder,
      // The pair's limits apply to single orders.
      symbol: { ...symbol, limit: undefined },
      amount: investSide === 'base' ? quantity.toFixed() : new SafeDecimal(amount).times(count).toFixed(),
      price: averagePrice().toFixed(),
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
  // This first call only validates, starting with the smallest order. If it is too small, its error states the minimum amount,
  // which then suffices for all other orders, too. `orders` start with the lowest price. With equal quantities, the first one has
  // the smallest value. With equal values, the last one has the smallest quantity.
  const haveEqualQuantities = orders[0]?.investSide === 'base';
  requestsOf(haveEqualQuantities ? orders : orders.toReversed());
  const requests = requestsOf(orders);
  if (!whole) throw tradeError('TRADE_NO_INVEST');
  if (whole.broken) throw whole.broken;
  return requests;
};
