import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { withinTime } from '@/network/withinTime';

const patience = 4000;

/** Asks for what a poster can do without: nobody waits long for it. */
export const inPatience = <Answer>(question: Question<Answer>): Promise<Answer | undefined> =>
  withinTime(queries.fetch(question), patience).catch(() => undefined);
