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

// Both count all that a position has brought and cost since it was opened, as its record does once it has ended. Of a part that
// is closed, it is the share.

/** `brought`: what a position opened by hand has brought up to now, after fees and funding; nothing while that isn't known. */
export const resultByHand = (
  position: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice'>,
  { quantity, ...closing }: Closing,
  brought: Numeric = Number.NaN,
): SafeDecimal => {
  const held = new SafeDecimal(position.positionQuantity).abs();
  const { unrealizedPnl } = positionAt(position, closing.price);
  const gain = new SafeDecimal(unrealizedPnl).plus(brought).minus(feeOf({ ...closing, quantity: held }));
  return gain.times(quantity).div(held);
};

/** What its user keeps of a one-click position. */
export const resultOfOneClick = (order: OneClickPosition, { quantity, ...closing }: Closing): SafeDecimal => {
  const held = heldBy(order).abs();
  const gain = getTotalProfit(order, closing.price).minus(feeOf({ ...closing, quantity: held }));
  return keptOf(order, gain).times(quantity).div(held);
};
