import type { ArbitrageOrder, CoinMarginedArbitrageOrder } from '@/bot/read/arbitrageRecord';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { valueAtPrice } from '@/network/number/sums';
import { percentOf, profitPercents } from './figures';

// Profit of arbitrage bots. They hold a coin and a short position in its perpetual (called "swap" by the servers), so that price
// changes cancel out, and earn the funding that longs pay to shorts. `FSA` in names stands for futures-spot arbitrage, and `CM` for
// coin-margined.

/** State and prices for which the profit is calculated. */
interface ProfitInputs {
  isRunning: boolean;
  spotPrice: number;
  /** Price of the perpetual. Undefined if unknown. */
  swapPrice?: number;
}

/** `spotPosition` and `swapPosition` are quantities, negative for short positions. */
type Legs = Pick<ArbitrageOrder, 'spotOpenPrice' | 'spotPosition' | 'swapOpenPrice' | 'swapPosition'>;

/**
 * Unrealized profit of both positions in the quote coin. `swapProfitFactor` converts the profit of the perpetual to that coin.
 */
const unrealizedProfitOf = (
  legs: Legs,
  { isRunning, spotPrice, swapPrice }: ProfitInputs,
  swapProfitFactor = 1,
): number => {
  if (!isRunning) return 0;
  const spot = valueAtPrice(legs.spotPosition, spotPrice - legs.spotOpenPrice);
  // A price of 0 means that it is unknown.
  const swapPriceChange = (swapPrice || Number.NaN) - legs.swapOpenPrice;
  const swap = valueAtPrice(legs.swapPosition, swapPriceChange * swapProfitFactor);
  return spot.plus(swap).toNumber();
};

/**
 * Arbitrage with a USDT-margined perpetual. Despite its name, `accumulatedFee` is the realized profit after fees: negative if the
 * fees are higher.
 */
export const _calcFSAProfit = (order: ArbitrageOrder, inputs: ProfitInputs): ArbitrageOrder => {
  const unRealizedProfit = unrealizedProfitOf(order, inputs);
  // Despite its name, `insuranceFee` is added. What was deducted is `insuranceDeductTotal`.
  const realizedProfit = order.spotRealizedPnl + order.swapRealizedPnl + order.insuranceFee;
  const accumulatedFee =
    realizedProfit - order.spotFee - order.swapFee - order.insuranceDeductTotal - order.strategyDeductTotal;
  // `gridProfit` is the received funding.
  const { gridProfit, investment } = order;
  const profits = {
    unRealizedProfit,
    gridProfit,
    totalProfit: gridProfit + unRealizedProfit + accumulatedFee,
  };
  return { ...order, accumulatedFee, ...profits, ...profitPercents(profits, investment) };
};

/** Arbitrage with a coin-margined perpetual, which pays the funding in the coin. */
export const _calcCMFSAProfit = (
  order: CoinMarginedArbitrageOrder,
  inputs: ProfitInputs,
): CoinMarginedArbitrageOrder => {
  const { spotPrice, swapPrice } = inputs;
  const { investment, fundingFeeTimes, totalFundingFee } = order;
  // The perpetual pays its profit in the coin: the profit in the quote coin, divided by the price of the perpetual. The spot price
  // converts it back.
  const swapProfitFactor = spotPrice / (swapPrice || Number.NaN);
  const unRealizedProfit = unrealizedProfitOf(order, inputs, swapProfitFactor);
  // Received funding. The part that was sold counts with its proceeds, the rest with its value at the current price.
  const profit =
    order.realizedFundingFeeValue +
    valueAtPrice(totalFundingFee - order.realizedFundingFee, spotPrice).toNumber();
  // Unlike in `_calcFSAProfit`, contains no realized profit, as the record has none.
  const accumulatedFee = -(order.spotFee + order.swapFee);
  const totalProfit = profit + unRealizedProfit + accumulatedFee;
  // `payment`: average funding payment, in the coin.
  const yearlyReturn = (payment: number) => percentOf(payment * spotPrice * fundingsPerYear, investment);
  return {
    ...order,
    profit,
    unRealizedProfit,
    accumulatedFee,
    totalProfit,
    annualizedReturn_1day: yearlyReturn(order.average_1day),
    annualizedReturn_7days: yearlyReturn(order.average_7days),
    // The server sends no average for 30 days, so this is the one of all payments.
    annualizedReturn_30days: fundingFeeTimes ? yearlyReturn(totalFundingFee / fundingFeeTimes) : 0,
    profitPercent: percentOf(profit, investment),
    unrealizedProfitPercent: percentOf(unRealizedProfit, investment),
    totalProfitPercent: percentOf(totalProfit, investment),
  };
};
