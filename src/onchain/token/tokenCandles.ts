import { useMemo, useState } from 'react';
import { catchError, EMPTY, exhaustMap, map, mergeAll, timer } from 'rxjs';
import type { Candle } from '@/market/chart/candles/Candle';
import type { CandleFeed } from '@/market/chart/candles/CandleFeed';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TokenCandle } from '@/onchain/records/tokenDetail';
import { WalletAccountService } from '@/onchain/requests';

const minPrecision = 2;

/** Decimals needed to distinguish similar prices: prices below 0.1 keep four significant digits. */
export const getPrecision = (value: Numeric): number => {
  const price = new SafeDecimal(value);
  // 1 for 0.05, and 2 for 0.005.
  const zeros = price.decimalPlaces() - price.precision();
  return zeros > 0 ? zeros + 4 : minPrecision;
};

/** Converts candles for the chart, and returns the decimals of their prices. Candles without a price are omitted. */
export const cleanKlineData = (candles: readonly TokenCandle[]): { data: Candle[]; precision: number } => {
  const data = candles
    .map(({ time, open, high, low, close, volume }) => ({
      time,
      open: Number(open || NaN),
      high: Number(high || NaN),
      low: Number(low || NaN),
      close: Number(close || NaN),
      ...(volume && { volume: Number(volume) }),
    }))
    .filter(({ open, high, low, close }) => [open, high, low, close].every(Number.isFinite));
  const closes = data.map(({ close }) => close);
  const extremes = closes.length ? [Math.max(...closes), Math.min(...closes)] : [];
  return { data, precision: Math.max(minPrecision, ...extremes.map(getPrecision)) };
};

/** Below ten US dollars, two decimals would show the same label for different prices on the axis. */
const axisPrecision = (data: readonly Candle[]): number =>
  data.some(({ close }) => close < 10) ? 4 : minPrecision;

/** Milliseconds between two blocks, and between two live updates. */
export const blockTime = 12_000;

/** Candles per live update: the current one, and the last closed one, which may have changed after the previous update. */
const liveCount = 2;

/**
 * Chart data of a token from the wallet's service. `onPrecision` is called with the decimals of the price axis after each load.
 * `rest` of an interval is its code in requests.
 */
export const tokenFeed = (token_address: string, onPrecision: (precision: number) => void): CandleFeed => ({
  load: ({ interval, start, end }) => {
    const count = Math.ceil((end - start) / getTimeSpan(interval)) + 1;
    // The server excludes `end`, but the chart needs the candle that starts there.
    return WalletAccountService.getTokenCandles(token_address, interval.rest, Math.floor(end) + 1, count)
      .queryFn()
      .pipe(
        map((candles) => {
          const { data, precision } = cleanKlineData(candles);
          onPrecision(Math.max(precision, axisPrecision(data)));
          // Only an empty page means that there are no earlier candles.
          return { data, hasMore: data.length > 0, quote: 'USD', interval };
        }),
      );
  },
  live: ({ rest }) =>
    timer(blockTime, blockTime).pipe(
      exhaustMap(() =>
        WalletAccountService.getTokenCandles(token_address, rest, undefined, liveCount)
          .queryFn()
          .pipe(
            map((candles) => cleanKlineData(candles).data),
            catchError(() => EMPTY),
          ),
      ),
      mergeAll(),
    ),
});

/** Chart data of a token, and the decimals of its prices. */
export const useTrelmKlineData = (token_address: string) => {
  const [precision, setPrecision] = useState(minPrecision);
  const feed = useMemo(
    () => tokenFeed(token_address, (next) => setPrecision((current) => Math.max(current, next))),
    [token_address],
  );
  return { feed, precision };
};
