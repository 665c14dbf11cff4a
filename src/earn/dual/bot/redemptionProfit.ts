import { isNumber, shareText, investedCoinOf, toDecimalPlaces, unknownText } from '@/earn/dual/figures';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import {
  getCurrentRoundRedeemProfit as profitOfRedemption,
  getRoundArbitrageInterest as interestUntilEnd,
  transformArbitrageInterestToCurrency as convertToQuoteCoin,
} from '@/earn/dual/orders/roundProfit';
import { DualCoinType } from '@/earn/dual/terms';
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
const investedAmountOf = ({ dual_type, base_filled, currency_filled }: DualOrderRecord) =>
  dual_type === DualCoinType.base ? base_filled : currency_filled;

/** Investment and profits of a one-time bot, in the coin that the user has invested. */
const totalsOf = (bot: DualAutoBotOrder) => {
  // Some servers report `auto_static` in the quote coin, although the user has invested the base coin. These fields are always in the
  // base coin. As the bot invests all its coins in each round, the amount of the current one is the whole investment.
  if (areTotalsInOtherCoin(bot))
    return {
      investment: bot.current_invest?.base_filled,
      profitOfPastRounds: new SafeDecimal(bot.total_base_income ?? Number.NaN),
      profitAtRegularEnd: undefined,
    };
  const { investment, income, unsettle_income } = bot.auto_static ?? {};
  return {
    investment,
    // `income` includes the expected interest of the current round, `unsettle_income`.
    profitOfPastRounds: new SafeDecimal(income ?? Number.NaN).minus(unsettle_income ?? Number.NaN),
    profitAtRegularEnd: income,
  };
};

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
  const roundProfit = profitOfRedemption(bot);
  const { investment, profitOfPastRounds, profitAtRegularEnd } = totalsOf(bot);
  const totalProfit = profitOfPastRounds.plus(roundProfit);
  return {
    redeemProfit: toDecimalPlaces(totalProfit, investedCoinOf(bot, origin_dual_type).decimals),
    redeemProfitRatio: shareText(totalProfit, profitAtRegularEnd),
    redeemProfitRate: shareText(totalProfit, investment),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, auto_static.unsettle_income),
    curRoundRedeemProfitRate: shareText(roundProfit, investedAmountOf(round)),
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
  const roundProfit = profitOfRedemption(bot);
  const roundProfitInQuoteCoin = convertToQuoteCoin(
    // The function converts `value` and ignores the rest.
    { value: roundProfit, display: roundProfit, unit: '' },
    round,
    price,
  );
  const profitBeforeRound = valueOfCoins(bot, price)?.minus(bot.origin_invest_amount ?? Number.NaN);
  const totalProfit =
    profitBeforeRound && isNumber(roundProfitInQuoteCoin)
      ? profitBeforeRound.plus(roundProfitInQuoteCoin)
      : undefined;
  return {
    redeemProfit: totalProfit
      ? toDecimalPlaces(totalProfit, investedCoinOf(bot, DualCoinType.currency).decimals)
      : unknownText,
    redeemProfitRate: shareText(totalProfit, bot.origin_invest_amount),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, interestUntilEnd(round).value),
    curRoundRedeemProfitRate: shareText(roundProfit, investedAmountOf(round)),
  };
};
