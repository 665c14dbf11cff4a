import type { FuturesPosition } from '@/futures/account/customAsset';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type PositionToClose = Pick<FuturesPosition, 'position_id' | 'symbol' | 'positionQuantity'>;

/**
 * A market order that closes `positionQuantity`, the whole position or a part of it, in any position mode. The side follows from
 * the sign of the quantity.
 */
export const closeOrderRequest = ({
  symbol,
  positionQuantity,
}: PositionToClose): FutureOrderRequest & Required<Pick<FutureOrderRequest, 'qty'>> => {
  const quantity = new SafeDecimal(positionQuantity);
  const isLong = !quantity.isNegative();
  return {
    symbol,
    // By quantity. The type "MARKET" is for orders by value.
    type: 'MARKET_QTY',
    side: isLong ? 'SELL' : 'BUY',
    // A side opposite to the position marks the order as closing, also in one-way mode.
    position_side: isLong ? 'LONG' : 'SHORT',
    qty: quantity.abs().toFixed(),
  };
};
