import { map } from 'rxjs';
import { arePricesLive } from '@/bot/arePricesLive';
import { invalidForm } from '@/bot/invalidForm';
import type { Check } from '@/change/checks';

/** A validation to repeat before sending. */
export interface Validation {
  /** Pairs whose latest prices it uses. */
  pairs: Parameters<typeof arePricesLive>[0];
  /** Returns the current error text. Undefined if the change is valid. */
  problemNow: () => string | undefined;
}

/**
 * Repeats a validation at the current prices. A stop that the price has passed in the meantime would close the bot immediately.
 */
export const repeatValidation =
  ({ pairs, problemNow }: Validation): Check =>
  () =>
    arePricesLive(pairs).pipe(
      map(() => {
        const problem = problemNow();
        if (problem !== undefined) throw invalidForm(problem);
      }),
    );
