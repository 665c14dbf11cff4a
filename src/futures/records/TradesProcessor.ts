import { catchError, map, type Observable, of } from 'rxjs';
import { Interval } from '@/market/chart/Interval';
import { requestCandles } from '@/market/chart/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { Network } from '@/network/request/Network';
import { useQuery } from '@/network/query/useQuery';
import { recordsOf } from '@/trade_api/orders/fields';
import { type Fields, hosts } from '@/trade_api/requests';
import type { UserTrade } from '../oneClick/SimpleFuturesAPI';
import { useCurrentUserTrades } from './userTrades';

export interface PricePoint {
  /** In milliseconds. */
  timestamp: number;
  price: number;
  /** The side of the user's trades at that time, or "both". */
  type?: string;
}

/** Where a line of prices comes from. One that can't be had is empty. */
export const TradesAPI = {
  getHistory: (query: Fields): Observable<PricePoint[]> =>
    Network.get<unknown>({ url: `${hosts().botTradeHost}/kline/smart_trades_history`, data: query }).pipe(
      map((trades) =>
        recordsOf(trades)
          .map(({ timestamp, price }) => ({ timestamp: Number(timestamp), price: Number(price) }))
          .toSorted((a, b) => a.timestamp - b.timestamp),
      ),
      catchError(() => of([])),
    ),
  getKlineHistory: (query: Parameters<typeof requestCandles>[0]): Observable<PricePoint[]> =>
    requestCandles(query).pipe(
      map((candles) => candles.map(({ time, close }) => ({ timestamp: time, price: close }))),
      catchError(() => of([])),
    ),
};

/** Marks the points of a line at which the user has traded. Each stands for the time up to halfway to its neighbours. */
const mergedWithCurrentUserTrades = (
  points: PricePoint[],
  trades: readonly UserTrade[],
  step: number,
): PricePoint[] => {
  const middle = (point: PricePoint, neighbour: PricePoint | undefined, reach: number) =>
    neighbour?.timestamp ? (point.timestamp + neighbour.timestamp) / 2 : point.timestamp + reach;
  let place = points.length - 1;
  for (const { timestamp, side } of trades.toReversed()) {
    let point = points[place];
    while (point && timestamp <= middle(point, points[place - 1], -2 * step)) {
      place -= 1;
      point = points[place];
    }
    if (!point) break;
    if (timestamp > middle(point, points[place + 1], 2 * step)) continue;
    point.type = point.type === undefined || point.type === side ? side : 'both';
  }
  return points;
};

/** The highest and the lowest point of the last stretch of a line; of equal ones the newest. */
const getRenderData = (points: readonly PricePoint[], window: number) => {
  const newest = points.at(-1);
  if (!newest) return undefined;
  let [maxPoint, minPoint] = [newest, newest];
  for (const point of points.toReversed()) {
    if (newest.timestamp - point.timestamp > window) break;
    if (point.price > maxPoint.price) maxPoint = point;
    else if (point.price < minPoint.price) minPoint = point;
  }
  return { maxPoint, minPoint, maxYAxis: maxPoint.price, minYAxis: minPoint.price };
};

const minute = 60_000;
const day = 1440 * minute;
interface Line {
  /** What it covers. */
  window: number;
  /** Between two of its points. */
  step: number;
  /** The server's name of its candles; single trades without it. */
  candles?: string;
}
const dayLine: Line = { window: day, step: 5 * minute, candles: '5m' };
const lines: Partial<Record<Interval, Line>> = {
  [Interval.latestTrade]: { window: 5 * minute, step: 1000 },
  [Interval.hour]: { window: 60 * minute, step: minute, candles: '1m' },
  [Interval.day]: dayLine,
  [Interval.day_7]: { window: 7 * day, step: 60 * minute, candles: '1h' },
  [Interval.month]: { window: 30 * day, step: 240 * minute, candles: '4h' },
  [Interval.year]: { window: 365 * day, step: day, candles: '1d' },
};

interface Drawn {
  base: string;
  quote: string;
  range: Interval;
  enabled?: boolean;
}

/** A pair's line of prices with the user's trades on it, and the ends of its axis. */
const useTradeLineData = ({ base, quote, range, enabled = true }: Drawn) => {
  const { window, step, candles } = lines[range] ?? dayLine;
  const line = useQuery({
    key: ['tradeLine', base, quote, window],
    ask: () => {
      const [start, end] = [now() - window, now()];
      return candles
        ? TradesAPI.getKlineHistory({
            market: getDefaultExchange(),
            base,
            quote,
            interval: candles,
            start: Math.floor(start / 1000),
            end: Math.floor(end / 1000),
          })
        : TradesAPI.getHistory({ base, quote, start_time: start, end_time: end });
    },
    enabled: enabled && base !== '' && quote !== '',
    pollEvery: Math.max(step, 5000),
  });
  const trades = useCurrentUserTrades({ base, quote }, enabled);
  const isOfPair = trades?.base === base && trades.quote === quote;
  // The line itself is shared: only its copy is marked.
  const points = mergedWithCurrentUserTrades(
    (line.data ?? []).map((point) => ({ ...point })),
    isOfPair ? trades.value : [],
    step,
  );
  return { points, renderData: getRenderData(points, window), isLoading: line.isLoading };
};

export const TradesProcessor = { mergedWithCurrentUserTrades, getRenderData, useTradeLineData };
