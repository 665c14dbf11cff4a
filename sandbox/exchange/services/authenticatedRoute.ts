import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Account } from '../../account/accounts';
import { orRefuse, Refusal } from '../../account/Refusal';
import { traderOf } from '../../account/traderOf';
import type { World } from '../../core/service';
import { type Item, isItem } from '../../market/wire';
import { type Exchange, exchangeOf } from '../exchange';
import { InsufficientFundsError } from '../ledger';

export interface Asked {
  world: World;
  exchange: Exchange;
  /** The address of all services. */
  origin: string;
  account: Account;
  userId: string;
  params: Record<string, string>;
  query: Record<string, string>;
  body: Item;
}

export const originOf = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}`;

/** Answers the signed-in user only, at the exchange's own time. What the answer has changed is told at once. */
export const authenticatedRoute =
  (world: World, answer: (asked: Asked) => unknown, expired = -10001) =>
  (request: FastifyRequest) =>
    orRefuse(() => {
      const account = traderOf(world, request, { expired });
      const { params, query, body } = request;
      const exchange = exchangeOf(world);
      exchange.catchUp();
      try {
        return answer({
          world,
          exchange,
          origin: originOf(request),
          account,
          userId: account.userId,
          params: params as Record<string, string>,
          query: query as Record<string, string>,
          body: isItem(body) ? body : {},
        });
      } catch (error) {
        throw error instanceof InsufficientFundsError ? new Refusal(-2010, 'insufficient balance') : error;
      } finally {
        exchange.stream.flush();
      }
    });

/** A change goes by one id, however often its request arrives. It stands in the address where the body is a list. */
export const once = ({ exchange, userId, query, body }: Asked, about: object, act: () => object) => {
  const { client_order_id, client_transfer_id, client_id, unique_id } = body;
  const id = client_order_id ?? client_transfer_id ?? client_id ?? unique_id ?? query.client_order_id;
  return exchange.once(userId, id, { ...about, ...body }, act);
};

/** What anybody may ask. Who is signed in is known where the answer hangs on it. */
export type Question = Pick<Asked, 'world' | 'exchange' | 'origin' | 'params' | 'query' | 'body'> & {
  userId?: string;
};

const answerAt = (
  world: World,
  request: FastifyRequest,
  answer: (question: Question) => unknown,
  userId?: string,
) => {
  const { params, query, body } = request;
  const exchange = exchangeOf(world);
  exchange.catchUp();
  return answer({
    world,
    exchange,
    origin: originOf(request),
    userId,
    params: params as Record<string, string>,
    query: query as Record<string, string>,
    body: isItem(body) ? body : {},
  });
};

/** Answers whoever asks, at the exchange's own time. */
export const publicRoute =
  (world: World, answer: (question: Question) => unknown) => (request: FastifyRequest) =>
    orRefuse(() => answerAt(world, request, answer));

/** The same for guests and users, of whom the answer tells more: what they like, follow and copy. */
export const optionalAuthRoute =
  (world: World, answer: (question: Question) => unknown) => (request: FastifyRequest) =>
    orRefuse(() => {
      const reader = request.headers.authorization ? traderOf(world, request) : undefined;
      return answerAt(world, request, answer, reader?.userId);
    });

/** Registers several paths with one answer. */
export const route = (
  app: FastifyInstance,
  method: 'GET' | 'POST' | 'DELETE',
  paths: string[],
  handler: (request: FastifyRequest) => unknown,
) => {
  for (const url of paths) app.route({ method, url, handler });
};
