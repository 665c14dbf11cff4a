import { serverOrigin } from '@/platform/serverOrigin';

/** The exchange's clock, in milliseconds. */
export const fetchServerTime = async (): Promise<number> => {
  const reply = await fetch(`${serverOrigin()}/publicApiHost/timestamp/`, { cache: 'no-store' });
  const { data }: { data?: { timestamp?: unknown } } = await reply.json();
  if (typeof data?.timestamp !== 'number') throw new Error('The exchange did not tell its time');
  return data.timestamp;
};
