import { withTimeout } from '@/network/withTimeout';

/** Milliseconds. */
const waitLimit = 4000;

/** Limits the wait for optional data of a poster. Resolves to undefined after a timeout or an error. */
export const withPosterTimeout = <Answer>(response: Promise<Answer>): Promise<Answer | undefined> =>
  withTimeout(response, waitLimit).catch(() => undefined);
