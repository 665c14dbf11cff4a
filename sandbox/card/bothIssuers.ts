import type { FastifyInstance } from 'fastify';
import type { World } from '../core/service';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import { type Issuer, issuers } from './cards/cards';

export type IssuerRoute = (context: RequestContext, issuer: Issuer) => unknown;

/** Registers the same routes for both card issuers. */
export const registerForBothIssuers = (
  app: FastifyInstance,
  world: World,
  method: 'get' | 'post',
  answers: Record<string, IssuerRoute>,
) => {
  for (const issuer of issuers)
    for (const [path, answer] of Object.entries(answers))
      app[method](
        `/${issuer}/${path}`,
        authenticatedRoute(world, (context) => answer(context, issuer)),
      );
};
