import {
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  isHistoryOrder,
  isWaitingOpenOrder,
  openQuantityOf,
  totalInvestedIn,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { getEstimateCloseProfit } from '@/futures/oneClick/profits';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { plannedReturnAt, priceAtPlannedReturn } from './plannedReturn';

// The take-profit and stop-loss of a one-click position can be entered as a price, a profit or a return on the investment. These
// functions convert between them for an existing order. `plannedReturn` does the same for positions that aren't opened yet.
//
// Coin-margined pairs are displayed at 1 ÷ the traded price. The names of the functions say which of the two they use.

interface ProfitContext {
  order: OneClickOrder;
  takerFee: Numeric;
}

/** Total profit of an order if it is closed at this price. */
const profitAtTradedPrice = (tradedPrice: Numeric, { order, takerFee }: ProfitContext): SafeDecimal =>
  getEstimateCloseProfit(order, { latestPrice: tradedPrice, takerFeeRate: takerFee });

/** Quantity (negative for shorts) and average traded price of the position, and the profit that closed parts have realized. */
const basisOf = (order: OneClickOrder) => {
  const signed = (quantity: SafeDecimal) => (order.side === 'BUY' ? quantity : quantity.negated());
  // Pending orders have no position yet, so the planned one counts. For ended orders, the whole closed position counts.
  if (isWaitingOpenOrder(order)) {
    const price = new SafeDecimal(orNaN(order.price));
    const value = new SafeDecimal(orNaN(order.quote_invest)).times(orNaN(order.leverage));
    return { price, quantity: price.isZero() ? price : signed(value.div(price)), realized: 0 };
  }
  if (isHistoryOrder(order)) {
    const price = order.history_position_avg_price ?? averageEntryPriceOf(order);
    const quantity = signed(new SafeDecimal(orNaN(order.close_position?.total_qty)).abs());
    return { price: new SafeDecimal(orNaN(price)), quantity, realized: 0 };
  }
  // `quote_amount` is the investment plus the realized profit, after fees and funding.
  const realized = new SafeDecimal(orNaN(order.quote_amount)).minus(totalInvestedIn(order));
  const price = new SafeDecimal(orNaN(order.active_position_avg_price));
  return { price, quantity: openQuantityOf(order), realized };
};

interface TargetProfit {
  order: OneClickOrder;
  tpslProfit: Numeric;
  feeRate: { taker: Numeric };
}

/** Displayed price at which closing results in this profit. 0 without a position. */
const displayedPriceAtProfit = ({ order, tpslProfit, feeRate }: TargetProfit): SafeDecimal => {
  const { price, quantity, realized } = basisOf(order);
  if (quantity.isZero()) return new SafeDecimal(0);
  // Solves "profit = realized + quantity × (closing price − price) − closing fee" for the closing price.
  const tradedPrice = new SafeDecimal(tpslProfit)
    .minus(realized)
    .plus(quantity.times(price))
    .div(quantity.minus(quantity.abs().times(feeRate.taker)));
  return new SafeDecimal(parsePriceForMode(tradedPrice.toFixed(), order.symbolForUI, order.symbolMode));
};

/** Return of an order on its investment, as a fraction, if it is closed at this price. */
const returnAtTradedPrice = (tradedPrice: Numeric, context: ProfitContext): SafeDecimal => {
  const invest = new SafeDecimal(orNaN(context.order.quote_invest));
  return invest.isZero() ? invest : profitAtTradedPrice(tradedPrice, context).div(invest);
};

/** Displayed price at which closing results in this return on the investment. */
const displayedPriceAtReturn = ({
  tpslProfitRate,
  ...context
}: Omit<TargetProfit, 'tpslProfit'> & { tpslProfitRate: Numeric }): SafeDecimal =>
  displayedPriceAtProfit({
    ...context,
    tpslProfit: new SafeDecimal(orNaN(context.order.quote_invest)).times(tpslProfitRate),
  });

export interface InvestInfo {
  /** Margin of the position, in the quote coin. */
  invest: string;
  /** Additional margin that only moves the liquidation price away. */
  reverseMargin?: string;
}

/** Converts between prices, returns and profits of one-click positions. */
export const SimpleFuturesTPSLUtils = {
  tpslPriceToProfit: profitAtTradedPrice,
  tpslProfitToPrice: displayedPriceAtProfit,
  tpslPriceToProfitRate: returnAtTradedPrice,
  tpslProfitRateToPrice: displayedPriceAtReturn,
  // For positions that aren't opened yet. Both use displayed prices.
  tpslPriceToProfitRate2: plannedReturnAt,
  tpslProfitRateToPrice2: priceAtPlannedReturn,
};
