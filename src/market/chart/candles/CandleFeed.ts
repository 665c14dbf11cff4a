import type { Observable } from 'rxjs';
import type { IntervalCodes } from '@/market/chart/klineInterval';
import type { Candle, KlineData } from './Candle';

/** Source of candles that the exchange itself doesn't provide. */
export interface CandleFeed {
  /** Loads a time range, in milliseconds. The last candle may still be open. */
  load: (range: { interval: IntervalCodes; start: number; end: number }) => Observable<KlineData>;
  /** Emits updates of the newest candles. */
  live: (interval: IntervalCodes) => Observable<Candle>;
}
