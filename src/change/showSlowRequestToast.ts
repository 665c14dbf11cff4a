import { first, interval, scan } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showToast } from '@/component/toast/toasts';
import { minute } from '@/network/clock/spans';

/** Seconds without a response before the toast appears. */
const waitLimit = 4;
/** Milliseconds. Longer than any request timeout. */
const maxDuration = 2 * minute;

/**
 * Shows a toast if a response is slow. Returns a function that hides it. `isInFront`: whether the page of the request is visible.
 * The wait is counted from 0 again after a visit to another page.
 */
export const showSlowRequestToast = (isInFront: () => boolean): (() => void) => {
  let hide: (() => void) | undefined;
  const waiting = interval(1000)
    .pipe(
      scan((seconds) => (isInFront() ? seconds + 1 : 0), 0),
      first((seconds) => seconds === waitLimit),
    )
    .subscribe(() => {
      hide = showToast($st('change_waiting'), 'top', maxDuration);
    });
  return () => {
    waiting.unsubscribe();
    hide?.();
  };
};
