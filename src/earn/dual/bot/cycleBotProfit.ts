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
import {
  getRoundArbitrageInterest,
  transformArbitrageInterestToCurrency,
} from '@/earn/dual/orders/roundProfit';
import { DualSettlementStatus } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { checkIsFirstBilling, getBCEndTime, getOrderCalculatingIndex, isRedeemed } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { baseAmountOf } from './botPayout';

// Profit of cycle bots (`BC` in names), which buy and sell the base coin in turns. Each investment is a round; `current_invest` is
// the current one. The first round invests the quote currency, so all totals are in it. `auto_static` has the server's totals.
//
// The total profit has two parts: what the rounds have earned, and the change in value of the base coins that the bot holds.

/**
 * Value of the bot's coins in the quote currency. `price` is that of the base coin. Undefined if an amount or the price is
 * unknown, unless the bot has no base coins.
 */
export const valueOfCoins = (bot: DualAutoBotOrder, price: string | undefined): SafeDecimal | undefined => {
  const { hold_base_amount: base, hold_currency_amount: currency } = bot;
  if (!isNumber(base) || !isNumber(currency)) return undefined;
  if (Number(base) === 0) return new SafeDecimal(currency);
  return isNumber(price) ? new SafeDecimal(base).times(price).plus(currency) : undefined;
};

/** Adds the interest of the current round, unless it is settled: then the bot's coins include it already. */
const addCurrentInterest = (
  { current_invest: round }: DualAutoBotOrder,
  value: SafeDecimal,
  interest: string,
): SafeDecimal | undefined => {
  if (round && round.settlement_state !== DualSettlementStatus.UNSETTLED) return value;
  return isNumber(interest) ? value.plus(interest) : undefined;
};

/** Interest of the current round in the quote currency. That of base coins is converted at `price`. */
const currentInterest = ({ current_invest: round }: DualAutoBotOrder, price: string | undefined): string =>
  transformArbitrageInterestToCurrency(getRoundArbitrageInterest(round), round, price);

/** Total profit: interest, and the change in value of the bot's coins. */
export const getBCOrderProfit = (bot: DualAutoBotOrder, indexPrice?: string): CoinValue => {
  // Valued at the strike price if the current round would sell the coins for less than the index price.
  const price = getOrderCalculatingIndex(bot, indexPrice);
  const investment = bot.auto_static?.investment ?? bot.origin_invest_amount ?? Number.NaN;
  const profitOfCoins = isNumber(price) ? valueOfCoins(bot, price)?.minus(investment) : undefined;
  if (!profitOfCoins) return toCoinValue(undefined, bot.currency);
  // The payout of early redemption already includes the interest. It is paid like the coins, so it has the same price.
  const interest = isRedeemed(bot) ? '0' : currentInterest(bot, price);
  return toCoinValue(addCurrentInterest(bot, profitOfCoins, interest), bot.currency);
};

/** Profit from the rounds: interest, and the difference between the buying and selling prices. */
export const getBCArbitrageInterest = (bot: DualAutoBotOrder) => {
  const { current_invest, auto_static, origin_invest_amount, create_time, currency } = bot;
  // The number of the round is "--" while the first investment is being placed.
  const round = checkIsFirstBilling(bot) || bot.round === undefined ? unknownText : String(bot.round);
  const toProfit = (value: SafeDecimal | undefined) => {
    const ratio = shareOf(value, origin_invest_amount);
    return {
      ...toCoinValue(value, currency),
      round,
      ratio: toRatio(ratio),
      apy: yearlyPercent(ratio, create_time, getBCEndTime(bot)),
    };
  };
  // At the price of the round: the market price would add the gain or loss of the base coins, which `getBCBaseVolatile` returns.
  if (isRedeemed(bot))
    return toProfit(valueOfCoins(bot, bot.change_price)?.minus(origin_invest_amount ?? Number.NaN));
  // `income` already includes the interest of the current round, unlike `cycle_income` below.
  if (auto_static) {
    // `rota` is the return as a fraction of the investment.
    const { income, rota, apr } = auto_static;
    return {
      ...toCoinValue(income, currency),
      round,
      ratio: toRatio(isNumber(rota) ? new SafeDecimal(rota) : undefined),
      apy: yearText(apr),
    };
  }
  if (!current_invest) return toProfit(undefined);
  const settledIncome = new SafeDecimal(bot.latest_hour_balance?.cycle_income ?? Number.NaN);
  // At the price of the round, like the settled income.
  return toProfit(addCurrentInterest(bot, settledIncome, currentInterest(bot, bot.change_price)));
};

/** The part of the profit that results from the price of the base coin: the total without interest. "--" without base coins. */
export const getBCBaseVolatile = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const profit = getBCOrderProfit(bot, indexPrice).value;
  const interest = getBCArbitrageInterest(bot).value;
  const isKnown = baseAmountOf(bot, indexPrice) && isNumber(profit) && isNumber(interest);
  const value = isKnown ? new SafeDecimal(profit).minus(interest) : undefined;
  return {
    ...toCoinValue(value, bot.currency),
    ratio: toRatio(shareOf(value, bot.origin_invest_amount)),
  };
};

/** Base coins of the bot (`amount`), and their average cost in the quote currency (`avgCost`, with its `unit`). */
export const getBCBaseHolding = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const unit = bot.currency;
  const amount = baseAmountOf(bot, indexPrice);
  const price = getOrderCalculatingIndex(bot, indexPrice);
  const priceProfit = getBCBaseVolatile(bot, indexPrice).value;
  if (!amount || !isNumber(price) || !isNumber(priceProfit))
    return { avgCost: unknownText, unit, amount: '0' };
  const cost = new SafeDecimal(amount).times(price).minus(priceProfit).div(amount);
  return {
    avgCost: toDecimalPlaces(cost),
    unit,
    amount: toDecimalPlaces(amount, bot.base_precision),
  };
};

/** Yearly return, as a fraction. */
export const getBCApyValue = (bot: DualAutoBotOrder, indexPrice?: string): string => {
  const share = shareOf(getBCOrderProfit(bot, indexPrice).value, bot.auto_static?.investment);
  return yearlyOf(share, bot.create_time, getBCEndTime(bot))?.toFixed() ?? unknownText;
};
