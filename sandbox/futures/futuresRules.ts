// Simulates the quiz and the disclaimers for risky trades.

import { withUser } from '../account/withUser';
import { ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';

const quizService: Service = {
  hosts: ['configHost'],
  register: (app) => {
    // Quiz before opening a futures account, by language. Without it, the app asks its own questions in all languages.
    app.get('/futures/quizConfig.json', () => ({}));
  },
};

/** Risks that each user has accepted on the website. The app reads them, but stores its own confirmations on the device. */
const disclaimersIn = oncePerWorld(() => new Map<string, string[]>());

const disclaimerService: Service = {
  hosts: ['getUserDisclaimers'],
  register: (app, world) => {
    app.get(
      '/',
      withUser(world, ({ userId }) => ok({ items: disclaimersIn(world).get(userId) ?? [] })),
    );
    // Called by the website.
    app.post(
      '/',
      withUser(world, ({ userId }, { item }: { item: string }) => {
        const disclaimers = disclaimersIn(world);
        disclaimers.set(userId, [...new Set([...(disclaimers.get(userId) ?? []), item])]);
        return ok({});
      }),
    );
  },
};

/** What users must answer or accept before risky trades. */
export const futuresRulesServices = [quizService, disclaimerService];
