import { isPositive } from '@/bot/isPositive';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TradeInfo } from './tradeInfo';

/** How the investment in a new futures grid is used. */
export interface EstimatedSplit {
  /** Margin of the initial position. */
  position: string;
  /** Margin of the open orders, and the first fees. */
  orders: string;
  /** Reserve: extra margin that the grid doesn't trade with. */
  margin: string;
}

const partOf = (value: string | undefined) => new SafeDecimal(orNaN(value));

/** Estimate of the server. Undefined if a part is missing, or if the grid would use no margin to trade. */
export const estimatedSplit = (info: TradeInfo): EstimatedSplit | undefined => {
  const position = partOf(info.estimate_position_occupy_margin);
  const orders = partOf(info.estimate_order_occupy_margin).plus(partOf(info.estimate_fee));
  const margin = partOf(info.estimate_extra_margin);
  if (margin.isNaN() || !isPositive(position.plus(orders))) return undefined;
  return { position: position.toFixed(), orders: orders.toFixed(), margin: margin.toFixed() };
};

/** The parts of a split as fractions, which add up to 1. */
export const sharesOf = ({ position, orders, margin }: EstimatedSplit) => {
  const total = new SafeDecimal(position).plus(orders).plus(margin);
  const part = (amount: string) => new SafeDecimal(amount).div(total).toDecimalPlaces(4);
  const positionShare = part(position);
  // Without a reserve, the orders get the rounding difference, so that `margin` is exactly 0.
  const ordersShare = isPositive(margin) ? part(orders) : new SafeDecimal(1).minus(positionShare);
  return {
    position: positionShare.toNumber(),
    orders: ordersShare.toNumber(),
    margin: new SafeDecimal(1).minus(positionShare).minus(ordersShare).toNumber(),
  };
};
