import { withinTime } from '@/network/withinTime';

const patience = 4000;

/** What a poster can do without: nobody waits long for it. */
export const inPatience = <Answer>(answer: Promise<Answer>): Promise<Answer | undefined> =>
  withinTime(answer, patience).catch(() => undefined);
