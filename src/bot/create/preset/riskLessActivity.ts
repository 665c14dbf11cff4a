import { forkJoin, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { gridV4FuturesAI } from '@/bot/futuresGrid/suggestions';
import { isPositive } from '@/bot/isPositive';
import { toNumberOrNaN, toOptionalText, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

// For a limited time, a campaign offers a ready-made bot, a futures grid or a hedge of two, whose settings the user can't change.
// "Risk-less activity" is the name of the campaign's page.

/** The futures grid of a campaign. */
export interface RiskLessConfig {
  base: string;
  quote: string;
  trend: GridFuturesTrend;
  leverage: number;
  /** Displayed prices, and in `row` the number of grids. */
  range: { top: string; bottom: string; row: string };
  /** Amount in USDT. */
  quote_investment: string;
  /** Task whose bonus pays for the grid. If undefined, the user pays. */
  bonus_task_id?: string;
  /** These two name the campaign as the source of the new bot. They aren't related to copying a leader. */
  copy_type: string;
  copy_from: string;
  /** Milliseconds. `NaN` if there is no limit. */
  start_time: number;
  end_time: number;
}

/** One of the grids in a preset hedge. */
export interface PresetGrid {
  leverage: number;
  /** Displayed prices, and in `row` the number of grids. */
  range: { top: string; bottom: string; row: string };
  gridType: string;
  /** Amount in USDT. */
  quote_investment: string;
}

/** A preset hedge. One of its grids can be missing. */
export interface HedgeActivity
  extends
    Partial<Record<HedgeSide, PresetGrid>>,
    Pick<RiskLessConfig, 'base' | 'quote' | 'copy_type' | 'copy_from' | 'start_time' | 'end_time'> {}

/** Exactly one of them is set. */
interface CampaignBot {
  activity?: RiskLessConfig;
  hedgeActivity?: HedgeActivity;
}

/** Parameters of the link that opened the campaign's page. They are passed on to the server. */
export interface RiskLessQuery {
  channel?: string;
  /** Identifies the campaign. */
  copy_type?: string;
}

/** Leverage by risk level of a campaign. */
const leverageOfRisk: Partial<Record<string, number>> = { cons: 5, robust: 10, radical: 15 };
const isTrend = (value: unknown): value is GridFuturesTrend => String(value) in GridFuturesTrend;

/** The server's error code for a campaign that has not started. */
export const campaignNotStartedCode = 22;

const failWith = (message: string) => throwError(() => ({ code: -1, message }));

const rangeOf = ({ top, bottom, row }: Fields) => ({
  top: toOptionalText(top) ?? '',
  bottom: toOptionalText(bottom) ?? '',
  row: toOptionalText(row) ?? '',
});

/**
 * Investment, leverage and range of a grid: fixed by the campaign, or currently suggested for its risk level. `grid`: the part of
 * the campaign's record that describes the grid. Only hedges have such parts; otherwise, it is the whole record.
 */
const loadGrid = (
  { base, quote, ai_param_option = 'fix' }: Fields,
  grid: Fields,
  trend: GridFuturesTrend,
): Observable<Omit<PresetGrid, 'gridType'>> => {
  const quote_investment = toOptionalText(grid.quote_investment);
  // Required, as the user has to see what the grid costs.
  if (!isPositive(quote_investment)) return failWith('unknown activity');
  if (ai_param_option === 'fix') {
    const [leverage, range] = [toNumberOrNaN(grid.leverage), rangeOf(grid)];
    const isComplete = [leverage, ...Object.values(range)].every(isPositive);
    return isComplete ? of({ leverage, range, quote_investment }) : failWith('unknown activity');
  }
  return gridV4FuturesAI({ base: String(base), quote: String(quote), type: trend }).pipe(
    switchMap((options) => {
      const leverage = leverageOfRisk[String(ai_param_option)];
      const option = options.find((suggestion) => suggestion.leverage === leverage);
      if (!option) return failWith('nothing is suggested with this leverage');
      const { high_for_ui: top, low_for_ui: bottom, grid_count } = option;
      const range = { top, bottom, row: String(grid_count) };
      return of({ leverage: option.leverage, range, quote_investment });
    }),
  );
};

const commonFieldsOf = (data: Fields) => ({
  base: String(data.base),
  quote: String(data.quote),
  copy_type: toOptionalText(data.copy_type) ?? '',
  copy_from: toOptionalText(data.copy_from) ?? 'unknown',
  start_time: toTimestamp(data.start_time),
  end_time: toTimestamp(data.end_time),
});

const loadHedge = (data: Fields): Observable<CampaignBot> => {
  const grids = hedgeSides.flatMap((side) => {
    const grid = data[side];
    if (!isRecord(grid)) return [];
    const presetGrid = loadGrid(data, grid, GridFuturesTrend[side]).pipe(
      map((settings): PresetGrid => ({
        ...settings,
        gridType: toOptionalText(grid.grid_type) ?? 'arithmetic',
      })),
    );
    return [[side, presetGrid] as const];
  });
  if (!grids.length) return failWith('unknown activity');
  return forkJoin(Object.fromEntries(grids)).pipe(
    map(({ long, short }) => ({ hedgeActivity: { ...commonFieldsOf(data), long, short } })),
  );
};

const loadCampaignBot = (data: Fields): Observable<CampaignBot> => {
  const { trend, hm_order_type } = data;
  if (hm_order_type === ExchangeOrderType.gridV4FuturesHedgeGrid) return loadHedge(data);
  if (hm_order_type !== ExchangeOrderType.gridV4Futures || !isTrend(trend))
    return failWith('unknown activity');
  return loadGrid(data, data, trend).pipe(
    map((settings) => ({
      activity: {
        ...commonFieldsOf(data),
        ...settings,
        trend,
        bonus_task_id: toOptionalText(data.bonus_task_id),
      },
    })),
  );
};

/** The preset bot of a campaign, with its current range. */
export const useRiskLessActivity = (activityQuery: RiskLessQuery) =>
  useQuery({
    key: ['riskLessActivity', activityQuery],
    queryFn: () =>
      sendQuery(
        `${hosts().tradingBotApiHost}/future_grid_v4/activity/`,
        omitEmptyFields({ ...activityQuery }),
      ).pipe(map(toRecordOrEmpty), switchMap(loadCampaignBot)),
    enabled: activityQuery.copy_type !== undefined,
  });
