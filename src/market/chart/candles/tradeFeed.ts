import { distinctUntilChanged, map, mergeMap, switchMap, timer } from 'rxjs';
import { getMaxTimeRange } from '@/market/chart/klineInterval';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import type { PairItem } from '@/market/quotation/PairItem';
import {
  type Data,
  defineRecord,
  numberOrNaN,
  time as timeField,
  toRecordList,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import type { Candle } from './Candle';
import type { CandleFeed } from './CandleFeed';

/** Milliseconds between updates: twice per second, so that no second is skipped. */
const updateInterval = second / 2;

interface PricePoint {
  /** Milliseconds. */
  timestamp: number;
  price: number;
}

const readPoint: (trade: Data) => PricePoint = defineRecord({ timestamp: timeField(), price: numberOrNaN() });

const pointsOf = (trades: unknown) =>
  toRecordList(trades)
    .map(readPoint)
    .filter(({ timestamp, price }) => timestamp > 0 && price > 0);

const candleOfSecond = (time: number, price: number): Candle => ({
  time: Math.floor(time / second) * second,
  open: price,
  high: price,
  low: price,
  close: price,
});

/** Returns one candle per second with the price of the last trade, oldest first. Starts with the first trade. */
export const candlesPerSecond = (trades: readonly PricePoint[], start: number, end: number): Candle[] => {
  const sorted = trades.toSorted((a, b) => a.timestamp - b.timestamp);
  const seconds: Candle[] = [];
  let next = 0;
  for (let time = Math.floor(start / second) * second; time <= end; time += second) {
    // Moves `next` to the first trade after this second. The trade before it has the last price.
    while ((sorted[next]?.timestamp ?? Infinity) < time + second) next += 1;
    const last = sorted[next - 1];
    if (last) seconds.push(candleOfSecond(time, last.price));
  }
  return seconds;
};

/** Provides candles of one second, built from single trades, as the server has none that short. */
export const tradeFeed = ({ market, base, quote }: PairItem): CandleFeed => ({
  load: ({ interval, start, end }) =>
    Network.get({
      url: `${hosts().botTradeHost}/kline/smart_trades_history`,
      data: {
        base,
        quote,
        // Starts earlier, as an illiquid pair's price can come from a much older trade.
        start_time: Math.floor(start - getMaxTimeRange(interval)),
        end_time: Math.floor(end),
      },
    }).pipe(
      map((trades) => {
        const data = candlesPerSecond(pointsOf(trades), start, end);
        return { data, hasMore: data.length > 0, quote, interval };
      }),
    ),
  // Requests only the latest trade.
  live: () =>
    getGlobalQuotationSocketMgr()
      .getTradesWebSocket()
      .getTradesObservable({ market, base, quote }, 1)
      .pipe(
        mergeMap((trades) => trades.slice(0, 1)),
        // Repeats the latest price, so that seconds without trades get a candle, too.
        switchMap(({ price }) => timer(0, updateInterval).pipe(map(() => candleOfSecond(now(), price)))),
        distinctUntilChanged((last, next) => last.time === next.time && last.close === next.close),
      ),
});
