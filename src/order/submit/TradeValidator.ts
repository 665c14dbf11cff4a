import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { NumberFormatter } from '@/network/number/NumberFormatter';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import type { CustomOrderSide, InvestSymbolSide } from '@/order/terms';

/** The least and the most of an order: quantities in the base coin, values in the quote coin. */
export type Range = [min: SafeDecimal, max: SafeDecimal];

/** What market orders cost more, or bring less, than the latest price. */
export const marketImpact = '0.0005';

const unlimited = Number.MAX_SAFE_INTEGER;

export const limitOf = ({ limit }: ExchangeSymbol, name: 'amount' | 'dumping' | 'spending'): Range => {
  const { min, max } = limit?.[name] ?? {};
  return [new SafeDecimal(min ?? 0), new SafeDecimal(max ?? unlimited)];
};

/** Prices of coin-margined pairs are shown as 1 ÷ themselves: `precision` is about that, and says nothing about values. */
const valueDecimals = (symbol: ExchangeSymbol): number =>
  (SymbolUtils.isFuturesCMSymbol(symbol) ? symbol.precisionCost : symbol.precision) ?? 0;

/** Decimals of values as they are typed and sent. */
export const costDecimals = (symbol: ExchangeSymbol): number => symbol.precisionCost ?? valueDecimals(symbol);

/** An amount with its coin, as messages tell it: "0.5 BTC". */
export const withCoin = (value: Numeric, coin?: string): string =>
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
  return withCoin(rounded, isBase ? symbol.baseDisplay : symbol.quoteDisplay);
};

/** A quantity must also be worth the least value, unless the order only reduces what is held. */
const quantityRange = (
  symbol: ExchangeSymbol,
  name: 'amount' | 'dumping',
  price: Numeric,
  reduceOnly: boolean,
): Range => {
  const [min, max] = limitOf(symbol, name);
  if (reduceOnly || new SafeDecimal(price).isZero()) return [min, max];
  const [leastValue] = limitOf(symbol, 'spending');
  return [SafeDecimal.max(min, leastValue.div(price)), max];
};
const getLimitQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'amount', price, reduceOnly);
const getMarketQtyRange = (symbol: ExchangeSymbol, price: Numeric, reduceOnly = false) =>
  quantityRange(symbol, 'dumping', price, reduceOnly);

interface Checked {
  symbol: ExchangeSymbol;
  reduceOnly?: boolean;
  verifyMax?: boolean;
  /** How the user has typed the amount, and so how a limit is told. */
  investSide: InvestSymbolSide;
  leverage: Numeric;
}
interface CheckedMarketOrder extends Checked {
  value: Numeric;
  tradePrice: Numeric;
}

/** A broken limit, and the limit itself as the user types it. */
export interface BrokenLimit {
  errorType: 'tooSmall' | 'tooLarge';
  error: TradeError;
  val: SafeDecimal;
}

const tooLarge = (symbol: ExchangeSymbol, unit: InvestSymbolSide, val: SafeDecimal): BrokenLimit => {
  const id = unit === 'base' ? 'TRADE_QTY_HIGH_THAN_MAX_BY_BASE' : 'TRADE_QTY_HIGH_THAN_MAX_BY_QUOTE';
  return { errorType: 'tooLarge', val, error: tradeError(id, { max: formatValue(val, symbol, unit) }) };
};
const tooSmall = (
  symbol: ExchangeSymbol,
  unit: InvestSymbolSide,
  val: SafeDecimal,
  byValue: 'TRADE_QUOTE_LOW_THAN_MIN' | 'TRADE_QTY_LOW_THAN_MIN_BY_QUOTE',
): BrokenLimit => {
  const id = unit === 'base' ? 'TRADE_QTY_LOW_THAN_MIN' : byValue;
  return { errorType: 'tooSmall', val, error: tradeError(id, { min: formatValue(val, symbol, unit) }) };
};

/** Checks what a market order is worth. */
const getValidateMarketSpending = (order: CheckedMarketOrder): BrokenLimit | undefined => {
  const { value, symbol, reduceOnly = false, verifyMax = true, investSide, tradePrice, leverage } = order;
  const [least, most] = limitOf(symbol, 'spending');
  const asTyped = (limit: SafeDecimal) => {
    if (investSide === 'base') return limit.div(tradePrice);
    return investSide === 'cost' ? limit.div(leverage) : limit;
  };
  if (!reduceOnly && least.greaterThan(value))
    return tooSmall(symbol, investSide, asTyped(least), 'TRADE_QUOTE_LOW_THAN_MIN');
  return verifyMax && most.lessThan(value) ? tooLarge(symbol, investSide, asTyped(most)) : undefined;
};

/** Checks the quantity of a market order. */
const getValidateMarketQty = (order: CheckedMarketOrder): BrokenLimit | undefined => {
  const { value, symbol, reduceOnly = false, verifyMax = true, investSide, tradePrice, leverage } = order;
  const [least, most] = getMarketQtyRange(symbol, tradePrice, reduceOnly);
  const asTyped = (quantity: SafeDecimal) => {
    if (investSide === 'base') return quantity;
    const worth = quantity.times(tradePrice);
    return investSide === 'cost' ? worth.div(leverage) : worth;
  };
  if (least.greaterThan(value)) {
    // By value, a little more is asked for: the price moves before the order is there.
    const spare = investSide === 'base' ? 1 : new SafeDecimal(marketImpact).plus(1);
    return tooSmall(symbol, investSide, asTyped(least).times(spare), 'TRADE_QTY_LOW_THAN_MIN_BY_QUOTE');
  }
  return verifyMax && most.lessThan(value) ? tooLarge(symbol, investSide, asTyped(most)) : undefined;
};

const validateLimitQty = (
  quantity: Numeric,
  symbol: ExchangeSymbol,
  price: Numeric,
  reduceOnly = false,
  verifyMax = true,
): TradeError | undefined => {
  const [least, most] = getLimitQtyRange(symbol, price, reduceOnly);
  if (least.greaterThan(quantity)) return tooSmall(symbol, 'base', least, 'TRADE_QUOTE_LOW_THAN_MIN').error;
  return verifyMax && most.lessThan(quantity) ? tooLarge(symbol, 'base', most).error : undefined;
};

const validateLimitSpending = ({
  spending,
  symbolInfo,
  price,
  reduceOnly = false,
  verifyMax = true,
  investSide,
  leverage,
}: Omit<Checked, 'symbol'> & { spending: Numeric; symbolInfo: ExchangeSymbol; price: Numeric }):
  | TradeError
  | undefined => {
  const [min, most] = getLimitQtyRange(symbolInfo, price, reduceOnly);
  // Quantities are cut to the pair's decimals: the least that can be sent is a little more.
  const least = min.toDecimalPlaces(symbolInfo.amount, SafeDecimal.ROUND_CEIL);
  const quantity = new SafeDecimal(spending).div(price);
  const asTyped = (limit: SafeDecimal) => limit.times(price).div(investSide === 'cost' ? leverage : 1);
  if (quantity.lessThan(least))
    return tooSmall(symbolInfo, 'quote', asTyped(least), 'TRADE_QUOTE_LOW_THAN_MIN').error;
  return verifyMax && quantity.greaterThan(most)
    ? tooLarge(symbolInfo, 'quote', asTyped(most)).error
    : undefined;
};

const getMaxImpactMarket = ({ originData }: ExchangeSymbol) =>
  new SafeDecimal(originData.max_impact_market ?? 0);

/** How far from a price an order may trade that moves the market by `impact`. */
export const worstPrice = (price: Numeric, side: CustomOrderSide, impact: Numeric): SafeDecimal => {
  const left = new SafeDecimal(1).minus(impact);
  return side === 'BUY' ? new SafeDecimal(price).div(left) : new SafeDecimal(price).times(left);
};

/** The worst price on average that a market order may get. */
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

/** How large an order of a pair may be. An order as large as a limit passes. */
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
