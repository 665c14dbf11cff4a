import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { positionAt } from '@/futures/account/positionAt';
import { getTotalProfit, heldBy, keptOf } from '@/futures/oneClick/figures';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';

/** How much is closed, in the units of the traded pair and without a sign, and at which price. */
export interface Closing {
  quantity: Numeric;
  price: Numeric;
  /** A part of the value. */
  feeRate: Numeric;
}

const feeOf = ({ quantity, price, feeRate }: Closing) =>
  new SafeDecimal(quantity).times(price).times(feeRate);

/** What closing brings or costs: fees and funding that were paid so far have left the account already. */
export const resultByHand = (
  position: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice'>,
  closing: Closing,
): SafeDecimal => {
  const isShort = new SafeDecimal(position.positionQuantity).isNegative();
  const positionQuantity = new SafeDecimal(closing.quantity).times(isShort ? -1 : 1).toFixed();
  const { unrealizedPnl } = positionAt({ ...position, positionQuantity }, closing.price);
  return new SafeDecimal(unrealizedPnl).minus(feeOf(closing));
};

/** What its user keeps of all that a one-click position has brought and cost; of a part that is closed, its share. */
export const resultOfOneClick = (order: OneClickPosition, { quantity, ...closing }: Closing): SafeDecimal => {
  const held = heldBy(order).abs();
  const gain = getTotalProfit(order, closing.price).minus(feeOf({ ...closing, quantity: held }));
  return keptOf(order, gain).times(quantity).div(held);
};
