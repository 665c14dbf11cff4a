import { defer, type Observable, retry, tap, throwError, timer } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord, toText } from '@/network/values';

interface RetryOptions {
  name: string;
  /** Maximum number of retries in a row, without a value in between. Unlimited if absent or 0, none if negative. */
  maxRetryCount?: number;
  onRetry?: (count: number, errorText: string) => void;
  /** For connections: milliseconds after which one counts as successful, even if it has emitted nothing. */
  successAfter?: number;
}

/** Code and message only, as errors can contain the request with its tokens. */
const errorTextOf = (error: unknown) => {
  if (!isRecord(error)) return String(error);
  const { code, message } = error;
  return toText({ code, message });
};

/** Repeats failed requests after 1 s, 2 s and so on, up to 10 s. Each success resets the delay. */
export const requestWithRetry = <T>(
  factory: () => Observable<T>,
  { name, maxRetryCount = 0, onRetry, successAfter = Infinity }: RetryOptions,
): Observable<T> =>
  defer(() => {
    let failuresSinceSuccess = 0;
    let earlierFailures = 0;
    let startTime = 0;
    return defer(() => {
      startTime = Date.now();
      return factory();
    }).pipe(
      tap(() => {
        failuresSinceSuccess = 0;
      }),
      retry({
        delay: (error: unknown) => {
          if (Date.now() - startTime >= successAfter) failuresSinceSuccess = 0;
          failuresSinceSuccess += 1;
          const errorText = errorTextOf(error);
          getTradeDependencyInstance().log(
            LogLevel.LEVEL_ERROR,
            'requestWithRetry',
            `requestWithRetry name:${name} retryCount:${failuresSinceSuccess} maxRetryCount:${maxRetryCount} index:${earlierFailures} error:${errorText}`,
          );
          earlierFailures += 1;
          if (maxRetryCount !== 0 && failuresSinceSuccess > maxRetryCount) return throwError(() => error);
          onRetry?.(failuresSinceSuccess, errorText);
          return timer(Math.min(failuresSinceSuccess, 10) * 1000);
        },
      }),
    );
  });
