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
  // With a profit: reinvest it, or leave it out.
  ProfitWithInvestment: reinvestProfit,
  ProfitDirect: withoutReinvesting,
  // With a loss: deduct it from the investment, or keep the original investment.
  Direct: deductLoss,
  NoResetDirect: keepInvestment,
} = AdjustParamsActionType;

const withEstimateNote = (text: string) => `${text} (${$st('estimate_title')})`;

export const titleOfOption = (
  { actionType, investment, extraMargin, totalProfit, leaderProfitShare }: AdjustOption,
  quote: string,
  num: FormatNum,
): string => {
  // Both are amounts that the user adds to the grid, not its totals.
  const addedFunds = new SafeDecimal(investment).plus(extraMargin);
  if (actionType === withoutReinvesting) return $st('grid_futures_adjust_params_option_profit_direct_title');
  if (actionType === reinvestProfit)
    return withEstimateNote(
      $st('grid_futures_adjust_params_option_profit_with_investment_title', {
        investment: num(new SafeDecimal(totalProfit).minus(leaderProfitShare), marginFormat(quote)),
        quote: coinName(quote),
      }),
    );
  // The other options are for a loss, or for too little money. If one needs more funds, its title says how much.
  if (addedFunds.greaterThan(0))
    return withEstimateNote(
      $st('grid_futures_adjust_params_reinvest_title', {
        value: num(addedFunds),
        quote: coinName(quote),
      }),
    );
  if (actionType === keepInvestment) return $st('running_adjust_keep_title');
  return $st('grid_futures_adjust_params_direct_adjust_title');
};

/**
 * Describes how the profit or loss so far changes the investment. Undefined if only funds that the user adds change it: the sheet
 * shows these in rows of their own.
 */
export const meaningOfOption = (
  { actionType, investment: addedInvestment, totalProfit, leaderProfitShare }: AdjustOption,
  currentInvestment: Numeric,
  quote: string,
  num: FormatNum,
): string | undefined => {
  const investmentBefore = new SafeDecimal(currentInvestment);
  // A loss is rounded in the same direction as the investment after it, so that the amounts add up.
  const moneyText = (value: Numeric) =>
    num(value, { ...marginFormat(quote), rounding: 'floor', coin: coinName(quote) });
  if (actionType === withoutReinvesting || actionType === keepInvestment)
    return Number(addedInvestment)
      ? undefined
      : $st('grid_futures_adjust_params_confirm_subTitle1', { investment: moneyText(investmentBefore) });
  const profit = new SafeDecimal(totalProfit).minus(leaderProfitShare);
  const investmentAfter = investmentBefore.plus(addedInvestment).plus(profit);
  const texts = { profit: moneyText(profit), investment: moneyText(investmentAfter) };
  return Number(leaderProfitShare)
    ? $st('grid_futures_adjust_params_confirm_subTitle3', {
        ...texts,
        shareFee: moneyText(leaderProfitShare),
      })
    : $st('grid_futures_adjust_params_confirm_subTitle2', texts);
};

/**
 * Title of the sheet: asks what to do with the profit or loss, if the user can choose. Options with an `errorMsg` are listed, but
 * can't be selected.
 */
export const adviceTitle = (
  options: readonly AdjustOption[],
  selectedOption: AdjustOption | undefined,
): string => {
  const isUnavailable = (type: AdjustParamsActionType) =>
    options.some(({ actionType, errorMsg }) => actionType === type && errorMsg !== undefined);
  // There is no choice with a single option, or if a profit can only be left out.
  if (options.length === 1 || isUnavailable(reinvestProfit))
    return $st('grid_futures_adjust_params_advise_single_option_title');
  const selectedType = selectedOption?.actionType;
  if (selectedType === withoutReinvesting || selectedType === reinvestProfit)
    return $st('grid_futures_adjust_params_profit_with_investment_title');
  // Says that the bot needs more money.
  if (isUnavailable(deductLoss)) return $st('grid_futures_can_not_adjust_directly_title1');
  // Asks about the loss: grids with a profit have the two options above.
  return $st('grid_futures_adjust_params_recommend_title1');
};
