/*
 * Adds a hook that compares the bearer token with the demo account's before the route's handler
 * runs, and otherwise answers 401 without calling `next`.
 */
import type { FastifyInstance } from 'fastify';
import { demoAccount } from '../core/demoAccount';
import { fail } from '../core/envelope';

/** Answers nobody but the demo account. */
export const requireSignIn = (app: FastifyInstance) => {
  app.addHook('onRequest', (request, reply, next) => {
    const token = request.headers.authorization?.replace(/^Bearer /, '');
    if (token === demoAccount.awsToken) next();
    else void reply.code(401).send(fail(401, 'Please sign in'));
  });
};
