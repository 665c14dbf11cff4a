// Handles requests of the simulated service for dual investments.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Holding, Kind } from '../../../exchange/bots/bot';
import { pageOf } from '../../../exchange/pages';
import { idempotent, type RequestContext } from '../../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../../market/wire';

/** Handlers for signed-in users by method and path. */
export type DualRoutes = Record<`${'GET' | 'POST'} ${string}`, (context: RequestContext) => unknown>;

/** A user's investments of these types, the newest first: ended ones, running ones, or all if `isOver` is undefined. */
export const holdingsOf = (
  { exchange, userId }: Pick<RequestContext, 'exchange' | 'userId'>,
  kinds: readonly Kind[],
  isOver?: boolean,
): Holding[] =>
  exchange.holdings
    .of(userId)
    .filter(({ kind }) => kinds.includes(kind))
    .filter(({ status }) => isOver === undefined || (status !== 'open') === isOver)
    .toReversed();

/** A page of records in this service's format. GET requests have `page_token` and `limit` in the query, others in the body. */
export const pageIn = (
  rows: readonly JsonObject[],
  { query, body }: Pick<RequestContext, 'query' | 'body'>,
) => {
  const { page_token, limit }: JsonObject = { ...query, ...body };
  const { results, next_page_token } = pageOf(rows, {
    page_token: String(page_token ?? ''),
    limit: Number(limit),
  });
  return { records: results, has_more: next_page_token !== null, next_token: next_page_token ?? '' };
};

/** Returns the user's investment or bot with this id. Rejects the request if there is none of these types. */
export const find = ({ exchange, userId }: RequestContext, kinds: readonly Kind[], id: unknown): Holding => {
  const holding = exchange.holdings.find(userId, id);
  if (!kinds.includes(holding.kind)) throw new RejectedRequestError(-1, 'unknown order');
  return holding;
};

/** Handler that creates an investment, only once if the request is repeated. Responds with the new id in `idField`. */
export const create =
  (kind: Kind, idField: string, check?: (context: RequestContext) => void) => (context: RequestContext) =>
    // The same request id can't create another kind of investment.
    idempotent(context, { kind: kind.type }, () => {
      const { exchange, userId, body } = context;
      check?.(context);
      try {
        return { [idField]: exchange.holdings.create(userId, kind.type, body).id };
      } catch (error) {
        // This service has its own error code for insufficient balances.
        if (error instanceof RejectedRequestError && error.code === -2010)
          throw new RejectedRequestError(50020299, error.message);
        throw error;
      }
    });

/** Handler that executes an action on an investment, only once if the request is repeated. */
export const runInvestmentAction = (kind: Kind, action: string) => (context: RequestContext) =>
  idempotent(context, { action }, () => {
    const { exchange, userId, body } = context;
    // Investments have the first id, bots the second.
    const { id } = find(context, [kind], body.client_dual_id ?? body.hm_order_id);
    return exchange.holdings.act(userId, id, action, body);
  });
