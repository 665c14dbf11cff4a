import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { defer, type Observable, tap } from 'rxjs';
import { useQuery } from '@/network/query/useQuery';
import { LocalStorage } from '@/network/store/LocalStorage';
import type { StoredKey } from '@/network/store/LocalStorageKey';
import { isRecord, toText } from '@/network/values';

// Spare: pages ask with `useQuery`, which keeps answers and tells failures.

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

/** The parameters, once they have stood still for long enough. */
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

/** A view's own question: asked when the view is shown and each time the parameters change. */
export const useBaseRequest = <Params, Result>(options: Options<Params, Result>) => {
  const { requestApi, requestParams, shouldRequest = true, debounceOptions, onSuccess, onError } = options;
  const settled = useSettled(requestParams, debounceOptions);
  const { data, error, errorUpdatedAt, isFetching, refetch } = useQuery({
    key: ['base request', useId(), settled?.text],
    queryFn: () => defer(() => requestApi(settled ? settled.params : requestParams)).pipe(tap(onSuccess)),
    enabled: shouldRequest && settled !== undefined,
    keepPreviousData: true,
  });
  const tellError = useEffectEvent(() => onError?.(error));
  useEffect(() => {
    if (errorUpdatedAt) tellError();
  }, [errorUpdatedAt]);
  return { result: data, error: error ?? undefined, loading: isFetching, refresh: () => void refetch() };
};

export const cleanRequestCache = (key: StoredKey) => LocalStorage.removeItem(key);

export const ErrorUtils = {
  transErrorToString: (error: unknown): string => {
    if (!error) return 'no error message';
    return typeof error === 'string' ? error : isRecord(error) ? toText(error) : String(error);
  },
};
