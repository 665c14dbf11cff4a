import { withTimeout } from '@/network/withTimeout';

const waitLimit = 4000;

/** What a poster can do without: nobody waits long for it. */
export const inPatience = <Answer>(answer: Promise<Answer>): Promise<Answer | undefined> =>
  withTimeout(answer, waitLimit).catch(() => undefined);
