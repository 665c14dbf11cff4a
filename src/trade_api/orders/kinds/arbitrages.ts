/*
 * Builds the converters for three arbitrage bots out of shared groups of fields. The group a name
 * stands in decides what a missing value becomes: NaN for figures, 0 for amounts.
 */
import { amount, amounts, defineRecord, figure, figures, flags, results, texts } from '../fields';

// Bots that hold a coin and sell it as a perpetual at the same time, for what the perpetual pays.

const legs = {
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  ...figures('swapPosition', 'swapOpenPrice', 'spotOpenPrice', 'spotPosition', 'investment', 'closedPrice'),
  ...figures('spotFee', 'swapFee', 'totalFundingFee'),
};
/**
 * These ignore what the server sent and start at 0, to be worked out later.
 */
const profits = results('accumulatedFee', 'unRealizedProfit', 'totalProfit', 'totalProfitPercent');

/**
 * Without grid_profit the gridProfit is NaN, while without leverage the leverage is 0.
 */
export const convertArbitrage = defineRecord({
  ...legs,
  ...figures('spotRealizedPnl', 'swapRealizedPnl', 'gridProfit'),
  ...amounts(
    'swapInitMargin',
    'leverage',
    'liquidatedPrice',
    'profitWithdrawn',
    'insuranceFee',
    'insuranceDeductTotal',
    'strategyDeductTotal',
  ),
  annualizedReturn_7days: amount(),
  ...flags('addingPosition', 'reducingPosition'),
  ...profits,
  ...results('gridProfitPercent', 'unrealizedProfitPercent'),
});
export type ArbitrageOrder = ReturnType<typeof convertArbitrage>;

/**
 * Unlike above, its annualized returns are results, so they start at 0 whatever the data holds.
 */
export const convertCoinMarginedArbitrage = defineRecord({
  ...legs,
  ...figures('realizedFundingFee', 'realizedFundingFeeValue'),
  ...amounts('fundingFeeTimes', 'average_1day', 'average_7days'),
  ...profits,
  ...results(
    'profit',
    'profitPercent',
    'unrealizedProfitPercent',
    'annualizedReturn_1day',
    'annualizedReturn_7days',
    'annualizedReturn_30days',
  ),
});
export type CoinMarginedArbitrageOrder = ReturnType<typeof convertCoinMarginedArbitrage>;

/**
 * Here accumulatedFee and totalProfit are read from the server. unRealizedProfit names its source
 * because the derived name would be un_realized_profit.
 */
export const convertReverseArbitrage = defineRecord({
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  ...figures(
    'investment',
    'spotRealizedPnl',
    'swapRealizedPnl',
    'accumulatedFee',
    'profit',
    'profitPercent',
    'totalProfit',
  ),
  unRealizedProfit: figure('unrealized_profit'),
});
