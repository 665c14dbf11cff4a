import { map, type Observable } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { toCandle } from '../../quotation/LiveCandle';
import type { Candle } from './Candle';

interface CandleQuery {
  market: string;
  base: string;
  quote: string;
  /** The code of the candles' length. */
  interval: string;
  /** In seconds. */
  start: number;
  end: number;
}

/** The candles that begin between two times, the oldest first. */
export const requestCandles = (query: CandleQuery): Observable<Candle[]> =>
  Network.get<unknown>({
    url: `${getTradeDependencyInstance().getRunTimeHost().klineHost}/query_unite_candle_data`,
    data: { ...query, from: 'web' },
  }).pipe(
    map((reply) => {
      const sent: unknown = isRecord(reply) ? reply.history_price : undefined;
      return Array.isArray(sent) ? sent.flatMap((candle) => toCandle(candle) ?? []) : [];
    }),
  );
