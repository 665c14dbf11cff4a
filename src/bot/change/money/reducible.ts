import { CM_FSAMinReduce, CM_FSASupportCoins } from '@/bot/arbitrage/coinMargined';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Maximum reduction of a running arbitrage's position, in percent.

const maxPercent = 90;
const limitPercent = (percent: SafeDecimal) =>
  SafeDecimal.max(0, SafeDecimal.min(maxPercent, percent)).toNumber();

interface Position {
  /** Size in coins. */
  position: Numeric;
  leverage: Numeric;
  /** Minimum investment for this coin. */
  minInvestment: Numeric;
  /** Price of the perpetual. */
  price: Numeric;
}

/** For arbitrages whose perpetual isn't coin-margined: the minimum investment remains. */
export const maxReduciblePercent = ({ position, leverage, minInvestment, price }: Position): number => {
  if (new SafeDecimal(position).isZero()) return 0;
  // Part of the investment that buys coins. The rest is the margin of the perpetual.
  const coinShare = new SafeDecimal(1).minus(new SafeDecimal(1).div(new SafeDecimal(leverage).plus(1)));
  const remaining = coinShare.times(minInvestment).div(price);
  const reducible = new SafeDecimal(position).minus(remaining).div(position);
  return limitPercent(reducible.toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).times(100));
};

/** For arbitrages with a coin-margined perpetual, whose size in coins is `position`: at least two contracts remain. */
export const maxReduciblePercentInCoin = (coin: string, position: Numeric, price: Numeric): number => {
  const coinTerms = CM_FSASupportCoins.find(({ spotCoin }) => spotCoin === coin);
  // Other coins have no coin-margined arbitrage, and so no limits.
  if (!coinTerms) return 100;
  const value = new SafeDecimal(position).times(price).abs();
  if (value.isZero()) return 0;
  const remaining = new SafeDecimal(CM_FSAMinReduce(coinTerms)).times(2).div(value);
  return limitPercent(new SafeDecimal(1).minus(remaining).times(100));
};
