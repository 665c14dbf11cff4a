// Creates the routes of simulated trading services.

import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Account } from '../../account/accounts';
import { RejectedRequestError, respondInEnvelope } from '../../account/RejectedRequestError';
import { traderOf } from '../../account/traderOf';
import type { World } from '../../core/service';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { type Exchange, exchangeOf } from '../exchange';
import { InsufficientFundsError } from '../ledger';

export interface RequestContext {
  world: World;
  exchange: Exchange;
  /** Common base URL of all services. */
  origin: string;
  account: Account;
  userId: string;
  params: Record<string, string>;
  query: Record<string, string>;
  body: JsonObject;
}

export const originOf = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}`;

/**
 * Route for signed-in users. Advances the exchange to the current time, and sends the resulting updates immediately. `expired` is
 * the error code for expired tokens, which differs between hosts.
 */
export const authenticatedRoute =
  (world: World, handler: (context: RequestContext) => unknown, expired = -10001) =>
  (request: FastifyRequest) =>
    respondInEnvelope(() => {
      const account = traderOf(world, request, expired);
      const { params, query, body } = request;
      const exchange = exchangeOf(world);
      exchange.catchUp();
      try {
        return handler({
          world,
          exchange,
          origin: originOf(request),
          account,
          userId: account.userId,
          params: params as Record<string, string>,
          query: query as Record<string, string>,
          body: isJsonObject(body) ? body : {},
        });
      } catch (error) {
        throw error instanceof InsufficientFundsError
          ? new RejectedRequestError(-2010, 'insufficient balance')
          : error;
      } finally {
        exchange.stream.flush();
      }
    });

/**
 * Executes a change once for its id, however often the request arrives. The id is in the query if the body is a list. `details`
 * describe the change where the body doesn't, for example by its path. The same id with other details or another body is
 * rejected.
 */
export const idempotent = (
  { exchange, userId, query, body }: RequestContext,
  details: object,
  act: () => object,
) => {
  const { client_order_id, client_transfer_id, client_id, unique_id } = body;
  const id = client_order_id ?? client_transfer_id ?? client_id ?? unique_id ?? query.client_order_id;
  return exchange.once(userId, id, { ...details, ...body }, act);
};

/** Request to a public route. `userId` is only set by `optionalAuthRoute`, for signed-in users. */
export type PublicRequestContext = Pick<
  RequestContext,
  'world' | 'exchange' | 'origin' | 'params' | 'query' | 'body'
> & {
  userId?: string;
};

const handlePublicRequest = (
  world: World,
  request: FastifyRequest,
  handler: (context: PublicRequestContext) => unknown,
  userId?: string,
) => {
  const { params, query, body } = request;
  const exchange = exchangeOf(world);
  exchange.catchUp();
  return handler({
    world,
    exchange,
    origin: originOf(request),
    userId,
    params: params as Record<string, string>,
    query: query as Record<string, string>,
    body: isJsonObject(body) ? body : {},
  });
};

/** Route without authentication. */
export const publicRoute =
  (world: World, handler: (context: PublicRequestContext) => unknown) => (request: FastifyRequest) =>
    respondInEnvelope(() => handlePublicRequest(world, request, handler));

/** Route for guests and users. Signed-in users receive more data, such as their likes and copies. */
export const optionalAuthRoute =
  (world: World, handler: (context: PublicRequestContext) => unknown) => (request: FastifyRequest) =>
    respondInEnvelope(() => {
      const account = request.headers.authorization ? traderOf(world, request) : undefined;
      return handlePublicRequest(world, request, handler, account?.userId);
    });

/** Registers several paths with the same handler. */
export const route = (
  app: FastifyInstance,
  method: 'GET' | 'POST' | 'DELETE',
  paths: string[],
  handler: (request: FastifyRequest) => unknown,
) => {
  for (const url of paths) app.route({ method, url, handler });
};
