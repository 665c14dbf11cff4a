import { ok } from '../../../core/envelope';
import type { Service } from '../../../core/service';
import { oncePerWorld } from '../../../user/oncePerWorld';
import { withUser } from '../../../user/withUser';

/**
 * Quiz before opening a futures account, by language. The app uses English if its language is missing. `correct` is the index of
 * the right answer.
 */
const quiz = {
  en: [
    {
      question: 'You hold a long position at 10x leverage, and the price falls by 5%. What have you lost?',
      answers: ['About 5% of the margin', 'About half of the margin', 'Nothing until you close it'],
      correct: 1,
      explanation: 'Leverage multiplies gains and losses alike: 10 times 5% is half of the margin.',
    },
    {
      question: 'When is a position liquidated?',
      answers: [
        'When its losses have used up nearly all of its margin',
        'When it has been open for a day',
        'When the funding rate turns negative',
      ],
      correct: 0,
      explanation: 'The exchange closes it then. The margin is lost, even if the price comes back later.',
    },
    {
      question: 'What is the funding fee?',
      answers: [
        'A fee for opening the account',
        'A loan that the exchange gives you',
        'What buyers and sellers pay each other every few hours',
      ],
      correct: 2,
      explanation:
        'It keeps the price close to the market. While you hold a position, you may have to pay it, or receive it.',
    },
  ],
};

const quizService: Service = {
  hosts: ['configHost'],
  register: (app) => {
    app.get('/futures/quizConfig.json', () => quiz);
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
