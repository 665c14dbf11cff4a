// Creates routes for signed-in users of the simulated account service.

import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import type { ConversationRequest } from './conversations';
import { respondInEnvelope } from './RejectedRequestError';
import { requireAccount } from './securityConversations';

/**
 * The account is looked up inside the callback, on each request, so that a rejection by
 * `requireAccount` takes the same path through `respondInEnvelope` as one thrown by `handler`.
 */
export const forAccount =
  (world: World, handler: (account: Account, body: ConversationRequest) => unknown) =>
  ({ headers, body }: FastifyRequest<{ Body: ConversationRequest }>) =>
    respondInEnvelope(() => handler(requireAccount(world, headers.authorization), body));
