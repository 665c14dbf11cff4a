import { isPositive } from '@/bot/isPositive';
import { limitOrZero } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isDollar } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CM_FSAMinInvest as minDollarInvestment } from './coinMargined';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'limit' | 'amount' | 'precision'>;

/**
 * A planned arbitrage, with current prices. It has two halves: it buys coins in the spot market, and shorts the same quantity in the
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

const valueWithReserve = (quantity: SafeDecimal, price: Numeric) => quantity.times(price).times(priceReserve);

// The exchange limits the quantity and the value of orders. In the spot market, these limits are `amount` and `cost`. For market
// orders, with which the short opens, they are `dumping` and `spending`.

/** Minimum value of the bought coins. */
const minSpotValue = ({ spot, spotPrice }: ArbitrageStart): SafeDecimal => {
  const minQuantity = limitOrZero(spot.limit?.amount?.min);
  // The coins are sold again at the end, with a market order.
  const minSoldQuantity = limitOrZero(spot.limit?.dumping?.min);
  const minValue = limitOrZero(spot.limit?.cost?.min);
  return SafeDecimal.max(
    valueWithReserve(minQuantity, spotPrice),
    valueWithReserve(minSoldQuantity, spotPrice),
    // The investment is an amount of money, so a price change can't make it too small for this limit.
    minValue,
  );
};

/** Minimum value of the short. */
const minShortValue = ({ spot, perpetual, perpetualPrice }: ArbitrageStart): SafeDecimal => {
  const minQuantity = limitOrZero(perpetual.limit?.dumping?.min);
  const minValue = limitOrZero(perpetual.limit?.spending?.min);
  // Minimum of arbitrages in dollars. It can't be compared with prices of pairs like ETH/BTC.
  const minDollarValue = isDollar(spot.quote) ? minDollarInvestment({ spotCoin: spot.base }) : 0;
  // Orders have a limited number of decimals, so the next possible quantity can be worth more than the minimum.
  const minDollarQuantity = new SafeDecimal(minDollarValue)
    .div(perpetualPrice)
    .toDecimalPlaces(perpetual.amount, ROUND_CEIL);
  return SafeDecimal.max(
    valueWithReserve(minQuantity, perpetualPrice),
    // The short has the quantity of the bought coins, so its value changes with the price.
    minValue.times(priceReserve),
    valueWithReserve(minDollarQuantity, perpetualPrice).toDecimalPlaces(perpetual.precision),
  );
};

/** Minimum investment in the quote coin at which both halves can be bought and sold again. Empty while a price is missing. */
export const queryMinInvest = (start: ArbitrageStart): string => {
  const { spot, perpetual, spotPrice, perpetualPrice, leverage } = start;
  if (![spotPrice, perpetualPrice, leverage].every(isPositive)) return '';
  // The value of the coins, plus the margin of the short: at 2x, half as much again.
  const investmentPerCoinValue = new SafeDecimal(1).div(leverage).plus(1);
  return SafeDecimal.max(minSpotValue(start), minShortValue(start))
    .times(investmentPerCoinValue)
    .toDecimalPlaces(Math.min(spot.precision, perpetual.precision), ROUND_CEIL)
    .toFixed();
};
