import { map, type Observable } from 'rxjs';
import { type Data, requireList, toOptionalId } from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import { acquireKeyResolver, type Envelope, unwrapEnvelope } from '@/network/request/keyResolver';
import { hosts, omitEmptyFields } from '@/network/request/requests';

// Lists of the user's spot orders as server records, which `orderRequests.ts` converts. Requests are signed with the user's key.

export const signer = () => acquireKeyResolver().requestSigner;
export const spotUrl = (path: string) => hosts().velkorSpotApiHost + path;

export interface SpotQuery {
  base?: string;
  quote?: string;
  /** Returns only orders before this one. */
  orderId?: string;
  limit?: number;
  /** Only sent to external exchanges, which no page supports at present: see `fetchOpenOrders`. */
  is_manual?: boolean;
  /** Includes the orders of bots. */
  includeStrategy?: boolean;
  /** Returns only the orders of this bot. Ignored for ended orders. */
  strategyId?: string;
}

/** The server omits empty lists. */
export const ordersIn = (envelope: Envelope): Data[] => requireList(unwrapEnvelope(envelope) ?? []);

/** Open orders as server records. */
export const requestOpenOrders = (query: SpotQuery): Observable<Data[]> => {
  const { base, quote, orderId, limit, includeStrategy, strategyId } = query;
  const fields = omitEmptyFields({
    symbol: base && quote && `${base}/${quote}`,
    limit,
    from_id: orderId,
    // With `from_id`, the server returns the orders before that one.
    direct: orderId && 'prev',
    include_strategy: includeStrategy,
    strategy_id: strategyId,
  });
  const queryParams = Object.entries(fields).map(([name, value]) => `${name}=${String(value)}`);
  return signer()
    .getSignRequestV2(
      'GET',
      encodeURI(`${spotUrl('/open_orders/')}${queryParams.length ? '?' : ''}${queryParams.join('&')}`),
    )
    .pipe(map(ordersIn));
};

/** Open orders. Those of bots are included only with `includeStrategy`. */
export const openOrders = (query: SpotQuery) => requestOpenOrders({ includeStrategy: false, ...query });

export const closedOrders = (query: SpotQuery): Observable<Data[]> => {
  const { base, quote, orderId, limit, includeStrategy } = query;
  const fields = omitEmptyFields({ symbol: base && quote && `${base}/${quote}`, from_id: orderId, limit });
  const queryParams = Object.entries({
    ...fields,
    // With `from_id`, the server returns the orders before that one. Unlike for open orders, this is written in upper case.
    direct: 'PREV',
    include_strategy: includeStrategy ?? false,
  });
  return signer()
    .getSignRequestV2(
      'GET',
      encodeURI(
        `${spotUrl('/closed_orders/')}?${queryParams.map(([name, value]) => `${name}=${String(value)}`).join('&')}`,
      ),
    )
    .pipe(map(ordersIn));
};

/** A page of ended orders as server records. `next` is the id for the next page. */
export const closedPage = (query: SpotQuery & { limit: number }) =>
  closedOrders(query).pipe(
    map((rows) => ({ rows, next: rows.length < query.limit ? undefined : toOptionalId(rows.at(-1)?.id) })),
  );

/** Ended orders of a pair back to a time, and possibly some older ones. */
export const closedSince = (pair: SpotQuery, since: number) =>
  rowsSince((orderId) => closedPage({ ...pair, orderId, limit: 50 }), 'timestamp', since);
