import { CM_FSAMinReduce as contractValueOf, CM_FSASupportCoins } from '@/bot/arbitrage/coinMargined';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Maximum reduction of a running arbitrage's position, in percent.

/** At least a tenth of the position remains. To get everything back, users close the arbitrage. */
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

/** For arbitrages whose perpetual has its margin in dollars: the minimum investment must remain. */
export const maxReduciblePercent = ({ position, leverage, minInvestment, price }: Position): number => {
  if (new SafeDecimal(position).isZero()) return 0;
  // Part of the investment that buys coins. The rest is the margin of the perpetual.
  const coinShare = new SafeDecimal(1).minus(new SafeDecimal(1).div(new SafeDecimal(leverage).plus(1)));
  const remaining = coinShare.times(minInvestment).div(price);
  const reducible = new SafeDecimal(position).minus(remaining).div(position);
  return limitPercent(reducible.toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).times(100));
};

/** For arbitrages with a coin-margined perpetual, whose size in coins is `position`: at least two contracts must remain. */
export const maxReduciblePercentInCoin = (coin: string, position: Numeric, price: Numeric): number => {
  const coinTerms = CM_FSASupportCoins.find(({ spotCoin }) => spotCoin === coin);
  // Users can't create such arbitrages with other coins. If the server lists one anyway, the app sets no limit.
  if (!coinTerms) return 100;
  const positionValue = new SafeDecimal(position).times(price).abs();
  if (positionValue.isZero()) return 0;
  // In dollars, such as 200 for two BTC contracts.
  const remainingValue = new SafeDecimal(contractValueOf(coinTerms)).times(2);
  const reducible = new SafeDecimal(1).minus(remainingValue.div(positionValue));
  return limitPercent(reducible.times(100));
};
