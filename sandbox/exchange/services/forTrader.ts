import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Account } from '../../account/accounts';
import { orRefuse, Refusal } from '../../account/Refusal';
import { traderOf } from '../../account/traderOf';
import type { World } from '../../core/service';
import { type Item, isItem } from '../../market/wire';
import { type Exchange, exchangeOf } from '../exchange';
import { NotEnough } from '../ledger';

export interface Asked {
  world: World;
  exchange: Exchange;
  account: Account;
  userId: string;
  params: Record<string, string>;
  query: Record<string, string>;
  body: Item;
}

/** Answers the signed-in user only, at the exchange's own time. What the answer has changed is told at once. */
export const forTrader =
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
          account,
          userId: account.userId,
          params: params as Record<string, string>,
          query: query as Record<string, string>,
          body: isItem(body) ? body : {},
        });
      } catch (error) {
        throw error instanceof NotEnough ? new Refusal(-2010, 'insufficient balance') : error;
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

export type Question = Pick<Asked, 'world' | 'exchange' | 'params' | 'query' | 'body'>;

/** Answers whoever asks, at the exchange's own time. */
export const forAnybody =
  (world: World, answer: (question: Question) => unknown) =>
  ({ params, query, body }: FastifyRequest) =>
    orRefuse(() => {
      const exchange = exchangeOf(world);
      exchange.catchUp();
      return answer({
        world,
        exchange,
        params: params as Record<string, string>,
        query: query as Record<string, string>,
        body: isItem(body) ? body : {},
      });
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
