/*
 * Loads an activity that offers a preset futures grid and turns the raw response into a
 * `RiskLessConfig`. `useRiskLessActivity` sends the query, and `completed` checks and reads the
 * response. Unless the activity has fixed parameters, a second request then supplies the leverage
 * and the range. Responses that can't be used end in an error instead of a partial config.
 */
import { of, switchMap, throwError } from 'rxjs';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { gridV4FuturesAI } from '@/bot/futuresGrid/requests/suggestions';
import { useQuery } from '@/network/query/useQuery';
import { numberOf, textOf } from '@/trade_api/orders/fields';
import { type Fields, given, hosts, question } from '@/trade_api/requests';

/** A futures grid that the exchange offers ready-made for a while. */
export interface RiskLessConfig {
  base: string;
  quote: string;
  trend: GridFuturesTrend;
  leverage: number;
  /** In shown prices. */
  range: { top: string; bottom: string; row: string };
  /** In USDT. */
  quote_investment: string;
  /** The task whose bonus pays for it; without one the user does. */
  bonus_task_id?: string;
  copy_type: string;
  copy_from: string;
  start_time: number;
  end_time: number;
}

/**
 * Both fields are part of the query key, so each combination is loaded separately. Nothing is
 * requested until `copy_type` is set.
 */
export interface RiskLessAsked {
  channel?: string;
  copy_type?: string;
}

/** The leverage of the risks that an activity can name. */
const leverageOfRisk: Partial<Record<string, number>> = { cons: 5, robust: 10, radical: 15 };
const isTrend = (value: unknown): value is GridFuturesTrend => String(value) in GridFuturesTrend;

/** The activity has not started. */
export const notStarted = 22;

const failed = (message: string) => throwError(() => ({ code: -1, message }));

const completed = (data: Fields) => {
  const { base, quote, trend, hm_order_type, ai_param_option = 'fix' } = data;
  // Comes before the fields are read, so another order type or an unknown trend never becomes a
  // config.
  if (hm_order_type !== ExchangeOrderType.gridV4Futures || !isTrend(trend)) return failed('unknown activity');
  const config: RiskLessConfig = {
    base: String(base),
    quote: String(quote),
    trend,
    leverage: numberOf(data.leverage),
    range: { top: textOf(data.top) ?? '', bottom: textOf(data.bottom) ?? '', row: textOf(data.row) ?? '' },
    quote_investment: textOf(data.quote_investment) ?? '0',
    bonus_task_id: textOf(data.bonus_task_id),
    copy_type: textOf(data.copy_type) ?? '',
    copy_from: textOf(data.copy_from) ?? 'unknown',
    start_time: numberOf(data.start_time),
    end_time: numberOf(data.end_time),
  };
  if (ai_param_option === 'fix') return of(config);
  // Only leverage and range are replaced, both from the same option, as they belong together.
  // Investment, bonus and times remain those of the activity.
  return gridV4FuturesAI({ base: config.base, quote: config.quote, type: trend }).pipe(
    switchMap((options) => {
      // For "robust", this searches for the option with leverage 10. A risk that isn't in the
      // table gives undefined, which leads to the error below.
      const leverage = leverageOfRisk[String(ai_param_option)];
      const option = options.find((one) => one.leverage === leverage);
      if (!option) return failed('nothing is suggested with this leverage');
      const { high_for_ui: top, low_for_ui: bottom, grid_count } = option;
      return of({
        ...config,
        leverage: option.leverage,
        range: { top, bottom, row: String(grid_count) },
      });
    }),
  );
};

/** What an activity offers, with the range that holds now. */
export const useRiskLessActivity = (asked: RiskLessAsked) =>
  useQuery({
    key: ['riskLessActivity', asked],
    // Chaining `completed` into the query keeps it loading until the suggested range has arrived,
    // too.
    ask: () =>
      question<Fields>(`${hosts().tradingBotApiHost}/future_grid_v4/activity/`, given({ ...asked })).pipe(
        switchMap(completed),
      ),
    enabled: asked.copy_type !== undefined,
  });
