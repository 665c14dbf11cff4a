import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { marketImpact } from '@/order/submit/TradeValidator';
import { affectedPositions, closedQuantityOf, positionSizeOf } from './affectedPositions';
import { liquidationPriceAfter } from './liquidationAfterOrder';
import type { PricedOrder, TradeTerms } from './orderTerms';

/** Figures of a futures order, which the form shows before the user places it. */
export interface OrderFigures {
  /** Maximum order size in the base coin, for purchases and sales. */
  maxQuantity: SafeDecimal;
  /** Quantity that closes an existing position. */
  closing: SafeDecimal;
  /** Margin for the part that opens a position. In the quote coin, like `fee`. */
  margin: SafeDecimal;
  fee: SafeDecimal;
  /** Liquidation price of the resulting position, or of what is left of a reduced one. 0 if there is none, NaN while unknown. */
  liquidationPrice: SafeDecimal;
}

/** Whether an order only closes. Take-profit and stop-loss then have nothing to protect. */
export const isClosingOnly = ({ closing, margin }: Pick<OrderFigures, 'closing' | 'margin'>): boolean =>
  closing.greaterThan(0) && margin.isZero();

/** Calculates the cost of an order and the liquidation price of the resulting position. */
export const orderFigures = (order: PricedOrder, terms: TradeTerms): OrderFigures => {
  const { asset, settings, fee: rates } = terms;
  const { symbol, reduceOnly, tradePrice } = order;
  const zero = new SafeDecimal(0);
  const { closed } = affectedPositions(asset, order);
  if (tradePrice.isZero() || !settings.leverage)
    return {
      maxQuantity: reduceOnly ? positionSizeOf(closed) : zero,
      closing: zero,
      margin: zero,
      fee: zero,
      liquidationPrice: new SafeDecimal(Number.NaN),
    };
  const quantity = new SafeDecimal(order.quantity);
  const closing = closedQuantityOf(asset, order);
  const opening = reduceOnly ? zero : quantity.minus(closing);
  const margin = opening.times(tradePrice).div(settings.leverage);
  const fee = quantity.times(tradePrice).times(rates[order.feeType]);

  const available = new SafeDecimal(availableBalanceIn(asset, symbol.quote));
  // The exchange reserves the taker fee for all orders, and market orders can be filled at a slightly worse price.
  const marginPerUnit = new SafeDecimal(1)
    .div(settings.leverage)
    .plus(rates.taker)
    .plus(CalculateUtils.isFuturesLimit(order.orderType) ? 0 : marketImpact)
    .times(tradePrice);
  const maxQuantity = positionSizeOf(closed).plus(reduceOnly ? 0 : available.div(marginPerUnit));
  const liquidationPrice = liquidationPriceAfter(order, terms, { opening, closing, margin, fee });
  return { maxQuantity, closing, margin, fee, liquidationPrice };
};
