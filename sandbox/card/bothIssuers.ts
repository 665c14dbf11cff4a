// Registers routes for both simulated card issuers.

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
  handlers: Record<string, IssuerRoute>,
) => {
  for (const issuer of issuers)
    for (const [path, handler] of Object.entries(handlers))
      app[method](
        `/${issuer}/${path}`,
        authenticatedRoute(world, (context) => handler(context, issuer)),
      );
};
