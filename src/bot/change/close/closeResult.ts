import { worthOf } from '@/bot/profit/figures';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Closing {
  /** The traded pair's. */
  currentPrice: Numeric;
  feeRate: Numeric;
}

/** What a grid brings when it is closed now, in its quote coin; both kinds of margin reckon alike. */
export const closeResult = (
  { margin_balance, position, position_open_price }: FuturesGridOrder,
  { currentPrice, feeRate }: Closing,
): SafeDecimal => {
  const price = new SafeDecimal(currentPrice);
  return new SafeDecimal(margin_balance)
    .plus(worthOf(position, price.minus(position_open_price)))
    .minus(price.times(position).abs().times(feeRate));
};
