import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import type { Answer } from './conversations';
import { orRefuse } from './Refusal';
import { requireAccount } from './securityConversations';

/** Route of the account service for signed-in users. */
export const forAccount =
  (world: World, answer: (account: Account, body: Answer) => unknown) =>
  ({ headers, body }: FastifyRequest<{ Body: Answer }>) =>
    orRefuse(() => answer(requireAccount(world, headers.authorization), body));
