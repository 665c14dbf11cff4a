import { CM_FSAMinReduce, CM_FSASupportCoins } from '@/bot/arbitrage/coinMargined';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// How much of its position an arbitrage can give up while it runs on, in percent.

const most = 90;
const inRange = (percent: SafeDecimal) => SafeDecimal.max(0, SafeDecimal.min(most, percent)).toNumber();

interface Position {
  /** In coins. */
  position: Numeric;
  leverage: Numeric;
  /** The least investment that an arbitrage of this coin can have. */
  least: Numeric;
  /** Of the perpetual. */
  price: Numeric;
}

export const mostReducible = ({ position, leverage, least, price }: Position): number => {
  if (new SafeDecimal(position).isZero()) return 0;
  const secured = new SafeDecimal(1).minus(new SafeDecimal(1).div(new SafeDecimal(leverage).plus(1)));
  const kept = secured.times(least).div(price);
  const free = new SafeDecimal(position).minus(kept).div(position);
  return inRange(free.toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR).times(100));
};

/** Of one that is paid in its own coin, two contracts stay. */
export const mostReducibleInCoin = (coin: string, position: Numeric, price: Numeric): number => {
  const supported = CM_FSASupportCoins.find(({ spotCoin }) => spotCoin === coin);
  if (!supported) return 100;
  const value = new SafeDecimal(position).times(price).abs();
  if (value.isZero()) return 0;
  const kept = new SafeDecimal(CM_FSAMinReduce(supported)).times(2).div(value);
  return inRange(new SafeDecimal(1).minus(kept).times(100));
};
