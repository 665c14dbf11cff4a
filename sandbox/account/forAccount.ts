import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import type { ConversationRequest } from './conversations';
import { respondInEnvelope } from './RejectedRequestError';
import { requireAccount } from './securityConversations';

/** Route of the account service for signed-in users. */
export const forAccount =
  (world: World, handler: (account: Account, body: ConversationRequest) => unknown) =>
  ({ headers, body }: FastifyRequest<{ Body: ConversationRequest }>) =>
    respondInEnvelope(() => handler(requireAccount(world, headers.authorization), body));
