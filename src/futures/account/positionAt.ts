import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

export type PositionFigures = Required<
  Pick<FuturesPosition, 'positionValue' | 'unrealizedPnl' | 'unrealizedPnlRate'>
>;

/**
 * What a position is worth at a mark price, between two answers of the server. The rate is a part of the margin with which it was
 * opened, as its take-profits and stop-losses count, too. Nobody knows any of that at a price of 0, which stands for none.
 */
export const positionAt = (
  {
    positionQuantity,
    avgPrice,
    leverage,
  }: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice' | 'leverage'>,
  toldPrice: Numeric,
): PositionFigures => {
  const markPrice = Number(toldPrice) > 0 ? toldPrice : Number.NaN;
  const quantity = new SafeDecimal(positionQuantity);
  const value = quantity.times(markPrice).abs();
  const cost = quantity.times(avgPrice).abs();
  const gain = new SafeDecimal(markPrice).minus(avgPrice).times(quantity);
  return {
    positionValue: value.toFixed(),
    unrealizedPnl: gain.toFixed(),
    unrealizedPnlRate: cost.isZero() ? '0' : gain.times(orNaN(leverage)).div(cost).toFixed(),
  };
};
