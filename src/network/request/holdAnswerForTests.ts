import { firstValueFrom, ReplaySubject } from 'rxjs';
import { vi } from 'vitest';
import { httpClient } from '@/platform/connection/httpClient';

/**
 * Keeps the next answer from a path until it is let go, however long a busy machine needs for what comes before that. `held`
 * waits until there is one.
 */
export const holdAnswer = (path: string): (() => void) & { held: Promise<void> } => {
  const { request } = httpClient;
  const free = new ReplaySubject<void>(1);
  const answered = new ReplaySubject<void>(1);
  const sent = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    if (!options.url.includes(path)) return request(options);
    sent.mockRestore();
    const answer = await request(options);
    answered.next();
    await firstValueFrom(free);
    return answer;
  });
  return Object.assign(() => free.next(), { held: firstValueFrom(answered) });
};
