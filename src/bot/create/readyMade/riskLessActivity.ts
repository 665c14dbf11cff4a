import { forkJoin, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { gridV4FuturesAI } from '@/bot/futuresGrid/suggestions';
import { isPositive } from '@/bot/isPositive';
import { dataOf, textOf, timeOf, toNumberOrNaN } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, given, hosts, question } from '@/network/request/ask';
import { isRecord } from '@/network/values';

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

/** One of the two grids of a hedge. */
export interface OfferedLeg {
  leverage: number;
  /** In shown prices. */
  range: { top: string; bottom: string; row: string };
  gridType: string;
  /** In USDT. */
  quote_investment: string;
}

/** A rising and a falling grid on one pair, ready-made; either may be missing. */
export interface HedgeActivity
  extends
    Partial<Record<HedgeSide, OfferedLeg>>,
    Pick<RiskLessConfig, 'base' | 'quote' | 'copy_type' | 'copy_from' | 'start_time' | 'end_time'> {}

/** What an activity offers: one of these. */
interface Offer {
  activity?: RiskLessConfig;
  hedgeActivity?: HedgeActivity;
}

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

const rangeOf = ({ top, bottom, row }: Fields) => ({
  top: textOf(top) ?? '',
  bottom: textOf(bottom) ?? '',
  row: textOf(row) ?? '',
});

/** A grid with its money: leverage and range are its own, or what is suggested now for the risk that the activity names. */
const shapeFor = (
  { base, quote, ai_param_option = 'fix' }: Fields,
  grid: Fields,
  trend: GridFuturesTrend,
): Observable<Omit<OfferedLeg, 'gridType'>> => {
  const quote_investment = textOf(grid.quote_investment);
  // Nobody can start a grid without its user knowing what it costs.
  if (!isPositive(quote_investment)) return failed('unknown activity');
  if (ai_param_option === 'fix') {
    const [leverage, range] = [toNumberOrNaN(grid.leverage), rangeOf(grid)];
    const isWhole = [leverage, ...Object.values(range)].every(isPositive);
    return isWhole ? of({ leverage, range, quote_investment }) : failed('unknown activity');
  }
  return gridV4FuturesAI({ base: String(base), quote: String(quote), type: trend }).pipe(
    switchMap((options) => {
      const leverage = leverageOfRisk[String(ai_param_option)];
      const option = options.find((one) => one.leverage === leverage);
      if (!option) return failed('nothing is suggested with this leverage');
      const { high_for_ui: top, low_for_ui: bottom, grid_count } = option;
      const range = { top, bottom, row: String(grid_count) };
      return of({ leverage: option.leverage, range, quote_investment });
    }),
  );
};

const aboutOf = (data: Fields) => ({
  base: String(data.base),
  quote: String(data.quote),
  copy_type: textOf(data.copy_type) ?? '',
  copy_from: textOf(data.copy_from) ?? 'unknown',
  start_time: timeOf(data.start_time),
  end_time: timeOf(data.end_time),
});

const hedgeIn = (data: Fields): Observable<Offer> => {
  const legs = hedgeSides.flatMap((side) => {
    const grid = data[side];
    if (!isRecord(grid)) return [];
    const leg = shapeFor(data, grid, GridFuturesTrend[side]).pipe(
      map((shape): OfferedLeg => ({
        ...shape,
        gridType: textOf(grid.grid_type) ?? 'arithmetic',
      })),
    );
    return [[side, leg] as const];
  });
  if (!legs.length) return failed('unknown activity');
  return forkJoin(Object.fromEntries(legs)).pipe(
    map(({ long, short }) => ({ hedgeActivity: { ...aboutOf(data), long, short } })),
  );
};

const completed = (data: Fields): Observable<Offer> => {
  const { trend, hm_order_type } = data;
  if (hm_order_type === ExchangeOrderType.gridV4FuturesHedgeGrid) return hedgeIn(data);
  if (hm_order_type !== ExchangeOrderType.gridV4Futures || !isTrend(trend)) return failed('unknown activity');
  return shapeFor(data, data, trend).pipe(
    map((shape) => ({
      activity: {
        ...aboutOf(data),
        ...shape,
        trend,
        bonus_task_id: textOf(data.bonus_task_id),
      },
    })),
  );
};

/** What an activity offers, with the range that holds now. */
export const useRiskLessActivity = (asked: RiskLessAsked) =>
  useQuery({
    key: ['riskLessActivity', asked],
    ask: () =>
      question(`${hosts().tradingBotApiHost}/future_grid_v4/activity/`, given({ ...asked })).pipe(
        map(dataOf),
        switchMap(completed),
      ),
    enabled: asked.copy_type !== undefined,
  });
