import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';

interface MarketTerms {
  /** Price of the traded pair. */
  currentPrice: Numeric;
  /** As a fraction: 0.001 is 0.1%. */
  feeRate: Numeric;
}

/** Proceeds of closing a grid now, in its quote coin. Also correct for coin-margined pairs. */
export const closingProceeds = (
  { margin_balance, position, position_open_price }: FuturesGridOrder,
  { currentPrice, feeRate }: MarketTerms,
): SafeDecimal => {
  // `position` is negative for short positions. `margin_balance` doesn't include the unrealized profit.
  const price = new SafeDecimal(currentPrice);
  return new SafeDecimal(margin_balance)
    .plus(valueAtPrice(position, price.minus(position_open_price)))
    .minus(price.times(position).abs().times(feeRate));
};
