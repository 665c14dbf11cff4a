// Creates routes of simulated services for signed-in users.

import type { FastifyRequest } from 'fastify';
import { fail } from '../core/envelope';
import type { World } from '../core/service';
import type { Account } from './accounts';
import { accountOf } from './signIns';

/** Route for signed-in users. The body's type is not checked. Use `authenticatedRoute` if the handler needs the exchange. */
export const withUser =
  <Body>(world: World, handler: (account: Account, body: Body, query: Record<string, string>) => unknown) =>
  ({ headers, body, query }: FastifyRequest) => {
    const account = accountOf(world, headers.authorization);
    return account
      ? handler(account, body as Body, query as Record<string, string>)
      : fail(-16202, 'sign-in expired');
  };
