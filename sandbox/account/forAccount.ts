import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import type { ConversationAnswer } from './conversations';
import { respondInEnvelope } from './RejectedRequestError';
import { requireAccount } from './securityConversations';

/** Route of the account service for signed-in users. */
export const forAccount =
  (world: World, handler: (account: Account, body: ConversationAnswer) => unknown) =>
  ({ headers, body }: FastifyRequest<{ Body: ConversationAnswer }>) =>
    respondInEnvelope(() => handler(requireAccount(world, headers.authorization), body));
