import {
  accumulated,
  amounts,
  computedFields,
  defineRecord,
  figure,
  figures,
  flags,
  texts,
} from '@/network/answer/fields';

// Arbitrage bots hold a coin and a short position in its perpetual, to earn funding.

const legs = {
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  ...figures('swapPosition', 'swapOpenPrice', 'spotOpenPrice', 'spotPosition', 'investment', 'closedPrice'),
  ...figures('spotFee', 'swapFee', 'totalFundingFee'),
};
const profits = computedFields('accumulatedFee', 'unRealizedProfit', 'totalProfit', 'totalProfitPercent');

export const convertArbitrage = defineRecord({
  ...legs,
  ...figures('spotRealizedPnl', 'swapRealizedPnl', 'gridProfit'),
  ...figures('swapInitMargin', 'leverage', 'liquidatedPrice'),
  profitWithdrawn: accumulated(),
  // Omitted if they are 0.
  ...amounts('insuranceFee', 'insuranceDeductTotal', 'strategyDeductTotal'),
  annualizedReturn_7days: figure(),
  ...flags('addingPosition', 'reducingPosition'),
  ...profits,
  ...computedFields('gridProfitPercent', 'unrealizedProfitPercent'),
});
export type ArbitrageOrder = ReturnType<typeof convertArbitrage>;

export const convertCoinMarginedArbitrage = defineRecord({
  ...legs,
  ...figures('realizedFundingFee', 'realizedFundingFeeValue'),
  fundingFeeTimes: figure(),
  // Missing before the first payment.
  ...amounts('average_1day', 'average_7days'),
  ...profits,
  ...computedFields(
    'profit',
    'profitPercent',
    'unrealizedProfitPercent',
    'annualizedReturn_1day',
    'annualizedReturn_7days',
    'annualizedReturn_30days',
  ),
});
export type CoinMarginedArbitrageOrder = ReturnType<typeof convertCoinMarginedArbitrage>;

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
