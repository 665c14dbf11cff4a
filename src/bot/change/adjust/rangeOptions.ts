import { firstValueFrom } from 'rxjs';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import { AdjustParamsActionType, AdjustParamsCheckReason, AdjustParamsType } from '@/bot/futuresGrid/terms';
import { openPriceOf } from '@/bot/latestPrice';
import { keptGainOf } from '@/bot/profit/futuresGridProfit';
import { leadersPartOf } from '@/bot/profit/leadersShare';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AdjustCheckInfo, type AdjustParams, checkAdjustParams } from './adjustRequest';

/** One way in which a grid can get its new range. Amounts are in the quote coin. */
export interface AdjustOption {
  actionType: AdjustParamsActionType;
  /** What is added for it. */
  investment: string;
  extraMargin: string;
  /** What the grid has gained or lost so far and still has, and how much of a gain is its leader's. */
  totalProfit: string;
  leaderProfitShare: string;
  /** Why this way is closed. */
  errorMsg?: string;
}
export interface AdjustOptions {
  optionInfos: AdjustOption[];
  /** Why there is no way at all. */
  errorMsg?: string;
}

export interface Range {
  top: string;
  bottom: string;
  row: string | number;
}

interface Asked extends Range {
  bot: ExchangeOrder;
  /** The answer to a plain change of the range: `is_reinvest` true. */
  checkInfo: AdjustCheckInfo;
  /** What the user can spend, in the quote coin; "NaN" where that isn't known. */
  balance: string;
}

const noMoney = AdjustParamsCheckReason.MARGIN_NOT_ENOUGH;
/** The price moves on until the request is there. */
const room = 1.01;
const moneyDecimals = 8;

/** What has to be added at least: the rest of the smallest investment, or of the margin that the position needs. */
const missingMoney = ({ reason, min_investment, additional_investment }: AdjustCheckInfo) => {
  const isTooSmall = reason === AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT;
  const told = isTooSmall ? min_investment : additional_investment;
  const missing = new SafeDecimal(told ?? Number.NaN).times(room);
  return missing.toDecimalPlaces(moneyDecimals, SafeDecimal.ROUND_CEIL);
};

/** Money can help. */
const canBePaid = ({ reason }: AdjustCheckInfo) =>
  reason === noMoney || reason === AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT;

/** What is refused together with the profit can be possible without it, or as the servers recommend. */
const canDoWithoutProfit = ({ reason, recommend }: AdjustCheckInfo) =>
  reason === AdjustParamsCheckReason.GREATE_THAN_MAX_INVESTMENT || Boolean(recommend);

/** Whether there may be a way to a new range, whatever the servers have said of the plain one. */
export const hasWays = (info: AdjustCheckInfo): boolean =>
  info.check_result || canBePaid(info) || canDoWithoutProfit(info);

/** The ways that are open to a grid by what the servers have said of its new range. */
export const getAdjustParamsOptions = (
  { bot, checkInfo, balance }: Pick<Asked, 'bot' | 'checkInfo' | 'balance'>,
  noResetInvestment = false,
): AdjustOptions => {
  const { reason, check_result } = checkInfo;
  const grid = bot.exchangeGridV4FuturesOrder;
  const profit = grid ? keptGainOf(grid) : new SafeDecimal(0);
  const hasGained = profit.greaterThan(0);
  const refusal = check_result || canBePaid(checkInfo) ? undefined : checkInfoReasonWhenAdjusting({ reason });
  if (refusal !== undefined && !(hasGained && canDoWithoutProfit(checkInfo)))
    return { optionInfos: [], errorMsg: refusal };
  const missing = check_result || refusal !== undefined ? new SafeDecimal(0) : missingMoney(checkInfo);
  const errorMsg = missing.greaterThan(balance)
    ? checkInfoReasonWhenAdjusting({ reason: AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT })
    : undefined;
  const option = (actionType: AdjustParamsActionType): AdjustOption => {
    const isMargin = actionType === AdjustParamsActionType.WithInvestmentAndMargin;
    return {
      actionType,
      investment: isMargin ? '0' : missing.toFixed(),
      extraMargin: isMargin ? missing.toFixed() : '0',
      totalProfit: profit.toFixed(),
      leaderProfitShare: hasGained ? profit.times(leadersPartOf(bot)).toFixed() : '0',
      errorMsg: actionType === AdjustParamsActionType.ProfitWithInvestment ? refusal : errorMsg,
    };
  };
  const types = AdjustParamsActionType;
  if (noResetInvestment) return { optionInfos: [option(types.NoResetDirect)] };
  if (!missing.isZero())
    return {
      optionInfos: [option(reason === noMoney ? types.WithInvestmentAndMargin : types.WithInvestment)],
    };
  return {
    optionInfos: hasGained
      ? [option(types.ProfitDirect), option(types.ProfitWithInvestment)]
      : [option(types.Direct)],
  };
};

/**
 * The ways to a new range. Only a grid at a loss can also keep its investment: that takes a question of its own, whose
 * failure closes this way and no other.
 */
export const getAdjustParamsOptionsWithNoReset = async ({ top, bottom, row, ...asked }: Asked) => {
  const { bot } = asked;
  const resetOptions = getAdjustParamsOptions(asked);
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid || !keptGainOf(grid).isNegative()) return { resetOptions, noResetOptions: null };
  const request = getNoResetCheckReq({ top, bottom, row });
  const checkInfo = await firstValueFrom(checkAdjustParams(bot.id, request, openPriceOf(bot))).catch(
    () => undefined,
  );
  const noResetOptions = checkInfo ? getAdjustParamsOptions({ ...asked, checkInfo }, true) : null;
  return { resetOptions, noResetOptions };
};

/** Asks whether a grid can have another range while its investment stays. */
export const getNoResetCheckReq = (range: Range): AdjustParams => ({
  ...range,
  type: AdjustParamsType.adjust_params,
  is_reinvest: true,
  no_reset_investment: true,
});

/** What the chosen way says to the servers. */
export const paramsOfOption = (
  { actionType, investment, extraMargin }: AdjustOption,
  range: Range,
): AdjustParams => {
  const types = AdjustParamsActionType;
  const isKept = actionType === types.NoResetDirect;
  const hasMargin = isKept || actionType === types.WithInvestmentAndMargin;
  return {
    ...range,
    type: AdjustParamsType.adjust_params,
    is_reinvest: actionType !== types.ProfitDirect,
    ...((hasMargin || actionType === types.WithInvestment) && { quote_investment: investment }),
    ...(hasMargin && { extra_margin_amount: extraMargin }),
    ...(isKept && { no_reset_investment: true }),
  };
};
