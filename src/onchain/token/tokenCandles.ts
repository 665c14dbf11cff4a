import { useMemo, useState } from 'react';
import { catchError, EMPTY, exhaustMap, map, mergeAll, timer } from 'rxjs';
import type { Candle } from '@/market/chart/candles/Candle';
import type { CandleFeed } from '@/market/chart/candles/CandleFeed';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TokenCandle } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';

const leastPrecision = 2;

/** So many decimals tell a price from its neighbours. */
export const getPrecision = (value: Numeric): number => {
  const price = new SafeDecimal(value);
  const zeros = price.decimalPlaces() - price.precision();
  return zeros > 0 ? zeros + 4 : leastPrecision;
};

/** Candles as a chart draws them, and how many decimals their prices need. Those without a price are left out. */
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
  return { data, precision: Math.max(leastPrecision, ...extremes.map(getPrecision)) };
};

/** Below ten dollars, two decimals would write neighbours on the axis alike. */
const axisPrecision = (data: readonly Candle[]): number =>
  data.some(({ close }) => close < 10) ? 4 : leastPrecision;

/** As often as the chain makes a block. */
export const blockTime = 12_000;

/** The last closed one ends as it ended, before the next one begins. */
const liveCount = 2;

/** The candles of a token, which the wallet knows and not the exchange. */
export const tokenFeed = (token_address: string, tellPrecision: (precision: number) => void): CandleFeed => ({
  load: ({ interval, start, end }) => {
    const count = Math.ceil((end - start) / getTimeSpan(interval)) + 1;
    // What begins at the end is wanted too, which the service leaves out.
    return WalletAccountService.getTokenCandles(token_address, interval.rest, Math.floor(end) + 1, count)
      .ask()
      .pipe(
        map((candles) => {
          const { data, precision } = cleanKlineData(candles);
          tellPrecision(Math.max(precision, axisPrecision(data)));
          // Only an empty page says that there are no older ones.
          return { data, hasMore: data.length > 0, quote: 'USD', interval };
        }),
      );
  },
  live: ({ rest }) =>
    timer(blockTime, blockTime).pipe(
      exhaustMap(() =>
        WalletAccountService.getTokenCandles(token_address, rest, undefined, liveCount)
          .ask()
          .pipe(
            map((candles) => cleanKlineData(candles).data),
            catchError(() => EMPTY),
          ),
      ),
      mergeAll(),
    ),
});

/** Where the chart of a token has its candles from, and how exact their prices are. */
export const useTrelmKlineData = (token_address: string) => {
  const [precision, setPrecision] = useState(leastPrecision);
  const feed = useMemo(
    () => tokenFeed(token_address, (next) => setPrecision((known) => Math.max(known, next))),
    [token_address],
  );
  return { feed, precision };
};
