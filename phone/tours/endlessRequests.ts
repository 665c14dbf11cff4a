import type { Phone } from '../phone';

/** Seconds of the phone's time in which requests are counted. */
const watchTime = 5;

/** Polling is slower than this. */
const maxRequestsPerSecond = 2;

/** Reports endpoints that the visible page or sheet requests again and again. */
export const findEndlessRequests = async (phone: Phone): Promise<string[]> => {
  if (await phone.settle()) return [];
  const start = phone.requestedEndpoints().length;
  await phone.advance(watchTime * 1000);
  const counts = new Map<string, number>();
  for (const endpoint of phone.requestedEndpoints().slice(start))
    counts.set(endpoint, (counts.get(endpoint) ?? 0) + 1);
  return [...counts]
    .filter(([, count]) => count > watchTime * maxRequestsPerSecond)
    .map(([endpoint]) => `requests ${endpoint} again and again`);
};
