import type { ArbitrageOrder, CoinMarginedArbitrageOrder } from '@/bot/read/arbitrageRecord';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { valueAtPrice } from '@/network/number/sums';
import { percentOf, profitPercents } from './figures';

// Profit of arbitrage bots. They hold a coin and a short position in its perpetual (called "swap" by the servers), so that price
// changes cancel out, and earn the funding that longs pay to shorts. `FSA` in names stands for futures-spot arbitrage, and `CM` for
// coin-margined.
//
// The total profit is the received funding, the unrealized profit, and all other profit. Some fields of the records have misleading
// names: `gridProfit` is the received funding, `accumulatedFee` the other profit, and `insuranceFee` is income.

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

/** Arbitrage with a USDT-margined perpetual. */
export const _calcFSAProfit = (order: ArbitrageOrder, inputs: ProfitInputs): ArbitrageOrder => {
  const { gridProfit: receivedFunding, insuranceFee: insuranceIncome } = order;
  // The server only sends the totals of these costs, not what they were for.
  const { insuranceDeductTotal: insuranceCosts, strategyDeductTotal: strategyCosts } = order;
  const unrealizedProfit = unrealizedProfitOf(order, inputs);
  const income = order.spotRealizedPnl + order.swapRealizedPnl + insuranceIncome;
  const otherProfit = income - order.spotFee - order.swapFee - insuranceCosts - strategyCosts;
  const profits = {
    unRealizedProfit: unrealizedProfit,
    gridProfit: receivedFunding,
    totalProfit: receivedFunding + unrealizedProfit + otherProfit,
  };
  return {
    ...order,
    ...profits,
    ...profitPercents(profits, order.investment),
    accumulatedFee: otherProfit,
  };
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
  const unrealizedProfit = unrealizedProfitOf(order, inputs, swapProfitFactor);
  // The part that was sold counts with its proceeds, the rest with its value at the current price.
  const receivedFunding =
    order.realizedFundingFeeValue +
    valueAtPrice(totalFundingFee - order.realizedFundingFee, spotPrice).toNumber();
  // Negative, as this record has no realized profit that could exceed the fees.
  const otherProfit = -(order.spotFee + order.swapFee);
  const totalProfit = receivedFunding + unrealizedProfit + otherProfit;
  // `payment`: average funding payment, in the coin.
  const yearlyReturn = (payment: number) => percentOf(payment * spotPrice * fundingsPerYear, investment);
  return {
    ...order,
    profit: receivedFunding,
    unRealizedProfit: unrealizedProfit,
    accumulatedFee: otherProfit,
    totalProfit,
    annualizedReturn_1day: yearlyReturn(order.average_1day),
    annualizedReturn_7days: yearlyReturn(order.average_7days),
    // The server sends no average for 30 days, so this is the one of all payments.
    annualizedReturn_30days: fundingFeeTimes ? yearlyReturn(totalFundingFee / fundingFeeTimes) : 0,
    profitPercent: percentOf(receivedFunding, investment),
    unrealizedProfitPercent: percentOf(unrealizedProfit, investment),
    totalProfitPercent: percentOf(totalProfit, investment),
  };
};
