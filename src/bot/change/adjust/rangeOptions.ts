import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { checkInfoReasonWhenAdjusting as adjustmentRejectionText } from '@/bot/change/reasons';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { leaderProfitShare } from '@/bot/copy/amountDueToLeader';
import { AdjustParamsActionType, AdjustParamsCheckReason, AdjustParamsType } from '@/bot/futuresGrid/terms';
import { reinvestableProfitOf } from '@/bot/profit/settledProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AdjustCheckInfo, type AdjustParams, checkAdjustParams } from './adjustRequest';

// When the user changes the price range of a running futures grid, its profit or loss so far can become part of the investment, and
// the new range can need more funds. These functions find out which options the user has.

/** A way to apply a new range. Amounts are in the quote coin. */
export interface AdjustOption {
  /**
   * - With a profit: `ProfitWithInvestment` reinvests it, `ProfitDirect` doesn't.
   * - With a loss: `Direct` deducts it from the investment, `NoResetDirect` keeps the original investment.
   * - With too little money: `WithInvestment` adds investment, `WithInvestmentAndMargin` adds margin only.
   */
  actionType: AdjustParamsActionType;
  /** Added investment. */
  investment: string;
  extraMargin: string;
  /** Profit or loss so far that the grid hasn't paid out, and the leader's share of a profit. */
  totalProfit: string;
  leaderProfitShare: string;
  /** Set if this option isn't available. */
  errorMsg?: string;
}
export interface AdjustOptions {
  optionInfos: AdjustOption[];
  /** Set if no option is available. */
  errorMsg?: string;
}

export interface Range {
  top: string;
  bottom: string;
  /** Number of price levels. */
  row: string | number;
}

interface OptionsContext extends Range {
  bot: ExchangeOrder;
  /** Preview of a plain range change, requested with `is_reinvest: true`. */
  checkInfo: AdjustCheckInfo;
  /** Available balance in the quote coin; "NaN" if unknown, in which case only the server checks it. */
  balance: string;
}

const marginTooLow = AdjustParamsCheckReason.MARGIN_NOT_ENOUGH;
/** Reserve for price changes until the request arrives. */
const priceReserve = 1.01;
const amountDecimals = 8;

/** Minimum amount to add, to reach the minimum investment or the required margin. */
const missingFunds = ({ reason, min_investment, additional_investment }: AdjustCheckInfo) => {
  const isTooSmall = reason === AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT;
  // Both are amounts to add, not totals.
  const received = isTooSmall ? min_investment : additional_investment;
  const missing = new SafeDecimal(received ?? Number.NaN).times(priceReserve);
  return missing.toDecimalPlaces(amountDecimals, SafeDecimal.ROUND_CEIL);
};

/** The rejection can be resolved by adding funds. */
const canBeToppedUp = ({ reason }: AdjustCheckInfo) =>
  reason === marginTooLow || reason === AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT;

/**
 * Whether a change that was rejected may be possible without reinvesting the profit: the investment would be too large, or the
 * server could recommend other settings (`recommend`), which the app doesn't request.
 */
const canDoWithoutProfit = ({ reason, recommend }: AdjustCheckInfo) =>
  reason === AdjustParamsCheckReason.GREATE_THAN_MAX_INVESTMENT || Boolean(recommend);

/** Whether any option is available, even if the plain change was rejected. */
export const hasAdjustOptions = (info: AdjustCheckInfo): boolean =>
  info.check_result || canBeToppedUp(info) || canDoWithoutProfit(info);

/**
 * Available options, derived from the server's preview of the change (`checkInfo`). `keepsInvestment`: the preview is for a
 * change that keeps the original investment in spite of a loss.
 */
export const getAdjustParamsOptions = (
  { bot, checkInfo, balance }: Pick<OptionsContext, 'bot' | 'checkInfo' | 'balance'>,
  keepsInvestment = false,
): AdjustOptions => {
  const { reason, check_result } = checkInfo;
  const grid = bot.exchangeGridV4FuturesOrder;
  const profit = grid ? reinvestableProfitOf(grid) : new SafeDecimal(0);
  const hasProfit = profit.greaterThan(0);
  const needsFunds = !check_result && canBeToppedUp(checkInfo);
  // Set if the change was rejected for a reason that more funds don't resolve.
  const rejectionText = check_result || needsFunds ? undefined : adjustmentRejectionText({ reason });
  // If the change was rejected because of the reinvested profit, the user can still change the range without reinvesting it.
  const isRejectionFinal = !hasProfit || !canDoWithoutProfit(checkInfo);
  if (rejectionText !== undefined && isRejectionFinal) return { optionInfos: [], errorMsg: rejectionText };
  const missing = needsFunds ? missingFunds(checkInfo) : new SafeDecimal(0);
  // If the position lacks margin, only margin is added: more investment would enlarge the position, which then needs even more.
  const needsMargin = reason === marginTooLow;
  const lowFundsText = () =>
    needsMargin
      ? $st('trade_error_balance_not_enough')
      : adjustmentRejectionText({ reason: AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT });
  const balanceProblem = missing.greaterThan(balance) ? lowFundsText() : undefined;
  const option = (actionType: AdjustParamsActionType): AdjustOption => ({
    actionType,
    investment: needsMargin ? '0' : missing.toFixed(),
    extraMargin: needsMargin ? missing.toFixed() : '0',
    totalProfit: profit.toFixed(),
    leaderProfitShare: hasProfit ? leaderProfitShare(bot, profit).toFixed() : '0',
    // The preview was for a change that reinvests the profit, so its rejection applies to that option only.
    errorMsg: actionType === AdjustParamsActionType.ProfitWithInvestment ? rejectionText : balanceProblem,
  });
  const types = AdjustParamsActionType;
  if (keepsInvestment) return { optionInfos: [option(types.NoResetDirect)] };
  if (!missing.isZero())
    return {
      optionInfos: [option(needsMargin ? types.WithInvestmentAndMargin : types.WithInvestment)],
    };
  return {
    optionInfos: hasProfit
      ? [option(types.ProfitDirect), option(types.ProfitWithInvestment)]
      : [option(types.Direct)],
  };
};

/**
 * All options for a new range. `resetOptions` are those of the preview that the caller has requested. If the grid has a loss, they
 * deduct it from the investment. `noResetOptions` then contain the alternative, which keeps the original investment. It needs a
 * preview of its own. If that fails, only this alternative is missing.
 */
export const getAdjustParamsOptionsWithNoReset = async ({ top, bottom, row, ...context }: OptionsContext) => {
  const { bot } = context;
  const resetOptions = getAdjustParamsOptions(context);
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid || !reinvestableProfitOf(grid).isNegative()) return { resetOptions, noResetOptions: null };
  const request = getNoResetCheckReq({ top, bottom, row });
  const checkInfo = await firstValueFrom(checkAdjustParams(bot.id, request, requireLatestPrice(bot))).catch(
    () => undefined,
  );
  if (!checkInfo) return { resetOptions, noResetOptions: null };
  const keepsInvestment = true;
  const noResetOptions = getAdjustParamsOptions({ ...context, checkInfo }, keepsInvestment);
  return { resetOptions, noResetOptions };
};

/** Checks a new range that keeps the original investment. */
export const getNoResetCheckReq = (range: Range): AdjustParams => ({
  ...range,
  type: AdjustParamsType.adjust_params,
  // Has no effect, as `no_reset_investment` overrides it.
  is_reinvest: true,
  no_reset_investment: true,
});

/** Request parameters of the chosen option. */
export const paramsOfOption = (
  { actionType, investment, extraMargin }: AdjustOption,
  range: Range,
): AdjustParams => {
  const types = AdjustParamsActionType;
  const keepsInvestment = actionType === types.NoResetDirect;
  // `NoResetDirect` sends both amounts, as it can need either investment or margin. The other one is then 0.
  const sendsMargin = keepsInvestment || actionType === types.WithInvestmentAndMargin;
  const sendsInvestment = sendsMargin || actionType === types.WithInvestment;
  return {
    ...range,
    type: AdjustParamsType.adjust_params,
    is_reinvest: actionType !== types.ProfitDirect,
    ...(sendsInvestment && { quote_investment: investment }),
    ...(sendsMargin && { extra_margin_amount: extraMargin }),
    ...(keepsInvestment && { no_reset_investment: true }),
  };
};
