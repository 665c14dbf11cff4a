import type { FuturesPosition } from '@/futures/account/customAsset';
import type { FutureOrderRequest } from '@/futures/open/byHand/verifyFuturesOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type Held = Pick<FuturesPosition, 'position_id' | 'symbol' | 'positionQuantity'>;

/** Closes all of a position, whichever the position mode. Its signed quantity alone says which way that is. */
export const closeRequest = ({
  symbol,
  positionQuantity,
}: Held): FutureOrderRequest & Required<Pick<FutureOrderRequest, 'qty'>> => {
  const quantity = new SafeDecimal(positionQuantity);
  const isLong = !quantity.isNegative();
  return {
    symbol,
    type: 'MARKET_QTY',
    side: isLong ? 'SELL' : 'BUY',
    position_side: isLong ? 'LONG' : 'SHORT',
    qty: quantity.abs().toFixed(),
  };
};
