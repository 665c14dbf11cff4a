import {
  getEstimateCloseProfit,
  heldBy,
  investedIn,
  isWaitingOpenOrder,
  isHistoryOrder,
  getHistoryPositionAVGPrice,
} from '@/futures/oneClick/figures';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { type Entry, priceAtReturn, returnAtPrice } from './returnAtPrice';

interface Fee {
  order: OneClickPosition;
  takerFee: Numeric;
}

/** What an order brings in all, closed at a price. */
const tpslPriceToProfit = (price: Numeric, { order, takerFee }: Fee): SafeDecimal =>
  getEstimateCloseProfit(order, { latestPrice: price, takerFeeRate: takerFee });

/** The position that counts, its average price, and what the order has gained beside it. */
const basisOf = (order: OneClickPosition) => {
  const signed = (quantity: SafeDecimal) => (order.side === 'BUY' ? quantity : quantity.negated());
  // An order that waits has no position yet, and one that has ended holds its result already: only the position counts.
  if (isWaitingOpenOrder(order)) {
    const price = new SafeDecimal(orNaN(order.price));
    const value = new SafeDecimal(orNaN(order.quote_invest)).times(orNaN(order.leverage));
    return { price, quantity: price.isZero() ? price : signed(value.div(price)), gained: 0 };
  }
  if (isHistoryOrder(order)) {
    const price = order.history_position_avg_price ?? getHistoryPositionAVGPrice(order);
    const quantity = signed(new SafeDecimal(orNaN(order.close_position?.total_qty)).abs());
    return { price: new SafeDecimal(orNaN(price)), quantity, gained: 0 };
  }
  return {
    price: new SafeDecimal(orNaN(order.active_position_avg_price)),
    quantity: heldBy(order),
    gained: new SafeDecimal(orNaN(order.quote_amount)).minus(investedIn(order)),
  };
};

interface Profit {
  order: OneClickPosition;
  tpslProfit: Numeric;
  feeRate: { taker: Numeric };
}

/** The way back, as the user sees prices; 0 where nothing is held. */
const tpslProfitToPrice = ({ order, tpslProfit, feeRate }: Profit): SafeDecimal => {
  const { price, quantity, gained } = basisOf(order);
  if (quantity.isZero()) return new SafeDecimal(0);
  const real = new SafeDecimal(tpslProfit)
    .minus(gained)
    .plus(quantity.times(price))
    .div(quantity.minus(quantity.abs().times(feeRate.taker)));
  return new SafeDecimal(parsePriceForMode(real.toFixed(), order.symbolForUI, order.symbolMode));
};

const tpslPriceToProfitRate = (price: Numeric, about: Fee): SafeDecimal => {
  const invest = new SafeDecimal(orNaN(about.order.quote_invest));
  return invest.isZero() ? invest : tpslPriceToProfit(price, about).div(invest);
};

const tpslProfitRateToPrice = ({
  tpslProfitRate,
  ...about
}: Omit<Profit, 'tpslProfit'> & { tpslProfitRate: Numeric }): SafeDecimal =>
  tpslProfitToPrice({
    ...about,
    tpslProfit: new SafeDecimal(orNaN(about.order.quote_invest)).times(tpslProfitRate),
  });

interface Opening {
  side: CustomOrderSide;
  /** At which the position will be opened. */
  triggerPrice: Numeric;
  leverage: Numeric;
  feeRate: Numeric;
  mode?: GridFuturesMode;
}

const isTurned = ({ mode }: Opening) => mode === GridFuturesMode.coin_m;
const invert = (price: Numeric) => new SafeDecimal(1).div(price);
/** A coin-margined position is one in dollars, the other way round, at 1 ÷ the price. */
const entryOf = (opening: Opening, price: Numeric): Entry => ({
  isLong: (opening.side === 'BUY') !== isTurned(opening),
  price,
  leverage: opening.leverage,
  fee: opening.feeRate,
});

/** The return of a position to be opened, all fees paid. */
const tpslPriceToProfitRate2 = ({ price, ...opening }: Opening & { price: Numeric }): SafeDecimal =>
  isTurned(opening)
    ? returnAtPrice(entryOf(opening, price), opening.triggerPrice)
    : returnAtPrice(entryOf(opening, opening.triggerPrice), price);

/** The way back. */
const tpslProfitRateToPrice2 = ({ rate, ...opening }: Opening & { rate: Numeric }): SafeDecimal =>
  isTurned(opening)
    ? invert(priceAtReturn(entryOf(opening, invert(opening.triggerPrice)), rate))
    : priceAtReturn(entryOf(opening, opening.triggerPrice), rate);

export interface InvestInfo {
  /** The margin under the position, in the quote coin. */
  invest: string;
  /** Money beside it that only keeps the position alive longer. */
  reverseMargin?: string;
}

/** Prices, returns and profits of one-click positions: each from each. */
export const SimpleFuturesTPSLUtils = {
  tpslPriceToProfit,
  tpslProfitToPrice,
  tpslPriceToProfitRate,
  tpslProfitRateToPrice,
  tpslPriceToProfitRate2,
  tpslProfitRateToPrice2,
};
