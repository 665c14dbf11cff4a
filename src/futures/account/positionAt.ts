import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from './customAsset';

export type PositionFigures = Required<
  Pick<FuturesPosition, 'positionValue' | 'unrealizedPnl' | 'unrealizedPnlRate'>
>;

/**
 * What a position is worth at a mark price, between two answers of the server. The rate is one of its margin. Nobody knows any of
 * that at a price of 0, which stands for none.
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
  const gain = new SafeDecimal(markPrice).minus(new SafeDecimal(avgPrice).abs()).times(quantity);
  return {
    positionValue: value.toFixed(),
    unrealizedPnl: gain.toFixed(),
    unrealizedPnlRate: value.isZero()
      ? '0'
      : gain
          .times(leverage ?? 1)
          .div(value)
          .toFixed(),
  };
};
