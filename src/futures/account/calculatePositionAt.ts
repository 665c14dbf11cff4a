import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

export type PositionFigures = Required<
  Pick<FuturesPosition, 'positionValue' | 'unrealizedPnl' | 'unrealizedPnlRate'>
>;

/**
 * Calculates a position's value and profit at a mark price, for live updates between responses. The rate is a fraction of the
 * initial margin, as for take-profits and stop-losses. A price of 0 means unknown and results in NaN.
 */
export const calculatePositionAt = (
  {
    positionQuantity,
    avgPrice,
    leverage,
  }: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice' | 'leverage'>,
  price: Numeric,
): PositionFigures => {
  const markPrice = Number(price) > 0 ? price : Number.NaN;
  // Below 0 for a short position.
  const quantity = new SafeDecimal(positionQuantity);
  const value = quantity.times(markPrice).abs();
  const cost = quantity.times(avgPrice).abs();
  const profit = new SafeDecimal(markPrice).minus(avgPrice).times(quantity);
  return {
    positionValue: value.toFixed(),
    unrealizedPnl: profit.toFixed(),
    unrealizedPnlRate: cost.isZero() ? '0' : profit.times(orNaN(leverage)).div(cost).toFixed(),
  };
};
