import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { AdjustCheckInfo } from '../requests/changes';

const dollar = 'USDT';
const { ROUND_CEIL, ROUND_DOWN, ROUND_FLOOR } = SafeDecimal;

type Limits = Pick<AdjustCheckInfo, 'min_investment' | 'max_investment'>;

const round = (value: Numeric | undefined, decimals: number, rounding: 1 | 2 | 3) =>
  new SafeDecimal(value).toDecimalPlaces(decimals, rounding);

export interface QuoteToUInfo {
  /** The user pays in dollars for a grid that is quoted in another coin. */
  needTransfer: boolean;
  quoToUSymbol?: ExchangeSymbol;
  quoToUPrice?: string;
}

interface Paid {
  symbol: Pick<ExchangeSymbol, 'quote'>;
  investCoin: string;
  mode?: GridFuturesMode;
}

/** What a grid's quote coin costs in dollars, where that is wanted. */
export const useQuoteToUInfo = (
  { symbol: { quote }, investCoin, mode = GridFuturesMode.normal }: Paid,
  isActive = true,
): QuoteToUInfo => {
  const needTransfer = quote !== dollar && investCoin === dollar && mode === GridFuturesMode.normal;
  const pair = useSymbol(quote, dollar, needTransfer);
  const ticker = useTicker({ base: quote, quote: dollar, isActive: needTransfer && isActive });
  if (!needTransfer) return { needTransfer };
  const price = ticker && round(ticker.latest, pair?.precision ?? 2, ROUND_DOWN).toFixed();
  return { needTransfer, quoToUSymbol: pair, quoToUPrice: price };
};

/** The price moves on until the money is converted. */
const PriceCoefficient = 1.02;

/** The least and the most that an input accepts, in the coin that is paid; nothing while that isn't known. */
export const processInputInvestRange = (
  { precisionCost = 2 }: Pick<ExchangeSymbol, 'precisionCost'>,
  limits: Limits | undefined,
  { needTransfer, quoToUSymbol, quoToUPrice }: QuoteToUInfo,
): [min: string, max: string] | undefined => {
  if (!limits || (needTransfer && !quoToUPrice)) return undefined;
  const min = round(limits.min_investment, precisionCost, ROUND_CEIL);
  const max = round(limits.max_investment, precisionCost, ROUND_DOWN);
  if (!needTransfer || !quoToUPrice) return [min.toFixed(), max.toFixed()];
  const decimals = quoToUSymbol?.precisionCost ?? 2;
  return [
    round(min.times(quoToUPrice).times(PriceCoefficient), decimals, ROUND_CEIL).toFixed(),
    round(max.times(quoToUPrice).div(PriceCoefficient), decimals, ROUND_FLOOR).toFixed(),
  ];
};

interface Estimate {
  estimateTradeInvest?: Numeric;
  estimateMarginInvest?: Numeric;
}

/** Shares an amount out between the grid and its extra margin, as the servers have estimated; nothing without that. */
export const getInvestAndExtraMarginBaseU = (
  { estimateTradeInvest, estimateMarginInvest }: Estimate,
  amount: Numeric,
  precision = 2,
): [invest: string, extraMargin: string] | undefined => {
  const traded = new SafeDecimal(estimateTradeInvest);
  const whole = traded.plus(new SafeDecimal(estimateMarginInvest));
  if (!whole.greaterThan(0)) return undefined;
  const exact = new SafeDecimal(amount);
  const invest = SafeDecimal.min(exact, round(exact.times(traded).div(whole), precision, ROUND_CEIL));
  return [invest.toFixed(), exact.minus(invest).toFixed()];
};

interface Prices {
  price?: Numeric;
  /** Of the quote coin in dollars; 1 where that is the dollar. */
  quotePrice?: Numeric;
}

/** Whether a position is worth more than one order may close of its coin. */
export const checkGridFuturesExceedingCloseOrderBV = (
  { orderType, base, exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
  thresholds: Partial<Record<string, number>> & { DEFAULT: number },
  { price, quotePrice }: Prices,
): boolean => {
  if (orderType !== ExchangeOrderType.gridV4Futures || !grid || !price || !quotePrice) return false;
  const threshold = thresholds[base.split('.')[0] ?? base] ?? thresholds.DEFAULT;
  return new SafeDecimal(grid.position).abs().times(price).times(quotePrice).greaterThan(threshold);
};
