import { postChange } from '@/bot/change/changeBot';
import { checkGrid, withPrice } from '@/bot/change/checkGrid';
import { checkFields, type CheckInfo } from '@/bot/change/useChangePreview';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { directionTo } from '@/bot/latestPrice';
import { defineRecord, text } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Fields, given } from '@/network/request/ask';

/** Another range, more money, or both. Prices are those of the traded pair. */
export interface AdjustParams {
  type: AdjustParamsType;
  /** What is added, in the quote coin. */
  quote_investment?: string;
  extra_margin_amount?: string;
  top?: string;
  bottom?: string;
  row?: string | number;
  /** The range was recommended. */
  is_recommend?: boolean;
  /** What has been gained or lost becomes investment. */
  is_reinvest?: boolean;
  /** The investment stays what it is, whatever has been lost. */
  no_reset_investment?: boolean;
  /** The price at which money is added. */
  condition?: string;
  adjust_params_sence?: string;
  slippage?: string;
  invest_coin?: string;
}

const readAdjustCheck = defineRecord({
  ...checkFields,
  /** Of what may be added. */
  min_investment: text(),
  max_investment: text(),
  estimate_investment: text(),
  estimate_extra_margin: text(),
  /** What is missing. */
  additional_investment: text(),
  quote_investment_after: text(),
  /** Whether the servers know something better. */
  recommend: { read: Boolean },
});
export type AdjustCheckInfo = Partial<ReturnType<typeof readAdjustCheck>> & CheckInfo;

/** What an adjustment says to the servers. */
export const adjustBody = (params: AdjustParams, open_price: string): Fields => {
  const { type, quote_investment, condition, slippage, invest_coin } = params;
  const { top, bottom, row, extra_margin_amount, is_recommend, is_reinvest, no_reset_investment } = params;
  return given({
    type,
    quote_investment: quote_investment || '0',
    extra_margin: true,
    open_price,
    adjust_params_sence: params.adjust_params_sence,
    slippage,
    invest_coin,
    ...(type === AdjustParamsType.adjust_params && {
      top,
      bottom,
      row: row === undefined ? row : Number(row),
      extra_margin_amount: extra_margin_amount || '0',
      is_recommend,
      is_reinvest: is_reinvest === true,
      no_reset_investment: no_reset_investment || undefined,
    }),
    ...(type === AdjustParamsType.invest_in_trigger &&
      condition && { condition, condition_direction: directionTo(condition, open_price) }),
  });
};

export const adjustParamsAPI = (
  { orderId, open_price, ...params }: AdjustParams & { orderId: string; open_price: string },
  once?: string,
) =>
  postChange(
    { id: orderId, orderType: 'future_grid_v4' },
    'adjust_params',
    adjustBody(params, open_price),
    once,
  );

/** What an adjustment would come to. Its own path, for the other one changes the bot. */
export const checkAdjustParams = (id: string, params: AdjustParams, openPrice?: Numeric) =>
  checkGrid(id, 'adjust_params_check', adjustBody(params, withPrice(openPrice)), readAdjustCheck);
