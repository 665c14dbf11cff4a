import type { AxiosRequestConfig, AxiosResponse } from 'axios';
import { Observable } from 'rxjs';
import { httpClient } from '@/platform/httpClient';

/** One request to a server. It is sent on subscription, and given up when nobody waits for it any more. */
export const send = (request: AxiosRequestConfig): Observable<AxiosResponse<unknown>> =>
  new Observable((subscriber) => {
    const abort = new AbortController();
    httpClient.request({ ...request, signal: abort.signal }).then(
      (response) => {
        subscriber.next(response);
        subscriber.complete();
      },
      (error: unknown) => subscriber.error(error),
    );
    return () => abort.abort();
  });
