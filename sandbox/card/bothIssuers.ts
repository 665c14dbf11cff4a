import type { FastifyInstance } from 'fastify';
import type { World } from '../core/service';
import { type Asked, authenticatedRoute } from '../exchange/services/authenticatedRoute';
import { type Issuer, issuers } from './cards/cards';

export type IssuerAnswer = (asked: Asked, issuer: Issuer) => unknown;

/** Answers below the path of each issuer. */
export const answerForBoth = (
  app: FastifyInstance,
  world: World,
  method: 'get' | 'post',
  answers: Record<string, IssuerAnswer>,
) => {
  for (const issuer of issuers)
    for (const [path, answer] of Object.entries(answers))
      app[method](
        `/${issuer}/${path}`,
        authenticatedRoute(world, (asked) => answer(asked, issuer)),
      );
};
