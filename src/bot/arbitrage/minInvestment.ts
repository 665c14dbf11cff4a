import { isPositive } from '@/bot/isPositive';
import { limitOrZero } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isDollar } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CM_FSAMinInvest as minDollarInvestment } from './coinMargined';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'limit' | 'amount' | 'precision'>;

/**
 * A planned arbitrage, with current prices. It has two halves of equal value: it buys a coin in the spot market, and shorts the
 * coin's perpetual with leverage.
 */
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
  // Minimums of the exchange: `amount` (quantity of any order), `dumping` (quantity of a market sell), `cost` (value of any order)
  // and `spending` (value of a market buy).
  const minSpotValue = SafeDecimal.max(
    valueOf(limitOrZero(spot.limit?.amount?.min), spotPrice),
    valueOf(limitOrZero(spot.limit?.dumping?.min), spotPrice),
    // Without the price reserve, unlike `spending` below.
    limitOrZero(spot.limit?.cost?.min),
  );
  // A minimum in dollars can't be compared with prices of pairs like ETH/BTC. Only their own limits apply.
  const minPositionValue = isDollar(spot.quote) ? minDollarInvestment({ spotCoin: spot.base }) : 0;
  const minPosition = new SafeDecimal(minPositionValue)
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
