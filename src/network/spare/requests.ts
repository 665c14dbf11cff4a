// Spare: belongs to the interface of this area, but no page uses it at present.

import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { defer, type Observable, tap } from 'rxjs';
import { useQuery } from '@/network/query/useQuery';
import { observableStore } from '@/network/store/observableStore';
import { isRecord, toText } from '@/network/values';

// No page uses this code, but it belongs to the interface of the network layer, so keep it. For new requests, call `useQuery`,
// which caches responses and returns errors.

interface Options<Params, Result> {
  requestApi: (params: Params) => Observable<Result>;
  requestParams: Params;
  /** Sends no request while false. */
  shouldRequest?: boolean;
  /** Merges changes of the parameters within `wait` milliseconds into one request. `leading` sends the first one at once. */
  debounceOptions?: { wait?: number; leading?: boolean };
  onSuccess?: (result: Result) => void;
  onError?: (error: unknown) => void;
}

/** Returns the parameters once they have been unchanged for `wait` milliseconds. */
const useSettled = <Params>(params: Params, { wait = 0, leading = false } = {}) => {
  const [settled, setSettled] = useState<{ text: string; params: Params }>();
  const lastTime = useRef(0);
  const settle = useEffectEvent((changed: string) => {
    lastTime.current = Date.now();
    setSettled({ text: changed, params });
  });
  const text = JSON.stringify(params);
  useEffect(() => {
    const isDue = leading && Date.now() - lastTime.current > wait;
    const timer = setTimeout(() => settle(text), isDue ? 0 : wait);
    return () => clearTimeout(timer);
  }, [text, wait, leading]);
  return settled;
};

/** Requests data for a single view, initially and whenever the parameters change. */
export const useBaseRequest = <Params, Result>(options: Options<Params, Result>) => {
  const { requestApi, requestParams, shouldRequest = true, debounceOptions, onSuccess, onError } = options;
  const settled = useSettled(requestParams, debounceOptions);
  const { data, error, errorUpdatedAt, isFetching, refetch } = useQuery({
    key: ['base request', useId(), settled?.text],
    queryFn: () => defer(() => requestApi(settled ? settled.params : requestParams)).pipe(tap(onSuccess)),
    enabled: shouldRequest && settled !== undefined,
    keepPreviousData: true,
  });
  const reportError = useEffectEvent(() => onError?.(error));
  useEffect(() => {
    if (errorUpdatedAt) reportError();
  }, [errorUpdatedAt]);
  return { result: data, error: error ?? undefined, loading: isFetching, refresh: () => void refetch() };
};

/** Removes a response that `requestWithCache` has stored under this key. `useBaseRequest` stores none. */
export const cleanRequestCache = (key: string) => observableStore.removeItem(key);

export const ErrorUtils = {
  transErrorToString: (error: unknown): string => {
    if (!error) return 'no error message';
    return typeof error === 'string' ? error : isRecord(error) ? toText(error) : String(error);
  },
};
