import { Observable } from 'rxjs';
import { Log } from '@/network/log/Log';
import { collect } from '@/network/report/collector';
import { Constants } from '@/platform/build/constants';
import { HttpError, type HttpReply, type HttpRequest, httpClient } from '@/platform/connection/httpClient';

const addressOf = ({ url }: HttpRequest) => url.split('?', 1)[0] ?? url;

/** Reports duration and status of a request. */
const measure = (request: HttpRequest, start: number, reply?: HttpReply) => {
  const { method = 'GET' } = request;
  const contentType = reply?.headers['content-type'];
  const { deviceId: device_id } = Constants;
  const data = { method, device_id, status: reply?.status ?? 0, contentType, duration: Date.now() - start };
  collect({ kind: 'trace', name: `http ${addressOf(request)}`, data });
};

/** Logs the error without headers, parameters and body of the request. */
const logFailure = (request: HttpRequest, error: unknown) => {
  const { response, message } = error instanceof HttpError ? error : { message: String(error) };
  const { method = 'GET' } = request;
  const reply = response ? JSON.stringify(response.data) : '';
  Log.e(
    'Network:',
    `${method} ${addressOf(request)} status: ${response?.status ?? 0} response:${reply} message:${message}`,
  );
};

/**
 * Sends a request on subscription. Unsubscribing cancels GET requests only: an order must not depend on how quickly the user
 * leaves the page.
 */
export const send = (request: HttpRequest): Observable<HttpReply> =>
  new Observable((subscriber) => {
    const abort = new AbortController();
    const start = Date.now();
    httpClient.request({ ...request, signal: abort.signal }).then(
      (reply) => {
        measure(request, start, reply);
        subscriber.next(reply);
        subscriber.complete();
      },
      (error: unknown) => {
        if (abort.signal.aborted) return;
        measure(request, start, error instanceof HttpError ? error.response : undefined);
        logFailure(request, error);
        subscriber.error(error);
      },
    );
    return () => {
      if (request.method === undefined || request.method === 'GET') abort.abort();
    };
  });
