import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { AdjustOption } from '@/bot/change/adjust/rangeOptions';
import { AdjustParamsActionType } from '@/bot/futuresGrid/terms';
import { marginFormat } from '@/market/pair/marginFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Texts for the options to apply a new range.

const { Direct, NoResetDirect, ProfitDirect, ProfitWithInvestment } = AdjustParamsActionType;

const estimated = (text: string) => `${text} (${$st('estimate_title')})`;

export const titleOfOption = (
  { actionType, investment, extraMargin, totalProfit, leaderProfitShare }: AdjustOption,
  quote: string,
  num: FormatNum,
): string => {
  const added = new SafeDecimal(investment).plus(extraMargin);
  if (actionType === ProfitDirect) return $st('grid_futures_adjust_params_option_profit_direct_title');
  if (actionType === ProfitWithInvestment)
    return estimated(
      $st('grid_futures_adjust_params_option_profit_with_investment_title', {
        investment: num(new SafeDecimal(totalProfit).minus(leaderProfitShare), marginFormat(quote)),
        quote,
      }),
    );
  if (actionType === NoResetDirect && !added.greaterThan(0)) return $st('running_adjust_keep_title');
  return added.greaterThan(0)
    ? estimated($st('grid_futures_adjust_params_reinvest_title', { value: num(added), quote }))
    : $st('grid_futures_adjust_params_direct_adjust_title');
};

/** Describes the investment after the change. */
export const meaningOfOption = (
  { actionType, investment, totalProfit, leaderProfitShare }: AdjustOption,
  invested: Numeric,
  quote: string,
  num: FormatNum,
): string => {
  const cost = new SafeDecimal(invested);
  const money = (value: Numeric) => num(value, { ...marginFormat(quote), coin: quote });
  if (actionType === ProfitDirect)
    return $st('grid_futures_adjust_params_confirm_subTitle1', { investment: money(cost) });
  const profit = new SafeDecimal(totalProfit).minus(leaderProfitShare);
  const after = cost.plus(investment).plus(actionType === NoResetDirect ? 0 : profit);
  if (actionType === NoResetDirect)
    return $st('running_adjust_keeps_investment', { investment: money(after) });
  const texts = { profit: money(profit), investment: money(after) };
  return Number(leaderProfitShare)
    ? $st('grid_futures_adjust_params_confirm_subTitle3', { ...texts, shareFee: money(leaderProfitShare) })
    : $st('grid_futures_adjust_params_confirm_subTitle2', texts);
};

/** Title of the sheet with the options. */
export const adviceTitle = (
  options: readonly AdjustOption[],
  chosen: AdjustOption | undefined,
  totalProfitPercent: Numeric,
  num: FormatNum,
): string => {
  const isUnavailable = (type: AdjustParamsActionType) =>
    options.some(({ actionType, errorMsg }) => actionType === type && errorMsg !== undefined);
  if (options.length === 1 || isUnavailable(ProfitWithInvestment))
    return $st('grid_futures_adjust_params_advise_single_option_title');
  if (chosen?.actionType === ProfitDirect || chosen?.actionType === ProfitWithInvestment)
    return $st('grid_futures_adjust_params_profit_with_investment_title');
  if (isUnavailable(Direct)) return $st('grid_futures_can_not_adjust_directly_title1');
  const value = num(new SafeDecimal(totalProfitPercent).abs(), { precision: 2, rounding: 'up' });
  return $st('grid_futures_adjust_params_recommend_title1', { value });
};
