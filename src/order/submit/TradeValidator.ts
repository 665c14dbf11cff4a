import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { NumberFormatter } from '@/network/number/NumberFormatter';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';

// Checks the size of an order. Each pair limits the quantity, in the base coin, and the value, in the quote coin:
//
// - `getValidateMarketQty`: quantity of a market order
// - `getValidateMarketSpending`: value of a market order
// - `validateLimitQty`: quantity of a limit order
// - `validateLimitSpending`: quantity of a limit order whose value or margin the user has typed
//
// Messages state the limit in the unit that the user has typed: `quantityInTypedUnit` and `valueInTypedUnit` convert it.

/** Allowed size of an order: quantities in the base coin, values in the quote coin. */
export type Range = [min: SafeDecimal, max: SafeDecimal];

/** Expected difference between the latest price and the average price of a market order. */
export const marketImpact = '0.0005';

const unlimited = Number.MAX_SAFE_INTEGER;

/** What a pair limits, with the server's names. */
const serverNames = {
  limitOrderQuantity: 'amount',
  marketOrderQuantity: 'dumping',
  /** Of market orders. The minimum applies to limit orders, too. */
  orderValue: 'spending',
} as const;

/** Minimum and maximum of a pair. */
export const limitOf = ({ limit }: ExchangeSymbol, name: keyof typeof serverNames): Range => {
  const { min, max } = limit?.[serverNames[name]] ?? {};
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
  name: 'limitOrderQuantity' | 'marketOrderQuantity',
  price: Numeric,
  reduceOnly: boolean,
): Range => {
  const [min, max] = limitOf(symbol, name);
  if (reduceOnly || new SafeDecimal(price).isZero()) return [min, max];
  const [minValue] = limitOf(symbol, 'orderValue');
  return [SafeDecimal.max(min, minValue.div(price)), max];
};
const getLimitQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'limitOrderQuantity', price, reduceOnly);
const getMarketQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'marketOrderQuantity', price, reduceOnly);

interface OrderToCheck {
  symbol: ExchangeSymbol;
  reduceOnly?: boolean;
  /** False skips the maximum. */
  verifyMax?: boolean;
  /** Unit that the user has typed: quantity ("base"), value ("quote") or margin ("cost"). */
  investSide: InvestSymbolSide;
  leverage: Numeric;
}
interface MarketOrderToCheck extends OrderToCheck {
  /** Checked amount: the quantity for `getValidateMarketQty`, the value for `getValidateMarketSpending`. */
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

type TypedUnit = Pick<MarketOrderToCheck, 'investSide' | 'leverage' | 'tradePrice'>;

const valueInTypedUnit = (
  value: SafeDecimal,
  { investSide, leverage, tradePrice }: TypedUnit,
): SafeDecimal => {
  if (investSide === 'base') return value.div(tradePrice);
  return investSide === 'cost' ? value.div(leverage) : value;
};
const quantityInTypedUnit = (quantity: SafeDecimal, unit: TypedUnit): SafeDecimal =>
  unit.investSide === 'base' ? quantity : valueInTypedUnit(quantity.times(unit.tradePrice), unit);

/** Checks the value of a market order. */
const getValidateMarketSpending = (order: MarketOrderToCheck): BrokenLimit | undefined => {
  const { value, symbol, reduceOnly = false, verifyMax = true, investSide } = order;
  const [minValue, maxValue] = limitOf(symbol, 'orderValue');
  if (!reduceOnly && minValue.greaterThan(value))
    return tooSmall(symbol, investSide, valueInTypedUnit(minValue, order));
  return verifyMax && maxValue.lessThan(value)
    ? tooLarge(symbol, investSide, valueInTypedUnit(maxValue, order))
    : undefined;
};

/** Checks the quantity of a market order. */
const getValidateMarketQty = (order: MarketOrderToCheck): BrokenLimit | undefined => {
  const { value: quantity, symbol, reduceOnly = false, verifyMax = true, investSide, tradePrice } = order;
  const [minQuantity, maxQuantity] = getMarketQtyRange(symbol, tradePrice, reduceOnly);
  if (minQuantity.greaterThan(quantity)) {
    // Converted into a value, the minimum is raised slightly, as the price can move before the order is filled.
    const buffer = investSide === 'base' ? 1 : new SafeDecimal(marketImpact).plus(1);
    return tooSmall(
      symbol,
      investSide,
      quantityInTypedUnit(minQuantity, order).times(buffer),
      'TRADE_QTY_LOW_THAN_MIN_BY_QUOTE',
    );
  }
  return verifyMax && maxQuantity.lessThan(quantity)
    ? tooLarge(symbol, investSide, quantityInTypedUnit(maxQuantity, order))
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

interface LimitOrderToCheck extends Omit<OrderToCheck, 'symbol'> {
  /** Value of the order. */
  spending: Numeric;
  symbolInfo: ExchangeSymbol;
  price: Numeric;
  investSide: 'quote' | 'cost';
}

/** Checks the quantity of a limit order whose value or margin the user has typed. */
const validateLimitSpending = ({
  spending,
  symbolInfo,
  price,
  reduceOnly = false,
  verifyMax = true,
  investSide,
  leverage,
}: LimitOrderToCheck): TradeError | undefined => {
  const quantity = new SafeDecimal(spending).div(price);
  const [exactMin, maxQuantity] = getLimitQtyRange(symbolInfo, price, reduceOnly);
  // Quantities are rounded down to the pair's decimals, so the smallest valid one can be above the minimum.
  const minQuantity = exactMin.toDecimalPlaces(symbolInfo.amount, SafeDecimal.ROUND_CEIL);
  const unit = { investSide, leverage, tradePrice: price };
  if (quantity.lessThan(minQuantity))
    return tooSmall(symbolInfo, investSide, quantityInTypedUnit(minQuantity, unit)).error;
  return verifyMax && quantity.greaterThan(maxQuantity)
    ? tooLarge(symbolInfo, investSide, quantityInTypedUnit(maxQuantity, unit)).error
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
  getMaxMarketSpending: (symbol: ExchangeSymbol) => limitOf(symbol, 'orderValue')[1],
  getMaxMarketQty: (symbol: ExchangeSymbol) => limitOf(symbol, 'marketOrderQuantity')[1],
  getMaxLimitQty: (symbol: ExchangeSymbol) => limitOf(symbol, 'limitOrderQuantity')[1],
  getMarketQtyRange,
  getLimitQtyRange,
  getValidateMarketSpending,
  getValidateMarketQty,
  validateLimitQty,
  validateLimitSpending,
  getMaxImpactMarket,
  getAvgMarketPrice,
};
