// Simulates slow responses.

import { setTimeout } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';

const maxDelay = Number(process.env.SANDBOX_PAUSE ?? 0);

/**
 * Delays responses randomly by up to SANDBOX_PAUSE milliseconds, most of them only briefly, so that they can arrive in another
 * order. Reveals tests that depend on fast responses.
 */
export const delayResponses = (app: FastifyInstance) => {
  if (maxDelay) app.addHook('onRequest', () => setTimeout(maxDelay * Math.random() ** 4));
};
