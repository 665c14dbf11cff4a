import type { Observable } from 'rxjs';
import type { KlineInterval } from '@/market/chart/klineInterval';
import type { Candle, KlineData } from './Candle';

/** Where the candles of a chart come from that are not the exchange's own. */
export interface CandleFeed {
  /** Those of a stretch of time, in milliseconds. The last one may still be open. */
  load: (asked: { interval: KlineInterval; start: number; end: number }) => Observable<KlineData>;
  /** The newest ones, as they change. */
  live: (interval: KlineInterval) => Observable<Candle>;
}
