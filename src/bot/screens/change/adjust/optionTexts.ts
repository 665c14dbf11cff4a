import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { AdjustOption } from '@/bot/change/adjust/rangeOptions';
import { AdjustParamsActionType } from '@/bot/futuresGrid/terms';
import { coinName } from '@/market/pair/coinName';
import { marginFormat } from '@/market/pair/marginFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// When the user moves a running futures grid to a new price range, its profit or loss so far can become part of its investment, and
// the new range can need more funds. A sheet shows the options that the user has. These are its texts.

const {
  // If the grid has a profit, the user can reinvest it or leave it out.
  ProfitWithInvestment: reinvestProfit,
  ProfitDirect: leaveProfitOut,
  // If it has a loss, the user can deduct it from the investment, or keep the original investment.
  Direct: deductLoss,
  NoResetDirect: keepInvestment,
  // If the new range needs more funds, the user adds them as investment or as margin.
  WithInvestment: addInvestment,
  WithInvestmentAndMargin: addMargin,
} = AdjustParamsActionType;

const withEstimateNote = (text: string) => `${text} (${$st('estimate_title')})`;

/** Profit or loss so far, without the leader's share of a profit. */
const profitAfterShareOf = ({ totalProfit, leaderProfitShare }: AdjustOption) =>
  new SafeDecimal(totalProfit).minus(leaderProfitShare);

/** Title of an option with funds that the user has to add. Undefined without any. */
const addedFundsTitle = (
  { investment: addedInvestment, extraMargin: addedMargin }: AdjustOption,
  quote: string,
  num: FormatNum,
): string | undefined => {
  const addedFunds = new SafeDecimal(addedInvestment).plus(addedMargin);
  if (!addedFunds.greaterThan(0)) return undefined;
  const texts = { value: num(addedFunds), quote: coinName(quote) };
  return withEstimateNote($st('grid_futures_adjust_params_reinvest_title', texts));
};

export const titleOfOption = (option: AdjustOption, quote: string, num: FormatNum): string => {
  switch (option.actionType) {
    case reinvestProfit: {
      const reinvestedAmount = num(profitAfterShareOf(option), marginFormat(quote));
      const texts = { investment: reinvestedAmount, quote: coinName(quote) };
      return withEstimateNote($st('grid_futures_adjust_params_option_profit_with_investment_title', texts));
    }
    case leaveProfitOut:
      return $st('grid_futures_adjust_params_option_profit_direct_title');
    case keepInvestment:
      return addedFundsTitle(option, quote, num) ?? $st('running_adjust_keep_title');
    case deductLoss:
    case addInvestment:
    case addMargin:
      return addedFundsTitle(option, quote, num) ?? $st('grid_futures_adjust_params_direct_adjust_title');
  }
};

/** Describes what happens to the investment. Undefined if only added funds change it, which the sheet shows in a row of their own. */
export const meaningOfOption = (
  option: AdjustOption,
  currentInvestment: Numeric,
  quote: string,
  num: FormatNum,
): string | undefined => {
  const { actionType, investment: addedInvestment, leaderProfitShare } = option;
  const investmentBefore = new SafeDecimal(currentInvestment);
  // A loss is rounded in the same direction as the investment after it, so that the amounts add up.
  const moneyText = (value: Numeric) =>
    num(value, { ...marginFormat(quote), rounding: 'floor', coin: coinName(quote) });

  const ignoresProfit = actionType === leaveProfitOut || actionType === keepInvestment;
  if (ignoresProfit) {
    if (Number(addedInvestment)) return undefined;
    return $st('grid_futures_adjust_params_confirm_subTitle1', { investment: moneyText(investmentBefore) });
  }

  // All other options add the profit to the investment, or deduct the loss.
  const profit = profitAfterShareOf(option);
  const investmentAfter = investmentBefore.plus(addedInvestment).plus(profit);
  const texts = { profit: moneyText(profit), investment: moneyText(investmentAfter) };
  return Number(leaderProfitShare)
    ? $st('grid_futures_adjust_params_confirm_subTitle3', {
        ...texts,
        shareFee: moneyText(leaderProfitShare),
      })
    : $st('grid_futures_adjust_params_confirm_subTitle2', texts);
};

/** The sheet also lists options that aren't available, but the user can't select them. */
const isDisabled = ({ errorMsg }: AdjustOption) => errorMsg !== undefined;

/** Title of the sheet: asks what to do with the profit or loss, if the user can choose. */
export const adviceTitle = (options: readonly AdjustOption[]): string => {
  if (options.length === 1) return $st('grid_futures_adjust_params_advise_single_option_title');
  const optionOf = (type: AdjustParamsActionType) => options.find(({ actionType }) => actionType === type);

  // With a profit, the user can reinvest it or leave it out.
  const reinvestOption = optionOf(reinvestProfit);
  if (reinvestOption)
    return isDisabled(reinvestOption)
      ? $st('grid_futures_adjust_params_advise_single_option_title')
      : $st('grid_futures_adjust_params_profit_with_investment_title');

  // With a loss, the user can deduct it from the investment or keep the original investment.
  const deductOption = optionOf(deductLoss);
  if (deductOption && isDisabled(deductOption)) return $st('grid_futures_can_not_adjust_directly_title1');
  return $st('grid_futures_adjust_params_recommend_title1');
};
