import { map, type Observable } from 'rxjs';
import { toCandle } from '@/market/quotation/LiveCandle';
import { dataOf, recordsOf } from '@/network/answer/fields';
import { second } from '@/network/clock/spans';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import type { Candle } from './Candle';

interface CandleQuery {
  market: string;
  base: string;
  quote: string;
  /** The code of the candles' length. */
  interval: string;
  /** In milliseconds. */
  start: number;
  end: number;
  /** As whom the service counts the question. */
  from?: 'app' | 'web';
}

const toSeconds = (time: number) => Math.max(0, Math.floor(time / second));

/** The candles that begin between two times, the oldest first. */
export const requestCandles = ({ start, end, ...query }: CandleQuery): Observable<Candle[]> =>
  Network.get({
    url: `${hosts().klineHost}/query_unite_candle_data`,
    data: { from: 'app', ...query, start: toSeconds(start), end: toSeconds(end) },
  }).pipe(
    map((reply) => {
      const sent = recordsOf(dataOf(reply).history_price);
      const candles = sent.flatMap((candle) => toCandle(candle) ?? []);
      // A pair whose candles can't be read has traded all the same.
      if (sent.length > 0 && candles.length === 0) throw malformedReplyError(reply);
      return candles;
    }),
  );
