import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { NumberFormatter } from '@/network/number/NumberFormatter';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';

// Checks the size of an order. Each pair limits the quantity, in the base coin, and the value, in the quote coin:
// - Market orders: `getValidateMarketQty` checks the quantity, `getValidateMarketSpending` the value.
// - Limit orders: `validateLimitQty` and `validateLimitSpending` both check the quantity. The message of the first states the limit
//   as a quantity, that of the second as a value or a margin.

/** Allowed size of an order: quantities in the base coin, values in the quote coin. */
export type Range = [min: SafeDecimal, max: SafeDecimal];

/** Expected difference between the latest price and the average price of a market order. */
export const marketImpact = '0.0005';

const unlimited = Number.MAX_SAFE_INTEGER;

/**
 * Minimum and maximum of a pair's limit. The names are the server's:
 *
 * - `amount`: quantity of limit orders
 * - `dumping`: quantity of market orders
 * - `spending`: value of market orders. Its minimum applies to limit orders, too.
 */
export const limitOf = ({ limit }: ExchangeSymbol, name: 'amount' | 'dumping' | 'spending'): Range => {
  const { min, max } = limit?.[name] ?? {};
  return [new SafeDecimal(min ?? 0), new SafeDecimal(max ?? unlimited)];
};

/**
 * Decimals of values in messages. For coin-margined pairs, `precision` can't be used, as it is about their displayed price,
 * 1 ÷ price.
 */
const valueDecimals = (symbol: ExchangeSymbol): number =>
  (SymbolUtils.isFuturesCMSymbol(symbol) ? symbol.precisionCost : symbol.precision) ?? 0;

/** Decimals of values in the quote coin, as the user types them and requests contain them. */
export const costDecimals = (symbol: ExchangeSymbol): number => symbol.precisionCost ?? valueDecimals(symbol);

/** Formats an amount for messages: "0.5 BTC". */
export const amountInCoin = (value: Numeric, coin?: string): string =>
  [NumberFormatter.format(value, { precision: 'default' }), coin].filter(Boolean).join(' ');

const formatValue = (
  value: Numeric,
  symbol: ExchangeSymbol,
  unit: InvestSymbolSide,
  rounding: Rounding = SafeDecimal.ROUND_CEIL,
): string => {
  const isBase = unit === 'base';
  const rounded = new SafeDecimal(value).toDecimalPlaces(
    isBase ? symbol.amount : valueDecimals(symbol),
    rounding,
  );
  return amountInCoin(rounded, isBase ? symbol.baseDisplay : symbol.quoteDisplay);
};

/** Allowed quantities. The minimum also covers the minimum value of an order, which doesn't apply to reduce-only orders. */
const quantityRange = (
  symbol: ExchangeSymbol,
  name: 'amount' | 'dumping',
  price: Numeric,
  reduceOnly: boolean,
): Range => {
  const [min, max] = limitOf(symbol, name);
  if (reduceOnly || new SafeDecimal(price).isZero()) return [min, max];
  const [minValue] = limitOf(symbol, 'spending');
  return [SafeDecimal.max(min, minValue.div(price)), max];
};
const getLimitQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'amount', price, reduceOnly);
const getMarketQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'dumping', price, reduceOnly);

interface OrderToCheck {
  symbol: ExchangeSymbol;
  reduceOnly?: boolean;
  /** False skips the maximum. */
  verifyMax?: boolean;
  /** Unit in which the user has typed the amount ("cost" is the margin); error messages state the limit in it. */
  investSide: InvestSymbolSide;
  leverage: Numeric;
}
interface MarketOrderToCheck extends OrderToCheck {
  /** A value for `getValidateMarketSpending`, but a quantity for `getValidateMarketQty`. */
  value: Numeric;
  /** Expected price, which converts between quantities and values. */
  tradePrice: Numeric;
}

/** `val` is the limit, in the unit that the user has typed. */
export interface BrokenLimit {
  errorType: 'tooSmall' | 'tooLarge';
  error: TradeError;
  val: SafeDecimal;
}

const tooLarge = (symbol: ExchangeSymbol, unit: InvestSymbolSide, val: SafeDecimal): BrokenLimit => {
  const id = unit === 'base' ? 'TRADE_QTY_HIGH_THAN_MAX_BY_BASE' : 'TRADE_QTY_HIGH_THAN_MAX_BY_QUOTE';
  // Rounded down, as users enter the displayed maximum.
  const max = formatValue(val, symbol, unit, SafeDecimal.ROUND_FLOOR);
  return { errorType: 'tooLarge', val, error: tradeError(id, { max }) };
};
const tooSmall = (
  symbol: ExchangeSymbol,
  unit: InvestSymbolSide,
  val: SafeDecimal,
  /** Message if `unit` isn't the base coin: the user has typed a value or a margin. */
  idForValue: 'TRADE_QUOTE_LOW_THAN_MIN' | 'TRADE_QTY_LOW_THAN_MIN_BY_QUOTE' = 'TRADE_QUOTE_LOW_THAN_MIN',
): BrokenLimit => {
  const id = unit === 'base' ? 'TRADE_QTY_LOW_THAN_MIN' : idForValue;
  return { errorType: 'tooSmall', val, error: tradeError(id, { min: formatValue(val, symbol, unit) }) };
};

/** Converts a limit for users who have typed a value or a margin. */
const toValueOrMargin = (
  value: SafeDecimal,
  { investSide, leverage }: Pick<OrderToCheck, 'investSide' | 'leverage'>,
): SafeDecimal => (investSide === 'cost' ? value.div(leverage) : value);

/** Checks the value of a market order. Pairs also limit its quantity: see `getValidateMarketQty`. */
const getValidateMarketSpending = (order: MarketOrderToCheck): BrokenLimit | undefined => {
  const { value, symbol, reduceOnly = false, verifyMax = true, investSide, tradePrice } = order;
  const [minValue, maxValue] = limitOf(symbol, 'spending');
  const toInputUnit = (limit: SafeDecimal) =>
    investSide === 'base' ? limit.div(tradePrice) : toValueOrMargin(limit, order);
  if (!reduceOnly && minValue.greaterThan(value)) return tooSmall(symbol, investSide, toInputUnit(minValue));
  return verifyMax && maxValue.lessThan(value)
    ? tooLarge(symbol, investSide, toInputUnit(maxValue))
    : undefined;
};

/** Checks the quantity of a market order. */
const getValidateMarketQty = (order: MarketOrderToCheck): BrokenLimit | undefined => {
  const { value: quantity, symbol, reduceOnly = false, verifyMax = true, investSide, tradePrice } = order;
  const [minQuantity, maxQuantity] = getMarketQtyRange(symbol, tradePrice, reduceOnly);
  const toInputUnit = (limit: SafeDecimal) =>
    investSide === 'base' ? limit : toValueOrMargin(limit.times(tradePrice), order);
  if (minQuantity.greaterThan(quantity)) {
    // Converted into a value, the minimum is raised slightly, as the price can move before the order is filled.
    const buffer = investSide === 'base' ? 1 : new SafeDecimal(marketImpact).plus(1);
    return tooSmall(
      symbol,
      investSide,
      toInputUnit(minQuantity).times(buffer),
      'TRADE_QTY_LOW_THAN_MIN_BY_QUOTE',
    );
  }
  return verifyMax && maxQuantity.lessThan(quantity)
    ? tooLarge(symbol, investSide, toInputUnit(maxQuantity))
    : undefined;
};

/**
 * Checks the quantity of a limit order. `filled`: filled part of an edited order, which `quantity` excludes. Messages include it,
 * as users enter the amount of the whole order.
 */
const validateLimitQty = (
  quantity: Numeric,
  symbol: ExchangeSymbol,
  price: Numeric,
  reduceOnly = false,
  verifyMax = true,
  filled: Numeric = 0,
): TradeError | undefined => {
  const [minQuantity, maxQuantity] = getLimitQtyRange(symbol, price, reduceOnly);
  if (minQuantity.greaterThan(quantity)) return tooSmall(symbol, 'base', minQuantity.plus(filled)).error;
  return verifyMax && maxQuantity.lessThan(quantity)
    ? tooLarge(symbol, 'base', maxQuantity.plus(filled)).error
    : undefined;
};

/** Checks the quantity of a limit order whose size the user has typed as a value or a margin. `spending` is its value. */
const validateLimitSpending = ({
  spending,
  symbolInfo,
  price,
  reduceOnly = false,
  verifyMax = true,
  investSide,
  leverage,
}: Omit<OrderToCheck, 'symbol'> & { spending: Numeric; symbolInfo: ExchangeSymbol; price: Numeric }):
  | TradeError
  | undefined => {
  const quantity = new SafeDecimal(spending).div(price);
  const [exactMin, maxQuantity] = getLimitQtyRange(symbolInfo, price, reduceOnly);
  // Quantities are rounded down to the pair's decimals, so the smallest valid one can be above the minimum.
  const minQuantity = exactMin.toDecimalPlaces(symbolInfo.amount, SafeDecimal.ROUND_CEIL);
  const toInputUnit = (limit: SafeDecimal) => toValueOrMargin(limit.times(price), { investSide, leverage });
  if (quantity.lessThan(minQuantity)) return tooSmall(symbolInfo, 'quote', toInputUnit(minQuantity)).error;
  return verifyMax && quantity.greaterThan(maxQuantity)
    ? tooLarge(symbolInfo, 'quote', toInputUnit(maxQuantity)).error
    : undefined;
};

/** Fraction of the price by which a market order may move the market. */
const getMaxImpactMarket = ({ originData }: ExchangeSymbol) =>
  new SafeDecimal(originData.max_impact_market ?? 0);

/** Worst price of an order that may move the market by `impact`, a fraction of the price. */
export const worstPrice = (price: Numeric, side: CustomOrderSide, impact: Numeric): SafeDecimal => {
  const remainingShare = new SafeDecimal(1).minus(impact);
  return side === 'BUY'
    ? new SafeDecimal(price).div(remainingShare)
    : new SafeDecimal(price).times(remainingShare);
};

/** Worst average price that a market order can get. `isExact`: no market impact is added to `price`. */
const getAvgMarketPrice = (
  symbol: ExchangeSymbol,
  price: Numeric,
  side: CustomOrderSide,
  isExact = false,
): SafeDecimal => {
  const worst = isExact ? new SafeDecimal(price) : worstPrice(price, side, getMaxImpactMarket(symbol));
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return worst;
  return worst.toDecimalPlaces(symbol.precision, SafeDecimal.ROUND_CEIL);
};

/** Checks orders against the limits of their pair, which are inclusive. The checks return `undefined` for valid orders. */
export const TradeValidator = {
  formatValue,
  getMaxMarketSpending: (symbol: ExchangeSymbol) => limitOf(symbol, 'spending')[1],
  getMaxMarketQty: (symbol: ExchangeSymbol) => limitOf(symbol, 'dumping')[1],
  getMaxLimitQty: (symbol: ExchangeSymbol) => limitOf(symbol, 'amount')[1],
  getMarketQtyRange,
  getLimitQtyRange,
  getValidateMarketSpending,
  getValidateMarketQty,
  validateLimitQty,
  validateLimitSpending,
  getMaxImpactMarket,
  getAvgMarketPrice,
};
