import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { checkInfoReasonWhenAdjusting as adjustmentRejectionText } from '@/bot/change/reasons';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { dueToLeaderAtWithdrawal } from '@/bot/copy/amountDueToLeader';
import { AdjustParamsActionType, AdjustParamsCheckReason, AdjustParamsType } from '@/bot/futuresGrid/terms';
import { reinvestableProfitOf } from '@/bot/profit/settledProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AdjustCheckInfo, type AdjustParams, checkAdjustParams } from './adjustRequest';

// When the user changes the price range of a running futures grid, its profit or loss so far can become part of the investment, and
// the new range can need more funds. These functions find out which options the user has:
//
// - If the new range needs more funds, `WithInvestment` adds investment. `WithInvestmentAndMargin` adds only margin, despite its name.
// - If the grid has a profit, `ProfitWithInvestment` reinvests it, and `ProfitDirect` leaves it out.
// - If the grid has a loss, `Direct` deducts it from the investment, which is called a reset. `NoResetDirect` keeps the original
//   investment instead.

const { Direct, NoResetDirect, ProfitDirect, ProfitWithInvestment, WithInvestment, WithInvestmentAndMargin } =
  AdjustParamsActionType;

/** A way to apply a new range. Amounts are in the quote coin. */
export interface AdjustOption {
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

const { MARGIN_NOT_ENOUGH: marginTooLow, LESS_THAN_MIN_INVESTMENT: investmentTooLow } =
  AdjustParamsCheckReason;
/** Reserve for price changes until the request arrives. */
const priceReserve = 1.01;
const amountDecimals = 8;

/** The rejection can be resolved by adding funds. */
const canBeToppedUp = ({ reason }: AdjustCheckInfo) => reason === marginTooLow || reason === investmentTooLow;

/** Minimum amount to add, to reach the minimum investment or the required margin. 0 if the new range needs no more funds. */
const missingAmountOf = (info: AdjustCheckInfo): SafeDecimal => {
  if (info.check_result || !canBeToppedUp(info)) return new SafeDecimal(0);
  // Despite its name, `min_investment` is an amount to add, too, and not the total.
  const amountToAdd = info.reason === investmentTooLow ? info.min_investment : info.additional_investment;
  const missing = new SafeDecimal(amountToAdd ?? Number.NaN).times(priceReserve);
  return missing.toDecimalPlaces(amountDecimals, SafeDecimal.ROUND_CEIL);
};

/** Funds that the new range needs, with an error if the balance is too low for them. */
const addedFundsOf = (info: AdjustCheckInfo, balance: string) => {
  const missing = missingAmountOf(info);
  const isBalanceTooLow = missing.greaterThan(balance);
  // If the position lacks margin, only margin is added: more investment would enlarge the position, which then needs even more.
  if (info.reason === marginTooLow)
    return {
      investment: '0',
      extraMargin: missing.toFixed(),
      errorMsg: isBalanceTooLow ? $st('trade_error_balance_not_enough') : undefined,
    };
  return {
    investment: missing.toFixed(),
    extraMargin: '0',
    errorMsg: isBalanceTooLow ? adjustmentRejectionText({ reason: investmentTooLow }) : undefined,
  };
};

/** Whether a change that was rejected may be possible without reinvesting the profit. */
const canDoWithoutProfit = ({ reason, recommend }: AdjustCheckInfo) => {
  const isInvestmentTooLarge = reason === AdjustParamsCheckReason.GREATE_THAN_MAX_INVESTMENT;
  // `recommend`: the server could recommend better parameters. The app doesn't request them, but offers to leave the profit out.
  return isInvestmentTooLarge || Boolean(recommend);
};

/** Whether any option is available, even if the plain change was rejected. */
export const hasAdjustOptions = (info: AdjustCheckInfo): boolean =>
  info.check_result || canBeToppedUp(info) || canDoWithoutProfit(info);

interface PreviewedChange extends Pick<OptionsContext, 'bot' | 'checkInfo' | 'balance'> {
  /** The preview is for the option `NoResetDirect`. */
  noResetInvestment?: boolean;
}

/** Available options, derived from the server's preview of the change (`checkInfo`). */
export const getAdjustParamsOptions = ({
  bot,
  checkInfo,
  balance,
  noResetInvestment = false,
}: PreviewedChange): AdjustOptions => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const profit = grid ? reinvestableProfitOf(grid) : new SafeDecimal(0);
  const hasProfit = profit.greaterThan(0);
  // A lack of funds is no rejection: the options then add the missing funds.
  const isRejected = !checkInfo.check_result && !canBeToppedUp(checkInfo);
  const rejectionText = isRejected ? adjustmentRejectionText({ reason: checkInfo.reason }) : undefined;
  // The preview was for a change that reinvests the profit. The user may still be able to change the range without that.
  const hasAlternative = hasProfit && canDoWithoutProfit(checkInfo);
  if (isRejected && !hasAlternative) return { optionInfos: [], errorMsg: rejectionText };

  const addedFunds = addedFundsOf(checkInfo, balance);
  const option = (actionType: AdjustParamsActionType): AdjustOption => ({
    actionType,
    ...addedFunds,
    totalProfit: profit.toFixed(),
    leaderProfitShare: hasProfit ? dueToLeaderAtWithdrawal(bot, profit).toFixed() : '0',
  });
  if (noResetInvestment) return { optionInfos: [option(NoResetDirect)] };
  if (Number(addedFunds.extraMargin) !== 0) return { optionInfos: [option(WithInvestmentAndMargin)] };
  if (Number(addedFunds.investment) !== 0) return { optionInfos: [option(WithInvestment)] };
  if (!hasProfit) return { optionInfos: [option(Direct)] };
  // The rejection, if any, only applies to reinvesting the profit.
  return {
    optionInfos: [option(ProfitDirect), { ...option(ProfitWithInvestment), errorMsg: rejectionText }],
  };
};

/**
 * All options for a new range. `resetOptions` are those of the preview that the caller has requested. If the grid has a loss,
 * `noResetOptions` contain the alternative without a reset of the investment. It needs a preview of its own. If that fails, only this
 * alternative is missing.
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
  const noResetOptions = getAdjustParamsOptions({ ...context, checkInfo, noResetInvestment: true });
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
  const change = { ...range, type: AdjustParamsType.adjust_params, is_reinvest: true };
  const addedFunds = { quote_investment: investment, extra_margin_amount: extraMargin };
  switch (actionType) {
    case Direct:
    case ProfitWithInvestment:
      return change;
    case ProfitDirect:
      return { ...change, is_reinvest: false };
    case WithInvestment:
      return { ...change, quote_investment: investment };
    case WithInvestmentAndMargin:
      return { ...change, ...addedFunds };
    case NoResetDirect:
      return { ...change, ...addedFunds, no_reset_investment: true };
  }
};
