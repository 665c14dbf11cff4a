import { catchError, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { creationCredentials } from '@/bot/create/createOrder';
import { type PublishedBot, publishedKey } from '@/bot/published/publishedBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isUnknown } from '@/change/change';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { failBeforeSending } from '@/network/request/errors';
import { type Fields, hosts, queryWithBody, omitEmptyFields, sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import type { CopyOrder } from './copyRequest';

// Starting a copy takes two requests, as its path and body depend on the type of the bot. The first one asks the server for them
// (`describeCopy`). The second one sends what the server has described (`executeOrder`). An extra purchase for a
// recurring plan works the same way.

/** HTTP methods that the server can describe, with their names in the client. All are sent as changes, with a request id. */
const methods = { POST: 'post', GET: 'get', DELETE: 'delete$' } as const;
const isMethod = (name: unknown): name is keyof typeof methods =>
  typeof name === 'string' && Object.hasOwn(methods, name);

interface CopyAction {
  method: keyof typeof methods;
  path: string;
  payload: Fields;
}

/**
 * Accepts only names between slashes, such as "/orders/grid_v5/": other paths in a response could send the user's token to another
 * host.
 */
export const isPlainPath = (path: unknown): path is string =>
  typeof path === 'string' && /^(\/[\w-]+)+\/?$/.test(path);

/**
 * Returns the request that would start a copy: its method, path and body, which contains the leader's settings. Starts nothing,
 * and works without signing in. With an `action`, `order` describes another action than a copy.
 */
export const describeCopy = (order: CopyOrder): Observable<CopyAction> => {
  const { userId, apiKey } = accountInfo.read();
  return queryWithBody(
    `${hosts().kolTApi}/order_action`,
    {
      // Starts a copy. An `action` in `order`, below, replaces it.
      action: 'open',
      key_id: apiKey?.key_id ?? '',
      // The server expects this literal placeholder.
      swap_key_id: 'swap_key_id',
      keyInfo: {
        market: apiKey?.exchange ?? '',
        cloudKeyId: apiKey?.key_id ?? '',
        ...omitEmptyFields({ apiKey }),
      },
      ...order,
    },
    { authType: userId ? AuthType.Access : AuthType.None },
  ).pipe(
    map((response) => {
      const { method, path, payload } = toRecordOrEmpty(response);
      if (!isMethod(method) || !isPlainPath(path) || !isRecord(payload))
        throw {
          code: -1,
          message: $st(order.action ? 'gf_futures_check_default_error_msg' : 'copy_unknown'),
        };
      return { method, path, payload };
    }),
  );
};

type CopiedBot = Pick<PublishedBot, 'id' | 'type'>;

/** Asks the server for the parameters with which it would create a copy. This starts nothing. */
export const creationParametersOf = (
  { id, type }: CopiedBot,
  amount: string,
  settings: Fields = {},
): Observable<Fields> =>
  describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount, ...settings }).pipe(
    map(({ payload: { hm_order_data, ...otherFields } }) => ({
      ...otherFields,
      ...(isRecord(hm_order_data) && hm_order_data),
    })),
  );

/** Whether a closed bot can still be copied. The request starts nothing. */
export const canCopyClosedBot = ({ id, type }: CopiedBot): ServerQuery<boolean> => ({
  key: ['canCopyEnded', type, id],
  queryFn: () =>
    // Any amount will do, as only a rejection matters.
    describeCopy({ hm_order_type: type, copy_hm_order_id: id, amount: '1' }).pipe(
      map(() => true),
      // Without a response, it is unknown whether the bot can be copied.
      catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of(false))),
    ),
});

/**
 * A ranked grid with the settings that a copy of it would get. The public record of a grid can hide its settings. These include
 * them, if the leader allows it.
 */
export const rankedSettings = ({ id, order }: PublishedBot): ServerQuery<ExchangeOrder | undefined> => ({
  key: [...publishedKey({ id, type: order.orderType }), 'settings'],
  queryFn: () =>
    describeCopy({
      // The ranking by return, from which the user has chosen the grid.
      resource: 'ROTA_RANK',
      hm_order_type: order.orderType,
      copy_hm_order_id: id,
      amount: '1',
      // Nothing is created with these settings, so that no key is needed.
      keyInfo: undefined,
    }).pipe(
      map(({ payload }) => {
        const record = order.originOrderData;
        const settings = toRecordOrEmpty(payload.hm_order_data);
        const hm_order_data = { ...botData(order), ...settings, parameter_hidden: false };
        const ranked = convertToExchangeOrder({ ...record, hm_order_data });
        return ranked && { ...ranked, isPublished: true };
      }),
    ),
});

/**
 * Starts a copy, or carries out the `action` in `order`. `note`: an expert's message to their followers.
 */
export const executeOrder = (order: CopyOrder, requestId: string, note?: string): Observable<Data> =>
  describeCopy(order).pipe(
    catchError(failBeforeSending),
    switchMap(({ method, path, payload }) =>
      sendChange(
        `${hosts().kolTApi}${path}`,
        { ...payload, ...omitEmptyFields({ note }) },
        { ...creationCredentials(order.hm_order_type), once: requestId, method: methods[method] },
      ),
    ),
    map(toRecordOrEmpty),
  );
