import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { botUrl } from '@/trade_api/bots/botPaths';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { askWithBody, type Fields, given, hosts, question } from '@/trade_api/requests';
import { type Bot, postChange } from '../../change/changeBot';
import { directionTo } from '../../latestPrice';
import { AdjustParamsType, PauseResumeType } from '../terms';
import type { CheckInfo } from '../../change/useCheck';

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

export interface AdjustCheckInfo extends CheckInfo {
  /** Of what may be added. */
  min_investment?: string;
  max_investment?: string;
  estimate_investment?: string;
  estimate_extra_margin?: string;
  /** What is missing. */
  additional_investment?: string;
  quote_investment_after?: string;
  recommend?: unknown;
}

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
      extra_margin_amount,
      is_recommend,
      is_reinvest: is_reinvest === true,
      no_reset_investment: no_reset_investment || undefined,
    }),
    ...(type === AdjustParamsType.invest_in_trigger &&
      condition && { condition, condition_direction: directionTo(condition, open_price) }),
  });
};

const gridUrl = (id: string, check: string) => `${hosts().tradingBotApiHost}/future_grid_v4/${id}/${check}/`;
const check = <Info = CheckInfo>(url: string, body: Fields): Observable<Info> =>
  askWithBody<Info>(url, body, { authType: AuthType.Access });

const withPrice = (open_price: Numeric | undefined): string => {
  if (!new SafeDecimal(open_price).greaterThan(0)) throw { code: -1, message: 'no open price' };
  return new SafeDecimal(open_price).toFixed();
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
  check<AdjustCheckInfo>(gridUrl(id, 'adjust_params_check'), adjustBody(params, withPrice(openPrice)));

interface PauseQuestion {
  type: PauseResumeType;
  trigger_pause_price_up?: Numeric;
  trigger_pause_price_down?: Numeric;
}

export const pauseResumeCheckAPI = (
  bot: Pick<ExchangeOrder, 'id' | 'innerStatus'>,
  { type, trigger_pause_price_up, trigger_pause_price_down }: PauseQuestion,
  openPrice?: Numeric,
) => {
  const open_price = withPrice(openPrice);
  const isPaused = bot.innerStatus === OrderInnerStatus.paused;
  const isPausing = type === PauseResumeType.pause;
  if (isPaused === isPausing) throw { code: isPausing ? -100 : -101, message: 'Local: order status invalid' };
  return check(
    gridUrl(bot.id, 'pause_resume_check'),
    given({
      type,
      open_price,
      trigger_pause_price_up: FormatNumStr(trigger_pause_price_up),
      trigger_pause_price_down: FormatNumStr(trigger_pause_price_down),
    }),
  );
};

/** What can move out of a grid, and where it would be liquidated then. */
export interface TransferCheckInfo extends CheckInfo {
  max_amount?: string;
}

export const DWMarginParamsCheckAPI = (query: {
  orderId: string;
  type: 'in' | 'out';
  open_price: string;
  extra_margin: string;
}) => {
  const { orderId, ...body } = query;
  return check<TransferCheckInfo>(gridUrl(orderId, 'margin_transfer_check'), body);
};

export const withDrawProfitCheckAPI = ({
  orderId,
  ...body
}: {
  orderId: string;
  open_price: string;
  profit: string;
}) => check<TransferCheckInfo>(gridUrl(orderId, 'profit_transfer_check'), body);

export interface LeverageCheckInfo extends CheckInfo {
  /** What leaves the account for the bot, or comes back with a minus. */
  delta_quote_investment?: string;
}
export const leverageCheckAPI = (id: string, leverage: string) =>
  check<LeverageCheckInfo>(gridUrl(id, 'leverage_check'), { leverage });

export interface ReduceParams {
  /** Of the position, in its base coin. */
  amount: string;
  /** The price at which it is given back. */
  condition?: string;
  condition_direction?: string;
  /** The user knows that nothing would come back. */
  skip_loss_check?: boolean;
}
export interface ReduceCheckInfo extends CheckInfo {
  min_amount?: string;
  max_amount?: string;
  /** What leaves the grid, what that part has gained or lost, and what reaches the account. */
  estimate_investment?: string;
  estimate_pnl?: string;
  estimate_return?: string;
}
const reduceBody = (params: ReduceParams) => given({ skip_loss_check: true, ...params });

type ReduceRequest = ReduceParams & { orderId: string };

export const reducePositionCheckAPI = ({ orderId, ...params }: ReduceRequest, orderType: Bot['orderType']) =>
  question<ReduceCheckInfo>(botUrl('pages', orderType, `${orderId}/reduce_check/`), reduceBody(params));

export const reducePositionAPI = (
  { orderId, ...params }: ReduceRequest,
  orderType: Bot['orderType'],
  once?: string,
) => postChange({ id: orderId, orderType }, 'reduce', reduceBody(params), once);
