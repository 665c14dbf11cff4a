import { first, interval, scan } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showToast } from '@/component/toast/toasts';
import { minute } from '@/network/clock/spans';

/** Seconds after which whoever waits for an answer begins to wonder. */
const waitLimit = 4;
/** Milliseconds: longer than any answer is waited for. */
const longest = 2 * minute;

/**
 * Says that an answer is still to come, until the function that it gives is called. While the user types codes on another page, the
 * app waits for them, and not the other way round: that time doesn't count.
 */
export const showSlowRequestToast = (isInFront: () => boolean): (() => void) => {
  let takeAway: (() => void) | undefined;
  const waiting = interval(1000)
    .pipe(
      scan((seconds) => (isInFront() ? seconds + 1 : 0), 0),
      first((seconds) => seconds === waitLimit),
    )
    .subscribe(() => {
      takeAway = showToast($st('change_waiting'), 'top', longest);
    });
  return () => {
    waiting.unsubscribe();
    takeAway?.();
  };
};
