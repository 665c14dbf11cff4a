import { isNumber, shareText, investedCoinOf, toDecimalPlaces, unknownText } from '@/earn/dual/figures';
import {
  getCurrentRoundRedeemProfit,
  getRoundArbitrageInterest,
  transformArbitrageInterestToCurrency,
} from '@/earn/dual/orders/roundProfit';
import { DualCoinType, type DualOrderRecord } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualAutoBotOrder } from './autoTerms';
import { areTotalsInOtherCoin } from './botPayout';
import { valueOfCoins } from './cycleBotProfit';

// A dual investment bot invests in rounds. These functions calculate its profit if the user redeems the current round early, which
// pays less interest. Fields that begin with `curRound` are about this round only, the others about the whole bot.
//
// `…Rate` is the profit as a percentage of the investment, `…Ratio` as a percentage of the interest at the regular end. If 1000
// USDT would earn 10, and an early redemption earns 4, the rate is 0.4 % and the ratio 40 %.

/** Amount invested in a round, in the invested coin. */
const filledOf = ({ dual_type, base_filled, currency_filled }: DualOrderRecord) =>
  dual_type === DualCoinType.base ? base_filled : currency_filled;

/** For bots that end as soon as a round pays out the other coin of the pair. All values are "--" unless `enabled`. */
export const redeemProfitOfOneTimeBot = (bot: DualAutoBotOrder, enabled = true) => {
  const { auto_static, current_invest: round, origin_dual_type } = bot;
  if (!enabled || !auto_static || !round?.redemption)
    return {
      redeemProfit: unknownText,
      redeemProfitRatio: unknownText,
      redeemProfitRate: unknownText,
      curRoundRedeemProfit: unknownText,
      curRoundRedeemProfitRatio: unknownText,
      curRoundRedeemProfitRate: unknownText,
    };
  const roundProfit = getCurrentRoundRedeemProfit(bot);
  // The server's totals. `income` includes the expected interest of the current round, `unsettle_income`.
  const { income, unsettle_income = Number.NaN, investment } = auto_static;
  // Some servers report these totals in the quote coin, although the user has invested the base coin. Profit and rate are then
  // calculated from other fields, which are in the base coin. The ratio stays unknown.
  const isInOtherCoin = areTotalsInOtherCoin(bot);
  const profitOfPastRounds = isInOtherCoin
    ? new SafeDecimal(bot.total_base_income ?? Number.NaN)
    : new SafeDecimal(income ?? Number.NaN).minus(unsettle_income);
  // These bots invest all their coins in each round, so the amount of the current one can replace the bot's investment.
  const investedAmount = isInOtherCoin ? round.base_filled : investment;
  const totalProfit = profitOfPastRounds.plus(roundProfit);
  return {
    redeemProfit: toDecimalPlaces(totalProfit, investedCoinOf(bot, origin_dual_type).decimals),
    redeemProfitRatio: isInOtherCoin ? unknownText : shareText(totalProfit, income),
    redeemProfitRate: shareText(totalProfit, investedAmount),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, unsettle_income),
    curRoundRedeemProfitRate: shareText(roundProfit, filledOf(round)),
  };
};

/**
 * For bots that buy and sell in turns: they invest again after a round has paid out the other coin of the pair. The total is in the
 * quote coin, with base coins valued at `price`. All values are "--" unless `enabled`.
 */
export const redeemProfitOfCycleBot = (bot: DualAutoBotOrder, price: string | undefined, enabled = true) => {
  const round = bot.current_invest;
  if (!enabled || !round?.redemption)
    return {
      redeemProfit: unknownText,
      redeemProfitRate: unknownText,
      curRoundRedeemProfit: unknownText,
      curRoundRedeemProfitRatio: unknownText,
      curRoundRedeemProfitRate: unknownText,
    };
  const roundProfit = getCurrentRoundRedeemProfit(bot);
  const roundProfitInCurrency = transformArbitrageInterestToCurrency(
    // The function converts `value` and ignores the rest.
    { value: roundProfit, display: roundProfit, unit: '' },
    round,
    price,
  );
  const profitBeforeRound = valueOfCoins(bot, price)?.minus(bot.origin_invest_amount ?? Number.NaN);
  const totalProfit =
    profitBeforeRound && isNumber(roundProfitInCurrency)
      ? profitBeforeRound.plus(roundProfitInCurrency)
      : undefined;
  return {
    redeemProfit: totalProfit
      ? toDecimalPlaces(totalProfit, investedCoinOf(bot, DualCoinType.currency).decimals)
      : unknownText,
    redeemProfitRate: shareText(totalProfit, bot.origin_invest_amount),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, getRoundArbitrageInterest(round).value),
    curRoundRedeemProfitRate: shareText(roundProfit, filledOf(round)),
  };
};
