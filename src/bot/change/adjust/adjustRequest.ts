import { postChange } from '@/bot/change/changeBot';
import { fetchGridPreview, requirePriceText } from '@/bot/change/gridPreview';
import { triggerDirection } from '@/bot/change/requestPrices';
import { previewFields, type PreviewInfo } from '@/bot/change/useChangePreview';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { defineRecord, text } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Fields, omitEmptyFields } from '@/network/request/requests';

/**
 * How the user adjusts a running futures grid. Prices refer to the traded pair. `type` is one of:
 *
 * - `adjust_params`: applies immediately. Sets a new range (`top`, `bottom`, `row`), adds funds, or both.
 * - `invest_in_trigger`: adds `quote_investment` when the price reaches `condition`. Can't change the range, the
 *   extra margin or the reinvestment.
 */
export interface AdjustParams {
  type: AdjustParamsType;
  /** Added investment in the quote coin. */
  quote_investment?: string;
  /** Added margin in the quote coin. Unlike an investment, it doesn't change the position. */
  extra_margin_amount?: string;
  top?: string;
  bottom?: string;
  /** Number of grids. */
  row?: string | number;
  /** The range was recommended. */
  is_recommend?: boolean;
  /**
   * Whether the grid's profit or loss so far becomes part of the investment: a profit is added, a loss deducted. `undefined` if the
   * user only adds funds.
   */
  is_reinvest?: boolean;
  /** Only for grids with a loss: it isn't deducted from the investment, whatever `is_reinvest` says. */
  no_reset_investment?: boolean;
  /** Trigger price at which funds are added. */
  condition?: string;
  /** "reinvest" if reinvesting profit is the only change. `is_reinvest` is then true, too. The server misspells "scene". */
  adjust_params_sence?: string;
  /** Fraction of the price. */
  slippage?: string;
  /** Not set at present. */
  invest_coin?: string;
}

const readAdjustCheck = defineRecord({
  ...previewFields,
  /** Limits for the added investment. */
  min_investment: text(),
  max_investment: text(),
  /** How the added funds are split: the investment is traded with, the extra margin is a reserve. */
  estimate_investment: text(),
  estimate_extra_margin: text(),
  /** Missing margin, if the reason of the rejection is `MARGIN_NOT_ENOUGH`. */
  additional_investment: text(),
  quote_investment_after: text(),
  /** The server can recommend better parameters. */
  recommend: { read: Boolean },
});
export type AdjustCheckInfo = Partial<ReturnType<typeof readAdjustCheck>> & PreviewInfo;

/** Fields of a change that applies immediately. */
const immediateFieldsOf = (params: AdjustParams): Fields => {
  const { top, bottom, row, extra_margin_amount, is_recommend, is_reinvest, no_reset_investment } = params;
  return {
    top,
    bottom,
    row: row === undefined ? undefined : Number(row),
    extra_margin_amount: extra_margin_amount || '0',
    is_recommend,
    // The server requires this flag, but expects `no_reset_investment` only if it is true.
    is_reinvest: is_reinvest ?? false,
    no_reset_investment: no_reset_investment ? true : undefined,
  };
};

/** Fields of funds that are added at a trigger price, which can't change the range. */
const triggerFieldsOf = ({ condition }: AdjustParams, currentPrice: string): Fields =>
  condition ? { condition, condition_direction: triggerDirection(condition, currentPrice) } : {};

/** Request body of an adjustment. */
export const adjustBody = (params: AdjustParams, currentPrice: string): Fields => {
  const { type, quote_investment, adjust_params_sence, slippage, invest_coin } = params;
  return omitEmptyFields({
    type,
    quote_investment: quote_investment || '0',
    // The server always requires this flag. It only allows an `extra_margin_amount`, and has no effect without one.
    extra_margin: true,
    open_price: currentPrice,
    adjust_params_sence,
    slippage,
    invest_coin,
    ...(type === AdjustParamsType.adjust_params && immediateFieldsOf(params)),
    ...(type === AdjustParamsType.invest_in_trigger && triggerFieldsOf(params, currentPrice)),
  });
};

export const adjustParamsAPI = (
  { orderId, open_price, ...params }: AdjustParams & { orderId: string; open_price: string },
  requestId?: string,
) =>
  postChange(
    { id: orderId, orderType: 'future_grid_v4' },
    'adjust_params',
    adjustBody(params, open_price),
    requestId,
  );

/** Calculates the result of an adjustment without applying it. */
export const checkAdjustParams = (id: string, params: AdjustParams, openPrice?: Numeric) =>
  fetchGridPreview(
    id,
    'adjust_params_check',
    adjustBody(params, requirePriceText(openPrice)),
    readAdjustCheck,
  );
