/*
 * Runs an observable request for a React component and returns its latest result, error and
 * loading flag. The effect starts a timer, the timer subscribes through `ask`, and the answer
 * updates the state before the matching callback runs.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Observable } from 'rxjs';

interface Options<Params, Result> {
  requestApi: (params: Params) => Observable<Result>;
  requestParams: Params;
  /** Holds the request back while false. */
  shouldRequest?: boolean;
  /** Folds quick changes of the parameters into one request; with `leading` the first is made at once. */
  debounceOptions?: { wait?: number; leading?: boolean };
  onSuccess?: (result: Result) => void;
  onError?: (error: unknown) => void;
}

/** Asks when the view is shown and each time the parameters change. */
export const useBaseRequest = <Params, Result>(options: Options<Params, Result>) => {
  const { requestApi, requestParams, shouldRequest = true, debounceOptions, onSuccess, onError } = options;
  const [answer, setAnswer] = useState<{ result?: Result; error?: unknown; loading: boolean }>({
    loading: false,
  });
  const lastRequest = useRef(0);
  const { wait = 0, leading = false } = debounceOptions ?? {};
  // Compares parameters by content, so an equal object created by the next render causes no new
  // request.
  const paramsKey = JSON.stringify(requestParams);

  // An effect event sees the latest parameters and callbacks without making them dependencies of
  // the effect.
  const ask = useEffectEvent((_changedParams: string) => {
    lastRequest.current = Date.now();
    setAnswer((last) => ({ ...last, error: undefined, loading: true }));
    return requestApi(requestParams).subscribe({
      next: (result) => {
        setAnswer({ result, loading: false });
        onSuccess?.(result);
      },
      error: (error: unknown) => {
        setAnswer((last) => ({ ...last, error, loading: false }));
        onError?.(error);
      },
    });
  });

  useEffect(() => {
    if (!shouldRequest) return undefined;
    let request: { unsubscribe: () => void } | undefined;
    // With `leading` and a `wait` of 300, a change 400 ms after the last request is sent at once,
    // but one after 100 ms waits another 300.
    const isDue = leading && Date.now() - lastRequest.current > wait;
    const timer = setTimeout(
      () => {
        request = ask(paramsKey);
      },
      isDue ? 0 : wait,
    );
    return () => {
      clearTimeout(timer);
      // Otherwise a late answer for old parameters could replace the new one.
      request?.unsubscribe();
    };
  }, [shouldRequest, paramsKey, wait, leading]);

  return answer;
};
