// Simulates the sign-in check of the servers.

import type { FastifyInstance } from 'fastify';
import { fail } from '../core/envelope';
import type { World } from '../core/service';
import { accountOf } from './signIns';

/** Rejects requests to a service without a valid sign-in. */
export const requireSignIn = (app: FastifyInstance, world: World) => {
  app.addHook('onRequest', (request, reply, next) => {
    if (accountOf(world, request.headers.authorization)) next();
    else void reply.code(401).send(fail(401, 'Please sign in'));
  });
};
