import { randomBytes } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { fail, ok } from '../core/envelope';
import type { World } from '../core/service';
import { minute } from '../core/spans';
import { oncePerWorld } from '../user/oncePerWorld';
import { Refusal, sessionGone } from './Refusal';

export type Answer = Record<string, unknown>;

export interface Step {
  require: string[];
  data?: Record<string, unknown>;
  /** Refuses a wrong answer, which can then be given again. */
  check: (answer: Answer) => void;
}

/** Asks for one step after another, and ends with the result. */
export type Conversation = AsyncGenerator<Step, unknown, Answer>;

interface Open {
  path: string;
  conversation: Conversation;
  step: Step;
  expiresAt: number;
}

export interface Caller {
  authorization?: string;
  platform: string;
}

const lifetime = 15 * minute;
const opensIn = oncePerWorld(() => new Map<string, Open>());

const platformOf = (agent = '') =>
  /android/i.test(agent) ? 'android' : /iphone|ipad|darwin/i.test(agent) ? 'ios' : 'web';

/** Answers a path with a conversation: the first request begins it, and those with its session id go on. */
export const converse = (
  app: FastifyInstance,
  world: World,
  path: string,
  begin: (request: Answer, caller: Caller) => Conversation,
) => {
  const opens = opensIn(world);

  const goOn = async (id: string, conversation: Conversation, answer?: Answer) => {
    // What fails between two steps ends the conversation.
    opens.delete(id);
    const next = await (answer ? conversation.next(answer) : conversation.next());
    if (next.done) return ok({ session_id: id, done: true, require: [], data: next.value ?? {} });
    opens.set(id, { path, conversation, step: next.value, expiresAt: world.clock.now() + lifetime });
    const { require, data = {} } = next.value;
    return ok({ session_id: id, done: false, require, data });
  };

  app.post<{ Body: Answer }>(path, async ({ body, headers }) => {
    const { session_id: id } = body;
    try {
      if (typeof id !== 'string') {
        const caller = {
          authorization: headers.authorization,
          platform: platformOf(headers['user-agent']),
        };
        return await goOn(randomBytes(12).toString('hex'), begin(body, caller));
      }
      const open = opens.get(id);
      if (!open || open.path !== path || open.expiresAt < world.clock.now()) throw sessionGone();
      open.step.check(body);
      return await goOn(id, open.conversation, body);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      if (error.isFinal && typeof id === 'string') opens.delete(id);
      return fail(error.code, error.message, error.data);
    }
  });
};
