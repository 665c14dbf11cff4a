import { map, type Observable } from 'rxjs';
import { toCandle } from '@/market/quotation/Candle';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { second } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import { hosts } from '@/network/request/requests';
import type { Candle } from './Candle';

interface CandleQuery {
  /** Id of the exchange, such as "velkor.v2". */
  market: string;
  base: string;
  quote: string;
  /** Server code of the candle length, such as "1h". */
  interval: string;
  /** Milliseconds, as is `end`. */
  start: number;
  end: number;
  /** Client type for the server's statistics. */
  from?: 'app' | 'web';
}

const toSeconds = (time: number) => Math.max(0, Math.floor(time / second));

/** Loads the candles that start within a time range, oldest first. */
export const requestCandles = ({ start, end, ...query }: CandleQuery): Observable<Candle[]> =>
  Network.get({
    url: `${hosts().klineHost}/query_unite_candle_data`,
    data: { from: 'app', ...query, start: toSeconds(start), end: toSeconds(end) },
  }).pipe(
    map((response) => {
      const records = toRecordList(toRecordOrEmpty(response).history_price);
      const candles = records.flatMap((candle) => toCandle(candle) ?? []);
      // Unreadable candles are an error: an empty list would mean that nothing was traded.
      if (records.length > 0 && candles.length === 0) throw malformedReplyError(response);
      return candles;
    }),
  );
