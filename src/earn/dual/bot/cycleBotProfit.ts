import {
  type CoinValue,
  isNumber,
  shareOf,
  toCoinValue,
  toDecimalPlaces,
  toRatio,
  unknownText,
  yearText,
  yearlyOf,
  yearlyPercent,
} from '@/earn/dual/figures';
import { DualSettlementStatus } from '@/earn/dual/orders/orderTerms';
import {
  getRoundArbitrageInterest,
  transformArbitrageInterestToCurrency,
} from '@/earn/dual/orders/roundProfit';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { checkIsFirstBilling, isRedeemed } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { baseAmountOf } from './botPayout';
import { getBCEndTime as interestEndOf } from './roundEnd';
import { getOrderCalculatingIndex as valuationPriceOf } from './valuationPrice';

// Profit of cycle bots (`BC` in exported names), which buy and sell the base coin in turns. Each investment is a round;
// `current_invest` is the current one. The first round invests the quote coin, so all profits are in it. `auto_static` has the
// server's totals.
//
// The total profit (`totalProfitOf`) values the bot's base coins at the current price. It has two parts:
// - Profit of the rounds (`profitOfRounds`): interest, and the difference between buying and selling prices. This part ignores the
//   current price: it values base coins at `change_price`, at which the current round converts them.
// - Profit from the price (`profitFromPrice`): the remainder, which is the gain or loss of the base coins that the bot holds.

/**
 * Value of the bot's coins in the quote coin. `price` is that of the base coin. Undefined if an amount or the price is
 * unknown, unless the bot has no base coins.
 */
export const valueOfCoins = (bot: DualAutoBotOrder, price: string | undefined): SafeDecimal | undefined => {
  const { hold_base_amount: base, hold_currency_amount: currency } = bot;
  if (!isNumber(base) || !isNumber(currency)) return undefined;
  if (Number(base) === 0) return new SafeDecimal(currency);
  return isNumber(price) ? new SafeDecimal(base).times(price).plus(currency) : undefined;
};

/**
 * Adds the interest of the current round to a profit in the quote coin. Interest in base coins is converted at `price`.
 * Undefined if the interest is unknown.
 */
const addCurrentInterest = (
  { current_invest: round }: DualAutoBotOrder,
  profit: SafeDecimal,
  price: string | undefined,
): SafeDecimal | undefined => {
  // Once a round has ended, its interest is part of the profit already.
  const hasEnded = round !== undefined && round.settlement_state !== DualSettlementStatus.UNSETTLED;
  if (hasEnded) return profit;
  const interest = transformArbitrageInterestToCurrency(getRoundArbitrageInterest(round), round, price);
  return isNumber(interest) ? profit.plus(interest) : undefined;
};

/** Total profit: the value of the bot's coins without the investment, and the interest of the current round. */
const totalProfitOf = (bot: DualAutoBotOrder, indexPrice?: string): CoinValue => {
  // For running bots: the index price, or the strike price if it is lower and the current round will sell the coins at it.
  const price = valuationPriceOf(bot, indexPrice);
  const investment = bot.auto_static?.investment ?? bot.origin_invest_amount ?? Number.NaN;
  const profitOfCoins = isNumber(price) ? valueOfCoins(bot, price)?.minus(investment) : undefined;
  // The payout of an early redemption already includes the interest.
  if (!profitOfCoins || isRedeemed(bot)) return toCoinValue(profitOfCoins, bot.currency);
  return toCoinValue(addCurrentInterest(bot, profitOfCoins, price), bot.currency);
};

/** Profit of the rounds including the current one, if the server doesn't report it. */
const calculateProfitOfRounds = (bot: DualAutoBotOrder): SafeDecimal | undefined => {
  const { change_price, origin_invest_amount: investment, current_invest, latest_hour_balance } = bot;
  if (isRedeemed(bot)) return valueOfCoins(bot, change_price)?.minus(investment ?? Number.NaN);
  if (!current_invest) return undefined;
  const profitOfPastRounds = new SafeDecimal(latest_hour_balance?.cycle_income ?? Number.NaN);
  return addCurrentInterest(bot, profitOfPastRounds, change_price);
};

/** Profit of the rounds including the current one, whose number is `round`. */
const profitOfRounds = (bot: DualAutoBotOrder) => {
  const { auto_static, currency } = bot;
  // The number of the round is "--" while the first investment is being placed.
  const round = checkIsFirstBilling(bot) || bot.round === undefined ? unknownText : String(bot.round);
  // After an early redemption, the profit is calculated from the coins that were paid out.
  if (auto_static && !isRedeemed(bot)) {
    // `income` includes the interest of the current round. `rota` is the return as a fraction of the investment.
    const { income, rota, apr } = auto_static;
    return {
      ...toCoinValue(income, currency),
      round,
      ratio: toRatio(isNumber(rota) ? new SafeDecimal(rota) : undefined),
      apy: yearText(apr),
    };
  }
  const profit = calculateProfitOfRounds(bot);
  const ratio = shareOf(profit, bot.origin_invest_amount);
  return {
    ...toCoinValue(profit, currency),
    round,
    ratio: toRatio(ratio),
    apy: yearlyPercent(ratio, bot.create_time, interestEndOf(bot)),
  };
};

/** Profit from the price of the base coin. "--" without base coins. */
const profitFromPrice = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const totalProfit = totalProfitOf(bot, indexPrice).value;
  const roundsProfit = profitOfRounds(bot).value;
  const isKnown = baseAmountOf(bot, indexPrice) && isNumber(totalProfit) && isNumber(roundsProfit);
  const value = isKnown ? new SafeDecimal(totalProfit).minus(roundsProfit) : undefined;
  return {
    ...toCoinValue(value, bot.currency),
    ratio: toRatio(shareOf(value, bot.origin_invest_amount)),
  };
};

/** Base coins of the bot (`amount`), and their average cost in the quote coin (`avgCost`, with its `unit`). */
const holdingOf = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const unit = bot.currency;
  const amount = baseAmountOf(bot, indexPrice);
  const price = valuationPriceOf(bot, indexPrice);
  const priceProfit = profitFromPrice(bot, indexPrice).value;
  if (!amount || !isNumber(price) || !isNumber(priceProfit))
    return { avgCost: unknownText, unit, amount: '0' };
  // The coins have cost their current value without the profit from their price.
  const currentValue = new SafeDecimal(amount).times(price);
  const totalCost = currentValue.minus(priceProfit);
  return {
    avgCost: toDecimalPlaces(totalCost.div(amount)),
    unit,
    amount: toDecimalPlaces(amount, bot.base_precision),
  };
};

/** Yearly return, as a fraction. */
const yearlyReturnOf = (bot: DualAutoBotOrder, indexPrice?: string): string => {
  const share = shareOf(totalProfitOf(bot, indexPrice).value, bot.auto_static?.investment);
  return yearlyOf(share, bot.create_time, interestEndOf(bot))?.toFixed() ?? unknownText;
};

export {
  totalProfitOf as getBCOrderProfit,
  profitOfRounds as getBCArbitrageInterest,
  profitFromPrice as getBCBaseVolatile,
  holdingOf as getBCBaseHolding,
  yearlyReturnOf as getBCApyValue,
};
