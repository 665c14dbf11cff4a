import { map } from 'rxjs';
import { arePricesLive } from '@/bot/arePricesLive';
import { invalidForm } from '@/bot/invalidForm';
import type { Check } from '@/change/checks';

/** What a change was judged by when its button was pressed. */
export interface Judged {
  /** The pairs at whose latest prices it was. */
  pairs: Parameters<typeof arePricesLive>[0];
  /** What is wrong with it whenever this is called, in words; nothing where all is well. */
  problemNow: () => string | undefined;
}

/**
 * The check that judges a change by the prices of now: the price may have passed a stop by then, which would end the bot at once.
 */
export const judgeNow =
  ({ pairs, problemNow }: Judged): Check =>
  () =>
    arePricesLive(pairs).pipe(
      map(() => {
        const problem = problemNow();
        if (problem !== undefined) throw invalidForm(problem);
      }),
    );
