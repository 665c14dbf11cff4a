import { map } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { count, defineRecord, id, list, toOptionalNumber } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { amountText } from '@/wallet/withdrawal/amount';

/** Depth of the order book that conversions may use, as fractions of the latest price. */
const depth = {
  askMaxPer: count('askMaxPer'),
  bidMaxPer: count('bidMaxPer'),
  askSpreadPer: count('askSpreadPer'),
  bidSpreadPer: count('bidSpreadPer'),
};
type Depth = { [Name in keyof typeof depth]?: number };

/** Rules of a pair. Limits for purchases (`ask`) are in the quote coin, those for sales (`bid`) in the base coin. */
const readPair = defineRecord({
  ...depth,
  /** "BTC_USDT" */
  symbol: id(),
  askMinAva: count('askMinAva'),
  askMaxAva: count('askMaxAva'),
  bidMinAva: count('bidMinAva'),
  bidMaxAva: count('bidMaxAva'),
});
type PairRules = Partial<ReturnType<typeof readPair>>;

/** The file contains fractions or percent. No fee is as high as 1%, so values from 0.01 on are percent. */
const feeOf = (value: unknown) => {
  const fee = toOptionalNumber(value);
  return fee !== undefined && fee >= 0.01 ? new SafeDecimal(fee).div(100).toNumber() : fee;
};

export const readConfig = defineRecord({
  ...depth,
  abLimits: list(readPair, 'abLimits'),
  /** Milliseconds between updates of the order book. */
  interval: count(),
  regularFee: { from: 'regularFee', read: feeOf },
});
type SwapConfig = Partial<Omit<ReturnType<typeof readConfig>, 'abLimits'>> & {
  abLimits?: readonly PairRules[];
};

/** Rules for conversions, loaded once. */
export const useSwapConfig = (): SwapConfig | undefined =>
  useQuery({
    key: ['wallet', 'swap', 'config'],
    queryFn: () =>
      Network.getCDN(`${getHostConfig().configHost}/statics/common/trade/swap_config_v3.json`).pipe(
        map(readConfig),
      ),
    staleTime: Infinity,
  }).data;

export const rulesOf = (config: SwapConfig, base: string, quote: string) => {
  const { abLimits = [], interval, regularFee, ...common } = config;
  const symbol = `${base}_${quote}`;
  const own = abLimits.find((rules) => rules.symbol === symbol);
  if (!own) return { symbol, ...common, interval, regularFee } satisfies PairRules & SwapConfig;
  return {
    ...own,
    askSpreadPer: own.askSpreadPer ?? common.askSpreadPer,
    bidSpreadPer: own.bidSpreadPer ?? common.bidSpreadPer,
    interval,
    regularFee,
  };
};

const defaultDepth = 0.005;

const sumWhile = (
  levels: readonly OrderBookLevel[],
  isNear: (price: number) => boolean,
  valueOf: (level: OrderBookLevel) => SafeDecimal,
) => {
  const end = levels.findIndex(({ price }) => !isNear(price));
  return levels
    .slice(0, end < 0 ? undefined : end)
    .reduce((sum, level) => sum.plus(valueOf(level)), new SafeDecimal(0))
    .toNumber();
};

/** Amounts that can be bought and sold near the latest price. */
export const depthNear = (book: OrderBook, price: number, { askMaxPer, bidMaxPer }: Depth) => {
  const highest = new SafeDecimal(1).plus(askMaxPer || defaultDepth).times(price);
  const lowest = new SafeDecimal(1).minus(bidMaxPer || defaultDepth).times(price);
  return {
    askMaxCalc: sumWhile(
      book.asks,
      (ask) => highest.greaterThanOrEqualTo(ask),
      (level) => new SafeDecimal(level.price).times(level.quantity),
    ),
    bidMaxCalc: sumWhile(
      book.bids,
      (bid) => lowest.lessThanOrEqualTo(bid),
      ({ quantity }) => new SafeDecimal(quantity),
    ),
  };
};

export type SwapLimits = Partial<ReturnType<typeof rulesOf>> & PairBounds & ReturnType<typeof depthNear>;
type PairBounds = Pick<PairRules, 'askMinAva' | 'askMaxAva' | 'bidMinAva' | 'bidMaxAva'>;

export interface SwapRange {
  min: number;
  max: number;
}

const decimalsIn = (text = '') => text.split('.')[1]?.length;
const positiveNumbers = (values: (number | string | undefined)[]) =>
  values.map(Number).filter((value) => value > 0);

/** Decimals of the paid and the received amount in an order of the pair. */
export const swapDecimals = (symbol: ExchangeSymbol, side: 'buy' | 'sell') => {
  const [quote, base] = [symbol.precisionCost ?? symbol.precision, symbol.amount];
  return side === 'buy' ? { given: quote, gotten: base } : { given: base, gotten: quote };
};

const smallest = (decimals: number) => new SafeDecimal(10).pow(-decimals);

/** Smallest amount for which both the paid and the received amount are at least one unit. */
const minCountableAmount = (
  symbol: ExchangeSymbol,
  side: 'buy' | 'sell',
  { price, regularFee = 0 }: Priced,
) => {
  const { given, gotten } = swapDecimals(symbol, side);
  const traded = smallest(gotten).div(new SafeDecimal(1).minus(regularFee));
  const worth = side === 'buy' ? traded.times(price) : traded.div(price);
  return SafeDecimal.max(smallest(given), worth.toDecimalPlaces(given, SafeDecimal.ROUND_UP)).toNumber();
};

/** Limits with the latest price. */
type Priced = SwapLimits & { price: number };

/** Smallest quantity that is worth the pair's minimum order value. */
const minSaleOf = (symbol: ExchangeSymbol, price: number) =>
  TradeValidator.getMarketQtyRange(symbol, price)[0]
    .toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_UP)
    .toNumber();

/** Range of the amount to convert: in the quote coin for purchases, in the base coin for sales. */
export const swapRangeOf = (
  symbol: ExchangeSymbol,
  side: 'buy' | 'sell',
  limits: Priced,
  format: (count: number, decimals: number) => string,
): SwapRange => {
  const isBuy = side === 'buy';
  const { min, max } = (isBuy ? symbol.limit?.spending : symbol.limit?.dumping) ?? {};
  const decimals = decimalsIn(min) ?? swapDecimals(symbol, side).given;
  const availableInBook = Number(format(isBuy ? limits.askMaxCalc : limits.bidMaxCalc, decimals));
  return {
    min: Math.max(
      minCountableAmount(symbol, side, limits),
      ...positiveNumbers(
        isBuy ? [min, limits.askMinAva] : [minSaleOf(symbol, limits.price), limits.bidMinAva],
      ),
    ),
    max: Math.min(availableInBook, ...positiveNumbers([max, isBuy ? limits.askMaxAva : limits.bidMaxAva])),
  };
};

/** Error text for an amount outside of the range. */
export const swapRangeProblem = (st: Translate, amount: string, { min, max }: SwapRange) => {
  if (max < min) return st('trade_swap_low_orderbook');
  if (Number(amount) < min) return st('trade_swap_error_low_cost', { cost: amountText(min) });
  if (Number(amount) > max) return st('trade_swap_error_high_cost', { cost: amountText(max) });
  return undefined;
};
