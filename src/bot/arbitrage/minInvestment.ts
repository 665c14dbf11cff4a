import { isPositive } from '@/bot/isPositive';
import { limitOrZero } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isDollar } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CM_FSAMinInvest } from './coinMargined';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'limit' | 'amount' | 'precision'>;

/** Markets, current prices and leverage of a planned arbitrage. */
export interface ArbitrageStart {
  spot: Pair;
  perpetual: Pair;
  spotPrice: Numeric;
  perpetualPrice: Numeric;
  leverage: Numeric;
}

/** Reserve for price changes until the orders are placed. */
const priceReserve = 1.2;
const { ROUND_CEIL } = SafeDecimal;

/** Minimum investment in the quote coin at which both halves can be bought and sold again. Empty while a price is missing. */
export const queryMinInvest = ({
  spot,
  perpetual,
  spotPrice,
  perpetualPrice,
  leverage,
}: ArbitrageStart): string => {
  if (![spotPrice, perpetualPrice, leverage].every(isPositive)) return '';
  // Investment per value of one half: the coins, plus the margin of the perpetual.
  const investmentPerHalf = new SafeDecimal(1).div(leverage).plus(1);
  const valueOf = (minimum: SafeDecimal, price: Numeric) => minimum.times(price).times(priceReserve);
  // `SymbolLimit` explains the names of the limits.
  const minSpotValue = SafeDecimal.max(
    valueOf(limitOrZero(spot.limit?.amount?.min), spotPrice),
    valueOf(limitOrZero(spot.limit?.dumping?.min), spotPrice),
    // Without the price reserve, unlike `spending` below.
    limitOrZero(spot.limit?.cost?.min),
  );
  // The fixed dollar minimum of coin-margined arbitrages applies here, too, except to pairs like ETH/BTC, whose own limits suffice.
  // As a quantity, it is rounded up to a valid one.
  const minPosition = new SafeDecimal(isDollar(spot.quote) ? CM_FSAMinInvest({ spotCoin: spot.base }) : 0)
    .div(perpetualPrice)
    .toDecimalPlaces(perpetual.amount, ROUND_CEIL);
  const minPerpetualValue = SafeDecimal.max(
    valueOf(limitOrZero(perpetual.limit?.dumping?.min), perpetualPrice),
    limitOrZero(perpetual.limit?.spending?.min).times(priceReserve),
    valueOf(minPosition, perpetualPrice).toDecimalPlaces(perpetual.precision),
  );
  return SafeDecimal.max(minSpotValue, minPerpetualValue)
    .times(investmentPerHalf)
    .toDecimalPlaces(Math.min(spot.precision, perpetual.precision), ROUND_CEIL)
    .toFixed();
};
