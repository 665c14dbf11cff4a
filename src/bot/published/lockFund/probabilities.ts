import { map } from 'rxjs';
import { dataOf, recordsOf, toNumberOrNaN } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';

/** How grids have ended that were held for so long. */
export interface Probability {
  days: number;
  /** Of what was invested, on average: 0.05 for 5%. */
  gain: number;
  /** How many of a hundred had a profit. */
  percent: number;
}

export const profitProbabilities = (): Question<Probability[]> => ({
  key: ['lockFundProbabilities'],
  ask: () =>
    Network.getCDN(`${hosts().CONFIG_HOST}/eb_profit_probability.json`).pipe(
      map((file) =>
        recordsOf(dataOf(file).rows)
          .map(({ days, gain, probability }) => ({
            days: toNumberOrNaN(days),
            gain: toNumberOrNaN(gain),
            percent: Math.min(100, Math.max(0, toNumberOrNaN(probability))),
          }))
          // Without these two a row says nothing.
          .filter(({ days, percent }) => days > 0 && percent >= 0),
      ),
    ),
});

const thirds = ['low', 'middle', 'high'] as const;

/** How far each third of a bar is filled, and in which one the filling ends. */
export const thirdsOf = (percent: number) => {
  const end = (percent / 100) * 3;
  const last = Math.max(0, Math.ceil(end) - 1);
  return thirds.map((key, i) => ({ key, fill: Math.min(1, Math.max(0, end - i)), isEnd: i === last }));
};
