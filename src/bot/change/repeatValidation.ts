import { map } from 'rxjs';
import { invalidFormError } from '@/bot/invalidFormError';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import type { Check } from '@/change/checks';

/** A validation to repeat before sending. */
export interface Validation {
  /** Pairs whose latest prices it uses. */
  pairs: Parameters<typeof verifyLivePrices>[0];
  /** Returns the current error text. Undefined if the change is valid. */
  problemNow: () => string | undefined;
}

/**
 * Repeats a validation at the current prices. A stop that the price has passed in the meantime would close the bot immediately.
 */
export const repeatValidation =
  ({ pairs, problemNow }: Validation): Check =>
  () =>
    verifyLivePrices(pairs).pipe(
      map(() => {
        const problem = problemNow();
        if (problem !== undefined) throw invalidFormError(problem);
      }),
    );
