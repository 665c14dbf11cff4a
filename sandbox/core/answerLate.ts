import { setTimeout } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';

const longest = Number(process.env.SANDBOX_PAUSE ?? 0);

/**
 * Lets answers come late and out of turn, by up to SANDBOX_PAUSE milliseconds: a test that passes only because its answers
 * are quick fails then.
 */
export const answerLate = (app: FastifyInstance) => {
  if (longest) app.addHook('onRequest', () => setTimeout(longest * Math.random() ** 4));
};
