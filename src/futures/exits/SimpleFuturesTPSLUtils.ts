import {
  getEstimateCloseProfit,
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  isHistoryOrder,
  isWaitingOpenOrder,
  openQuantityOf,
  totalInvestedIn,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { type PositionEntry, priceAtReturn, returnAtPrice } from './returnAtPrice';

// Take-profit and stop-loss of one-click positions can be entered as a price, a profit or a return on the investment. These
// functions convert between them. The names ending in "2" are for positions that aren't opened yet.

interface ProfitContext {
  order: OneClickOrder;
  takerFee: Numeric;
}

/** Total profit of an order if it is closed at a traded price, which is 1 ÷ the displayed one for coin-margined pairs. */
const tpslPriceToProfit = (price: Numeric, { order, takerFee }: ProfitContext): SafeDecimal =>
  getEstimateCloseProfit(order, { latestPrice: price, takerFeeRate: takerFee });

/** Quantity (negative for shorts) and average traded price of the position, and the profit already realized. */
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
  return {
    price: new SafeDecimal(orNaN(order.active_position_avg_price)),
    quantity: openQuantityOf(order),
    realized: new SafeDecimal(orNaN(order.quote_amount)).minus(totalInvestedIn(order)),
  };
};

interface TargetProfit {
  order: OneClickOrder;
  tpslProfit: Numeric;
  feeRate: { taker: Numeric };
}

/** Displayed price at which closing results in this profit. 0 without a position. */
const tpslProfitToPrice = ({ order, tpslProfit, feeRate }: TargetProfit): SafeDecimal => {
  const { price, quantity, realized } = basisOf(order);
  if (quantity.isZero()) return new SafeDecimal(0);
  // Solves "profit = realized + quantity × (closing price − price) − closing fee" for the closing price.
  const tradedPrice = new SafeDecimal(tpslProfit)
    .minus(realized)
    .plus(quantity.times(price))
    .div(quantity.minus(quantity.abs().times(feeRate.taker)));
  return new SafeDecimal(parsePriceForMode(tradedPrice.toFixed(), order.symbolForUI, order.symbolMode));
};

/**
 * Return of an existing order on its investment, as a fraction, if it is closed at a traded price. For planned positions, see
 * `tpslPriceToProfitRate2`.
 */
const tpslPriceToProfitRate = (price: Numeric, context: ProfitContext): SafeDecimal => {
  const invest = new SafeDecimal(orNaN(context.order.quote_invest));
  return invest.isZero() ? invest : tpslPriceToProfit(price, context).div(invest);
};

/** Displayed closing price for a return of an existing order. For planned positions, see `tpslProfitRateToPrice2`. */
const tpslProfitRateToPrice = ({
  tpslProfitRate,
  ...context
}: Omit<TargetProfit, 'tpslProfit'> & { tpslProfitRate: Numeric }): SafeDecimal =>
  tpslProfitToPrice({
    ...context,
    tpslProfit: new SafeDecimal(orNaN(context.order.quote_invest)).times(tpslProfitRate),
  });

/** A planned position, with the side and price of the displayed pair. */
interface Opening {
  side: CustomOrderSide;
  /** Opening price. */
  triggerPrice: Numeric;
  leverage: Numeric;
  /** Fee rate of closing, and of opening unless `openingFee` is set. */
  feeRate: Numeric;
  openingFee?: Numeric;
  mode?: GridFuturesMode;
}

const isCoinMargined = ({ mode }: Opening) => mode === GridFuturesMode.coin_m;
const invert = (price: Numeric) => new SafeDecimal(1).div(price);
/** Coin-margined positions are traded on the inverted pair, where a displayed long is a short, at 1 ÷ the displayed price. */
const entryOf = (opening: Opening, price: Numeric): PositionEntry => ({
  isLong: (opening.side === 'BUY') !== isCoinMargined(opening),
  price,
  leverage: opening.leverage,
  fee: opening.feeRate,
  openingFee: opening.openingFee,
});

/** Return of a planned position after all fees, as a fraction. `price`: displayed closing price. */
const tpslPriceToProfitRate2 = ({ price, ...opening }: Opening & { price: Numeric }): SafeDecimal =>
  // The return depends on closing price ÷ entry price. With both prices inverted, that is displayed entry ÷ displayed closing
  // price, so the two change places.
  isCoinMargined(opening)
    ? returnAtPrice(entryOf(opening, price), opening.triggerPrice)
    : returnAtPrice(entryOf(opening, opening.triggerPrice), price);

/** Displayed closing price for a return of a planned position. */
const tpslProfitRateToPrice2 = ({ rate, ...opening }: Opening & { rate: Numeric }): SafeDecimal =>
  isCoinMargined(opening)
    ? invert(priceAtReturn(entryOf(opening, invert(opening.triggerPrice)), rate))
    : priceAtReturn(entryOf(opening, opening.triggerPrice), rate);

export interface InvestInfo {
  /** Margin of the position, in the quote coin. */
  invest: string;
  /** Additional margin that only moves the liquidation price away. */
  reverseMargin?: string;
}

/** Converts between prices, returns and profits of one-click positions. */
export const SimpleFuturesTPSLUtils = {
  tpslPriceToProfit,
  tpslProfitToPrice,
  tpslPriceToProfitRate,
  tpslProfitRateToPrice,
  tpslPriceToProfitRate2,
  tpslProfitRateToPrice2,
};
