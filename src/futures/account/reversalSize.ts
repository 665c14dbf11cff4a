import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { marketImpact } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import type { FuturesBalance, FuturesPosition } from './customAsset';

// Users can reverse a position: the app closes it and opens one in the opposite direction. These functions calculate how large the
// new one can be with the available margin.

/** Share of an isolated position's margin that counts as released. The rest covers fees and price changes. */
const releasedShare = '0.99';

/** Margin released by closing an isolated position. `balances` are those of the position, `currency` is its margin coin. */
export const getPositionReleaseAvailable = ({
  balances,
  currency,
}: {
  balances?: readonly Pick<FuturesBalance, 'coin' | 'free' | 'unrealized_pnl'>[];
  currency?: string;
}): SafeDecimal => {
  const row = balances?.find(({ coin }) => coin === currency);
  if (!row) return new SafeDecimal(0);
  return SafeDecimal.max(0, new SafeDecimal(row.free).plus(row.unrealized_pnl).times(releasedShare));
};

/** How much worse than the mark price a market order may be filled. The order needs margin for the difference. */
export const getPriceDiff = ({
  latestPrice,
  orderSide,
  markPrice,
}: {
  latestPrice: Numeric;
  orderSide: CustomOrderSide;
  markPrice: Numeric;
}): SafeDecimal => {
  const latest = new SafeDecimal(latestPrice);
  if (!latest.greaterThan(0)) return new SafeDecimal(0);
  const sign = orderSide === 'BUY' ? 1 : -1;
  const fillPrice = latest.times(new SafeDecimal(marketImpact).times(sign).plus(1));
  return SafeDecimal.max(0, fillPrice.minus(markPrice).times(sign));
};

interface Reversal {
  position: Pick<FuturesPosition, 'leverage' | 'isolated_mode'> &
    Parameters<typeof getPositionReleaseAvailable>[0];
  markPrice: Numeric;
  tradePrice: Numeric;
  availableMargin: Numeric;
  /** Size of the position that is reversed. */
  reverseQtyAbs: Numeric;
  /** Sums over all cross positions with this margin coin. */
  totalUPNL: Numeric;
  totalInitMargin: Numeric;
  /** Result of `getPriceDiff`. */
  priceDiff: Numeric;
  /** Fraction of the order value. Charged for closing and again for opening. */
  feeRate: Numeric;
}

/** Margin for one coin of the pair. */
const unitMarginOf = ({ position, tradePrice }: Reversal): SafeDecimal =>
  new SafeDecimal(tradePrice).div(position.leverage ?? 1);

/**
 * Funds after closing a cross position while no margin is available. Usually, the available margin already includes all unrealized
 * losses. But it never falls below 0, however high they are, so the position's share of the total unrealized P&L is added here.
 */
const fundsWithoutAvailableMargin = (reversal: Reversal): SafeDecimal => {
  const { position, markPrice, availableMargin, totalUPNL, totalInitMargin } = reversal;
  // Valued at the mark price, like `totalInitMargin`.
  const releasedMargin = new SafeDecimal(reversal.reverseQtyAbs).times(markPrice).div(position.leverage ?? 1);
  const shareOfMargin = releasedMargin.div(totalInitMargin);
  const settledProfit = new SafeDecimal(totalUPNL).times(shareOfMargin);
  return settledProfit.plus(releasedMargin).plus(availableMargin);
};

/** What the account can spend once the position is closed, which releases its margin. */
const fundsAfterClosing = (reversal: Reversal): SafeDecimal => {
  const { position, reverseQtyAbs } = reversal;
  const available = new SafeDecimal(reversal.availableMargin);
  if (position.isolated_mode !== 'CROSS') return available.plus(getPositionReleaseAvailable(position));
  if (!available.greaterThan(0)) return fundsWithoutAvailableMargin(reversal);
  // The released margin pays for a new position of the same size, so both are valued at the same price.
  return available.plus(new SafeDecimal(reverseQtyAbs).times(unitMarginOf(reversal)));
};

/** Largest quantity of an order that reverses a position: it closes the position and opens the opposite one. */
export const calcReverseMaxCanBuy = (reversal: Reversal): SafeDecimal => {
  const { tradePrice, priceDiff, feeRate } = reversal;
  const quantity = new SafeDecimal(reversal.reverseQtyAbs);
  const unitMargin = unitMarginOf(reversal);
  const unitFee = new SafeDecimal(tradePrice).times(feeRate);
  const remainingFunds = SafeDecimal.max(0, fundsAfterClosing(reversal).minus(quantity.times(unitFee)));
  // The quantity that these funds can open, and the one that closes the position.
  return remainingFunds.div(unitMargin.plus(unitFee).plus(priceDiff)).plus(quantity);
};
