import { map } from 'rxjs';
import { toNumberOrNaN, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

// Lock-fund grids are grid bots that are meant to run for long. The page of a published one shows how often such grids made a
// profit in the past, by their running time.

/** Past results of grids that ran for a number of days. */
export interface Probability {
  days: number;
  /** Average return: 0.05 is 5%. */
  gain: number;
  /** Percentage of the grids with a profit. */
  percent: number;
}

export const profitProbabilities = (): ServerQuery<Probability[]> => ({
  key: ['lockFundProbabilities'],
  queryFn: () =>
    Network.getCDN(`${hosts().CONFIG_HOST}/eb_profit_probability.json`).pipe(
      map((file) =>
        toRecordList(toRecordOrEmpty(file).rows)
          .map(({ days, gain, probability }) => ({
            days: toNumberOrNaN(days),
            gain: toNumberOrNaN(gain),
            percent: Math.min(100, Math.max(0, toNumberOrNaN(probability))),
          }))
          // Skip incomplete rows.
          .filter(({ days, percent }) => days > 0 && percent >= 0),
      ),
    ),
});

const thirds = ['low', 'middle', 'high'] as const;

/** The page draws `percent` as a bar of three parts. `fill`: from 0 to 1. `isEnd`: the bar's pointer is in this part. */
export const thirdsOf = (percent: number) => {
  const filledThirds = (percent / 100) * 3;
  const last = Math.max(0, Math.ceil(filledThirds) - 1);
  return thirds.map((key, i) => ({
    key,
    fill: Math.min(1, Math.max(0, filledThirds - i)),
    isEnd: i === last,
  }));
};
