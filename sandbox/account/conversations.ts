// Simulates server requests that take several steps.

import { randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { fail, ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { minute } from '../core/spans';
import { RejectedRequestError, sessionExpiredError } from './RejectedRequestError';

export type ConversationRequest = Record<string, unknown>;

export interface ConversationStep {
  /** Names of the fields that the next request must contain, such as `email_code`. */
  require: string[];
  /** Data that the client needs for its answer. */
  data?: Record<string, unknown>;
  /** Throws a `RejectedRequestError` for a wrong answer. The client can then try again, unless the error is final. */
  check: (answer: ConversationRequest) => void;
}

/** Request in several steps, such as a sign-in with codes. Yields each step and returns the result. */
export type Conversation = AsyncGenerator<ConversationStep, unknown, ConversationRequest>;

interface Session {
  path: string;
  conversation: Conversation;
  step: ConversationStep;
  expiresAt: number;
}

export interface Caller {
  authorization?: string;
  platform: string;
}

/** Milliseconds for the answer to a step. */
const lifetime = 15 * minute;
const sessionsIn = oncePerWorld(() => new Map<string, Session>());

const platformOf = (agent = '') =>
  /android/i.test(agent) ? 'android' : /iphone|ipad|darwin/i.test(agent) ? 'ios' : 'web';

/** Serves a path as a conversation. Requests with its session id continue it. */
export const converse = (
  app: FastifyInstance,
  world: World,
  path: string,
  startConversation: (request: ConversationRequest, caller: Caller) => Conversation,
) => {
  const sessions = sessionsIn(world);

  const advance = async (id: string, conversation: Conversation, answer?: ConversationRequest) => {
    // An error between two steps ends the conversation.
    sessions.delete(id);
    const result = await (answer ? conversation.next(answer) : conversation.next());
    if (result.done) return ok({ session_id: id, done: true, require: [], data: result.value ?? {} });
    sessions.set(id, { path, conversation, step: result.value, expiresAt: world.clock.now() + lifetime });
    const { require, data = {} } = result.value;
    return ok({ session_id: id, done: false, require, data });
  };

  app.post<{ Body: ConversationRequest }>(path, async ({ body, headers }) => {
    const { session_id: id } = body;
    try {
      if (typeof id !== 'string') {
        const caller = {
          authorization: headers.authorization,
          platform: platformOf(headers['user-agent']),
        };
        return await advance(randomBytes(12).toString('hex'), startConversation(body, caller));
      }
      const session = sessions.get(id);
      if (!session || session.path !== path || session.expiresAt < world.clock.now())
        throw sessionExpiredError();
      session.step.check(body);
      return await advance(id, session.conversation, body);
    } catch (error) {
      if (!(error instanceof RejectedRequestError)) throw error;
      if (error.isFinal && typeof id === 'string') sessions.delete(id);
      return fail(error.code, error.message, error.data);
    }
  });
};
