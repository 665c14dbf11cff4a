import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { amountText } from '@/wallet/withdrawal/amount';
import type { Depth, PairRules, rulesOf } from './conversionRules';

// Users convert one coin into another at the market price. This file calculates how much they can convert at once: at most what the
// order book offers near the latest price, within the limits of the exchange. As in an order book, `ask` in names stands for
// purchases, which use the asks, and `bid` for sales.

/** Without another limit for the pair, a conversion uses orders up to 0.5% from the latest price. */
const defaultDepth = 0.005;

/** Sum of the levels from the best price on, up to the first one that isn't near the latest price. */
const sumWhile = (
  levels: readonly OrderBookLevel[],
  isPriceNear: (price: number) => boolean,
  valueOf: (level: OrderBookLevel) => SafeDecimal,
) => {
  const end = levels.findIndex(({ price }) => !isPriceNear(price));
  return levels
    .slice(0, end < 0 ? undefined : end)
    .reduce((sum, level) => sum.plus(valueOf(level)), new SafeDecimal(0))
    .toNumber();
};

/** Amounts available near the latest price: for purchases in the quote coin, for sales in the base coin. */
export const depthNear = (book: OrderBook, price: number, { askMaxPer, bidMaxPer }: Depth) => {
  const maxPrice = new SafeDecimal(1).plus(askMaxPer || defaultDepth).times(price);
  const minPrice = new SafeDecimal(1).minus(bidMaxPer || defaultDepth).times(price);
  return {
    askMaxCalc: sumWhile(
      book.asks,
      (askPrice) => maxPrice.greaterThanOrEqualTo(askPrice),
      (level) => new SafeDecimal(level.price).times(level.quantity),
    ),
    bidMaxCalc: sumWhile(
      book.bids,
      (bidPrice) => minPrice.lessThanOrEqualTo(bidPrice),
      ({ quantity }) => new SafeDecimal(quantity),
    ),
  };
};

/**
 * Limits for purchases (`ask…`, in the quote coin) and sales (`bid…`, in the base coin). The exchange has configured `…MinAva` and
 * `…MaxAva`. `…MaxCalc` is the amount in the order book near the latest price.
 */
export type ConversionLimits = Partial<ReturnType<typeof rulesOf>> &
  PairBounds &
  ReturnType<typeof depthNear>;
type PairBounds = Pick<PairRules, 'askMinAva' | 'askMaxAva' | 'bidMinAva' | 'bidMaxAva'>;

export interface ConversionRange {
  min: number;
  max: number;
}

const decimalsIn = (text = '') => text.split('.')[1]?.length;
/** Missing limits and limits of 0 don't apply. */
const positiveNumbers = (values: (number | string | undefined)[]) =>
  values.map(Number).filter((value) => value > 0);

/** Decimals of the paid and the received amount in an order of the pair. */
export const conversionDecimals = (symbol: ExchangeSymbol, side: 'buy' | 'sell') => {
  const [quote, base] = [symbol.precisionCost ?? symbol.precision, symbol.amount];
  return side === 'buy' ? { payment: quote, payout: base } : { payment: base, payout: quote };
};

const smallestUnit = (decimals: number) => new SafeDecimal(10).pow(-decimals);

/**
 * Smallest amount to convert that isn't rounded to nothing. With two decimals, the user must pay at least 0.01, and receive at least
 * 0.01 after the fee.
 */
const minRoundedAmount = (
  symbol: ExchangeSymbol,
  side: 'buy' | 'sell',
  { price, regularFee = 0 }: LimitsWithPrice,
) => {
  const { payment, payout } = conversionDecimals(symbol, side);
  const tradedAmount = smallestUnit(payout).div(new SafeDecimal(1).minus(regularFee));
  const paidAmount = side === 'buy' ? tradedAmount.times(price) : tradedAmount.div(price);
  return SafeDecimal.max(
    smallestUnit(payment),
    paidAmount.toDecimalPlaces(payment, SafeDecimal.ROUND_UP),
  ).toNumber();
};

/** Limits with the latest price. */
type LimitsWithPrice = ConversionLimits & { price: number };

/** Minimum quantity of a sale, which must also reach the pair's minimum order value. */
const minSaleOf = (symbol: ExchangeSymbol, price: number) =>
  TradeValidator.getMarketQtyRange(symbol, price)[0]
    .toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_UP)
    .toNumber();

/**
 * Minimum and maximum amount to convert: in the quote coin for purchases, in the base coin for sales. `format` must round down, so
 * that the displayed maximum doesn't exceed the order book.
 */
export const conversionRangeOf = (
  symbol: ExchangeSymbol,
  side: 'buy' | 'sell',
  limits: LimitsWithPrice,
  format: (count: number, decimals: number) => string,
): ConversionRange => {
  const isBuy = side === 'buy';
  // The pair's limits for orders. `spending`: value of a purchase in the quote coin. `dumping`: quantity of a sale in
  // the base coin.
  const orderLimit = (isBuy ? symbol.limit?.spending : symbol.limit?.dumping) ?? {};
  const minOrder = isBuy ? orderLimit.min : minSaleOf(symbol, limits.price);
  const [minConversion, maxConversion, inBook] = isBuy
    ? [limits.askMinAva, limits.askMaxAva, limits.askMaxCalc]
    : [limits.bidMinAva, limits.bidMaxAva, limits.bidMaxCalc];
  // Users see the maximum with as many decimals as the pair's minimum, such as two for "0.01", so that both limits look alike. A
  // minimum like "10" has none: then the maximum has those of the payment.
  const decimals = decimalsIn(orderLimit.min) ?? conversionDecimals(symbol, side).payment;
  const maxInBook = Number(format(inBook, decimals));
  return {
    min: Math.max(minRoundedAmount(symbol, side, limits), ...positiveNumbers([minOrder, minConversion])),
    max: Math.min(maxInBook, ...positiveNumbers([orderLimit.max, maxConversion])),
  };
};

/** Error text for an amount outside of the range. */
export const conversionRangeProblem = (st: Translate, amount: string, { min, max }: ConversionRange) => {
  if (max < min) return st('trade_swap_low_orderbook');
  if (Number(amount) < min) return st('trade_swap_error_low_cost', { cost: amountText(min) });
  if (Number(amount) > max) return st('trade_swap_error_high_cost', { cost: amountText(max) });
  return undefined;
};
