import { isPositive } from '@/bot/isPositive';
import { limitOf } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CM_FSAMinInvest } from './coinMargined';

type Pair = Pick<ExchangeSymbol, 'base' | 'limit' | 'amount' | 'precision'>;

/** A new arbitrage, at the prices of its two markets. */
export interface ArbitrageStart {
  spot: Pair;
  perpetual: Pair;
  spotPrice: Numeric;
  perpetualPrice: Numeric;
  leverage: Numeric;
}

/** Prices move on until the orders are there. */
const room = 1.2;
const { ROUND_CEIL } = SafeDecimal;

/** The least of which both halves of an arbitrage can be traded, and sold again; empty while a price is missing. */
export const queryMinInvest = ({
  spot,
  perpetual,
  spotPrice,
  perpetualPrice,
  leverage,
}: ArbitrageStart): string => {
  if (![spotPrice, perpetualPrice, leverage].every(isPositive)) return '';
  // So much more than a half costs the whole: the perpetual has its margin.
  const whole = new SafeDecimal(1).div(leverage).plus(1);
  const worth = (least: SafeDecimal, price: Numeric) => least.times(price).times(room);
  const ofSpot = SafeDecimal.max(
    worth(limitOf(spot.limit?.amount?.min), spotPrice),
    worth(limitOf(spot.limit?.dumping?.min), spotPrice),
    limitOf(spot.limit?.cost?.min),
  );
  const leastPosition = new SafeDecimal(CM_FSAMinInvest({ spotCoin: spot.base }))
    .div(perpetualPrice)
    .toDecimalPlaces(perpetual.amount, ROUND_CEIL);
  const ofPerpetual = SafeDecimal.max(
    worth(limitOf(perpetual.limit?.dumping?.min), perpetualPrice),
    limitOf(perpetual.limit?.spending?.min).times(room),
    worth(leastPosition, perpetualPrice).toDecimalPlaces(perpetual.precision),
  );
  return SafeDecimal.max(ofSpot, ofPerpetual)
    .times(whole)
    .toDecimalPlaces(Math.min(spot.precision, perpetual.precision), ROUND_CEIL)
    .toFixed();
};
