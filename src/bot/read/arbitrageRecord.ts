import {
  amounts,
  booleanFields,
  calculatedLaterFields,
  defineRecord,
  figure,
  numberFields,
  texts,
  totalSinceStart,
} from '@/network/answer/fields';

// Arbitrage bots hold a coin and a short position in its perpetual, to earn funding. Servers call the perpetual "swap".

const legs = {
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  ...numberFields(
    'swapPosition',
    'swapOpenPrice',
    'spotOpenPrice',
    'spotPosition',
    'investment',
    'closedPrice',
  ),
  ...numberFields('spotFee', 'swapFee', 'totalFundingFee'),
};
const profits = calculatedLaterFields(
  'accumulatedFee',
  'unRealizedProfit',
  'totalProfit',
  'totalProfitPercent',
);

export const convertArbitrage = defineRecord({
  ...legs,
  ...numberFields('spotRealizedPnl', 'swapRealizedPnl', 'gridProfit'),
  ...numberFields('swapInitMargin', 'leverage', 'liquidatedPrice'),
  profitWithdrawn: totalSinceStart(),
  // Omitted if they are 0.
  ...amounts('insuranceFee', 'insuranceDeductTotal', 'strategyDeductTotal'),
  annualizedReturn_7days: figure(),
  ...booleanFields('addingPosition', 'reducingPosition'),
  ...profits,
  ...calculatedLaterFields('gridProfitPercent', 'unrealizedProfitPercent'),
});
export type ArbitrageOrder = ReturnType<typeof convertArbitrage>;

export const convertCoinMarginedArbitrage = defineRecord({
  ...legs,
  ...numberFields('realizedFundingFee', 'realizedFundingFeeValue'),
  fundingFeeTimes: figure(),
  // Missing before the first payment.
  ...amounts('average_1day', 'average_7days'),
  ...profits,
  ...calculatedLaterFields(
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
  ...numberFields(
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
