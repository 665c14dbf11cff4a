import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  numberOrNaN,
  numbersOrNaN,
  numbersOrZero,
  texts,
  totalSinceStart,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Arbitrage bots hold a coin and a short position in its perpetual, to earn funding. Servers call the perpetual "swap". Unless an
// argument says otherwise, they have the names below in snake case: `swapBase` is "swap_base".

/** Fields of `convertArbitrage` and `convertCoinMarginedArbitrage`. Positions are quantities, negative if short. */
const commonFields = {
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  ...numbersOrNaN('swapPosition', 'swapOpenPrice', 'spotOpenPrice', 'spotPosition', 'investment'),
  ...numbersOrNaN('closedPrice', 'spotFee', 'swapFee'),
  // Despite its name, the funding that the bot has received since its start.
  ...numbersOrNaN('totalFundingFee'),
};
/** 0 in the parsed record: `profit/arbitrageProfit` calculates them from the current prices. */
const profits = calculatedLaterFields(
  'accumulatedFee',
  'unRealizedProfit',
  'totalProfit',
  'totalProfitPercent',
);

const convertArbitrageFields = defineRecord({
  ...commonFields,
  leverage: numberOrNaN(),
  /** Received funding that the user has withdrawn. */
  profitWithdrawn: totalSinceStart(),
  // The same amount as `totalFundingFee`.
  ...numbersOrNaN('gridProfit'),
  // Margin of the perpetual. Received funding is added to it until the user withdraws it.
  ...numbersOrNaN('swapInitMargin'),
  ...numbersOrNaN('spotRealizedPnl', 'swapRealizedPnl', 'liquidatedPrice'),
  // Omitted if they are 0. Despite its name, `insuranceFee` is income of the bot. The two `…DeductTotal` are costs.
  ...numbersOrZero('insuranceFee', 'insuranceDeductTotal', 'strategyDeductTotal'),
  // A fraction or a percentage, depending on the server: read it with `weekRateOf`.
  annualizedReturn_7days: numberOrNaN(),
  ...booleanFields('addingPosition', 'reducingPosition'),
  ...profits,
  ...calculatedLaterFields('gridProfitPercent', 'unrealizedProfitPercent'),
});
/** Arbitrage with a USDT-margined perpetual. */
export const convertArbitrage = (data: Data) => {
  const arbitrage = convertArbitrageFields(data);
  return {
    ...arbitrage,
    /**
     * Margin without the received funding, so that only transfers and changes of the position change it. For example, the user has
     * paid 1,000, and the bot has received 50, of which 20 were withdrawn. The margin is 1,030, and 1,030 − 50 + 20 = 1,000.
     */
    paidMargin: new SafeDecimal(arbitrage.swapInitMargin)
      .minus(arbitrage.totalFundingFee)
      .plus(arbitrage.profitWithdrawn)
      .toDecimalPlaces(2)
      .toNumber(),
  };
};
export type ArbitrageOrder = ReturnType<typeof convertArbitrage>;

/** Arbitrage with a coin-margined perpetual: the bot's coin is its margin. */
export const convertCoinMarginedArbitrage = defineRecord({
  ...commonFields,
  // `fundingFeeTimes`: number of funding payments.
  ...numbersOrNaN('realizedFundingFee', 'realizedFundingFeeValue', 'fundingFeeTimes'),
  // Average funding payments in the coin. Missing before the first payment.
  ...numbersOrZero('average_1day', 'average_7days'),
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

/** Arbitrage whose investment and profit are in the base coin. Its record contains the profits as calculated by the server. */
export const convertReverseArbitrage = defineRecord({
  ...texts('swapBase', 'swapQuote', 'swapExchange'),
  investment: numberOrNaN(),
  ...numbersOrNaN('spotRealizedPnl', 'swapRealizedPnl'),
  ...numbersOrNaN('accumulatedFee', 'profit', 'profitPercent', 'totalProfit'),
  unRealizedProfit: numberOrNaN('unrealized_profit'),
});
